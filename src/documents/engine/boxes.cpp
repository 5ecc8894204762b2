#include "documents/engine/boxes.h"

#include "documents/engine/html.h"

using namespace Qt::StringLiterals;

TagText boxes(const QString &characters, const BoxStyle &style) {
    const QString cell = u"<TD WIDTH=%1 HEIGHT=%2 ALIGN=CENTER>%3</TD>"_s.arg(style.width)
                             .arg(style.height)
                             .arg(style.letter.toString());
    QString row;
    for (const QChar character : characters)
        row += cell.arg(character.isPrint() && !character.isSpace() ? html(character) : u"&nbsp;"_s);
    const QString width = style.rowWidth ? u" WIDTH=%1"_s.arg(style.rowWidth) : QString();
    return TagText::markup(u"<TABLE BORDER=1 RULES=ALL BORDERCOLOR=black CELLSPACING=0 CELLPADDING=0%1>"
                           "<TR>%2</TR></TABLE>"_s.arg(width, row));
}

TagText boxes(const QString &characters, int count, const BoxStyle &style) {
    return boxes(characters.leftJustified(count, u' ', true), style);
}
