#include "documents/catalogue/template_body.h"

#include "foundation/page_lines.h"

using namespace Qt::StringLiterals;

QStringList templateBody(int document) { return pageLines(u"templates"_s, templateNumber(document)); }
QStringList withBlocks(const QStringList &lines) { return withBlocks(u"templates"_s, lines); }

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
        u"@media print { body { margin: 0 } }"_s, u"</STYLE>"_s};
    QStringList lines = style;
    for (const QString &line : body) {
        lines += line;
        if (isPageBreak(line))
            lines += style;
    }
    return lines;
}
