#include "documents/catalogue/template_body.h"

#include "platform/system/exception.h"

#include <QFile>

using namespace Qt::StringLiterals;

namespace {

QStringList linesOf(const QString &name, const QString &words = {}) {
    QFile file(u":/data/templates/"_s + name);
    if (!file.open(QIODevice::ReadOnly))
        throw Exception(u"Brak treści makiety %1"_s.arg(name));
    QString text = QString::fromUtf8(file.readAll());
    for (int place = 1; const QString &word : words.split(u'|', Qt::SkipEmptyParts))
        text.replace(u'%' + QString::number(place++), word);
    QStringList lines = text.split(u'\n');
    if (lines.last().isEmpty())
        lines.removeLast();
    return lines;
}

} // namespace

QStringList withBlocks(const QStringList &lines) {
    QStringList result;
    for (const QString &line : lines)
        if (line.startsWith(u'@'))
            result += withBlocks(
                linesOf(u"blocks/%1.html"_s.arg(line.section(u' ', 0, 0).sliced(1)), line.section(u' ', 1)));
        else
            result += line;
    return result;
}

QStringList templateBody(int document) { return withBlocks(linesOf(templateNumber(document) + u".html"_s)); }

QStringList withPageStyle(const QStringList &body, const TRMLCfg &settings) {
    const QString size = settings.orientacja == landscapePage ? u"A4 landscape"_s : u"A4"_s;
    const QStringList style = {
        u"<STYLE type=\"text/css\">"_s,
        u"@page { size: %1; margin: %2mm %3mm %4mm %5mm }"_s.arg(size)
            .arg(settings.gorny_marg)
            .arg(settings.prawy_marg)
            .arg(settings.dolny_marg)
            .arg(settings.lewy_marg),
        u"body, td, th { font-family: '%1'; font-size: %2pt }"_s.arg(settings.font_styl)
            .arg(settings.font_size),
        u"p { margin: 5pt 0 }"_s, // a contract and its signatures fit on one sheet
        // The lines between cells are the background of their table, which browsers else leave off paper.
        u"body { -webkit-print-color-adjust: exact; print-color-adjust: exact }"_s,
        u"@media print { body { margin: 0 } }"_s,
        u"</STYLE>"_s};
    QStringList lines = style;
    for (const QString &line : body) {
        lines += line;
        if (isPageBreak(line))
            lines += style;
    }
    return lines;
}
