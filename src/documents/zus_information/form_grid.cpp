#include "documents/zus_information/form_grid.h"

using namespace Qt::StringLiterals;

namespace {

constexpr int gridColumns = 20;

QString cellText(const FormCell &cell) {
    return u"<td colspan=%1 width=%2%%3>%4</td>"_s.arg(cell.columns)
        .arg(cell.columns * 100 / gridColumns)
        .arg(cell.attributes.isEmpty() ? QString() : u' ' + cell.attributes.toString(), cell.content);
}

QString strip(QStringView colour, int thickness) {
    return u"<table width=100% %1 cellspacing=0 cellpadding=0><tr><td height=%2></td></tr></table>\n"_s
        .arg(colour)
        .arg(thickness);
}

QString alignment(QStringView letter, std::initializer_list<std::pair<QChar, QStringView>> attributes) {
    const QString wanted = letter.trimmed().toString().toUpper();
    for (const auto &[name, attribute] : attributes)
        if (wanted == name)
            return u' ' + attribute.toString();
    return {};
}

} // namespace

QString formTable(QStringView colour, const std::vector<FormRow> &rows, int cellSpacing) {
    QString text =
        u"<table width=100% %1 cellspacing=%2 cellpadding=2>\n<tr>"_s.arg(colour).arg(cellSpacing) +
        u"<td width=5%></td>"_s.repeated(gridColumns) + u"</tr>\n"_s;
    for (const FormRow &row : rows) {
        text += u"<tr>"_s;
        for (const FormCell &cell : row)
            text += cellText(cell);
        text += u"</tr>\n"_s;
    }
    return text + u"</table>\n"_s;
}

QString formLabel(QStringView text) { return u"<SPAN STYLE=\"font-size: 90%\">%1</SPAN>"_s.arg(text); }
QString boldText(QStringView text) { return u"#AON#%1#AOF#"_s.arg(text); }

QString formHeading(QStringView text) {
    return u"<table width=100% %1 cellspacing=0 cellpadding=2><tr><td><b>%2</b></td></tr></table>\n"_s.arg(
        white, text);
}

QString onlyIf(QStringView flag, const QString &content) {
    return u"#IF %1#\n"_s.arg(flag) + content + u"#ENDIF#\n"_s;
}

QString RMUAPole(const QString &value, QStringView H, QStringView V, bool bold) {
    const QString place =
        alignment(H, {{u'L', u"align=left"}, {u'C', u"align=center"}, {u'R', u"align=right"}}) +
        alignment(V, {{u'T', u"valign=top"}, {u'C', u"valign=middle"}, {u'B', u"valign=bottom"}});
    // A box without a value is as high as the others.
    return u"<table width=100% bgcolor=\"#000000\" cellspacing=1 cellpadding=2>"
           "<tr><td%1 style=\"height: 1.2em\" bgcolor=\"#ffffff\">%2</td></tr></table>"_s.arg(
               place, bold ? boldText(value) : value);
}

QString RMUALiniaCiemna(int n) { return strip(black, n); }
QString RMUAOdstep(int n) { return strip(white, std::max(n, 0)); }
