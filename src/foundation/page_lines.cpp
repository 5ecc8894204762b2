/*
 * Loads HTML pages from the Qt resources under :/data/ and puts shared blocks in place of the
 * lines that begin with "@". Each block read goes through withBlocks again, so a block may name
 * further blocks, but must not lead back to itself.
 */
#include "foundation/page_lines.h"

#include "platform/system/exception.h"

#include <QFile>

using namespace Qt::StringLiterals;

namespace {

QStringList linesOf(const QString &folder, const QString &name, const QString &words = {}) {
    const QString path = u"%1/%2.html"_s.arg(folder, name);
    QFile file(u":/data/"_s + path);
    if (!file.open(QIODevice::ReadOnly))
        throw Exception(u"Brak treści strony %1"_s.arg(path));
    QString text = QString::fromUtf8(file.readAll());
    // Empty words are skipped and take no number: "a||b" puts b at %2.
    for (int place = 1; const QString &word : words.split(u'|', Qt::SkipEmptyParts))
        text.replace(u'%' + QString::number(place++), word);
    // split() gives at least one piece even for an empty file, so last() has something to look at.
    // A final line break leaves an empty piece, which is no line.
    QStringList lines = text.split(u'\n');
    if (lines.last().isEmpty())
        lines.removeLast();
    return lines;
}

} // namespace

QStringList withBlocks(const QString &folder, const QStringList &lines) {
    QStringList result;
    for (const QString &line : lines)
        if (line.startsWith(u'@'))
            result += withBlocks(folder, linesOf(folder, u"blocks/"_s + line.section(u' ', 0, 0).sliced(1),
                                                 line.section(u' ', 1)));
        else
            result += line;
    return result;
}

QStringList pageLines(const QString &folder, const QString &name) {
    return withBlocks(folder, linesOf(folder, name));
}
