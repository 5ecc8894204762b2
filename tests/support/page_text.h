#pragma once

#include <QFile>
#include <QRegularExpression>
#include <QStringDecoder>

#include <gtest/gtest.h>

// Printed pages as tests look at them.

inline QString pageIn(const QString &path) {
    QFile page(path);
    EXPECT_TRUE(page.open(QIODevice::ReadOnly)) << path.toStdString();
    return QStringDecoder(QStringDecoder::Utf16LE)(page.readAll());
}

// Letters in boxes stand together.
inline QString withoutMarkup(QString page) {
    static const QRegularExpression betweenBoxes(
        QStringLiteral("</FONT></DIV></TD>\\s*<TD[^>]*><DIV[^>]*><FONT SIZE=5>")),
        tag(QStringLiteral("<[^>]*>"));
    return page.remove(betweenBoxes)
        .replace(tag, QStringLiteral(" "))
        .replace(QStringLiteral("&nbsp;"), QStringLiteral(" "))
        .simplified();
}

// What people read on a page, in one line.
inline std::string readable(const QString &page) { return withoutMarkup(page).toStdString(); }

// The rows of a page's tables, each as the texts of its cells joined by "|".
inline QStringList tableRows(const QString &page) {
    QStringList rows;
    for (const QString &row : page.split(QStringLiteral("</TR>"), Qt::KeepEmptyParts, Qt::CaseInsensitive)) {
        QStringList cells;
        for (const QString &cell :
             row.split(QStringLiteral("</TD>"), Qt::KeepEmptyParts, Qt::CaseInsensitive))
            cells += withoutMarkup(cell);
        cells.removeLast(); // what stands between two rows
        rows += cells.join(u'|');
    }
    rows.removeLast();
    return rows;
}
