#pragma once

#include "interface/host.h"

#include <QFile>
#include <QRegularExpression>
#include <QStringDecoder>

inline QString pageIn(const QString &path) {
    QFile page(path);
    EXPECT_TRUE(page.open(QIODevice::ReadOnly)) << path.toStdString();
    return QStringDecoder(QStringDecoder::Utf16LE)(page.readAll());
}

// What people read on a page, in one line.
inline std::string readable(QString page) {
    static const QRegularExpression tag(QStringLiteral("<[^>]*>"));
    return page.replace(tag, QStringLiteral(" "))
        .replace(QStringLiteral("&nbsp;"), QStringLiteral(" "))
        .simplified()
        .toStdString();
}

// The first page of a document about the current rows; nothing when it is refused.
inline QString printed(int document) {
    std::u16string path(4096, u'\0');
    if (!PreviewMakieta(document, u"", u"", path.data()))
        return {};
    return pageIn(QString::fromUtf16(path.c_str()));
}
