#pragma once

#include "interface/host.h"

#include <QFile>
#include <QStringDecoder>

// The first page of a document about the current rows; nothing when it is refused.
inline QString printed(int document) {
    std::u16string path(4096, u'\0');
    if (!PreviewMakieta(document, u"", u"", path.data()))
        return {};
    QFile page(QString::fromUtf16(path.c_str()));
    EXPECT_TRUE(page.open(QIODevice::ReadOnly)) << page.fileName().toStdString();
    return QStringDecoder(QStringDecoder::Utf16LE)(page.readAll());
}
