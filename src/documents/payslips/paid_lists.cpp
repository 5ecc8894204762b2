#include "documents/payslips/paid_lists.h"

#include "documents/engine/html.h"
#include "documents/engine/tag_modifiers.h"
#include "platform/system/format_number.h"

using namespace Qt::StringLiterals;

namespace {

QString listCell(QStringView shape, const QString &text) {
    return u"<td %1><font size=\"2\">%2</font></td>"_s.arg(shape, text);
}

QString amountCells(const PaidList::Amounts &amounts) {
    QString cells;
    for (const Money amount : amounts)
        cells += listCell(u"#_bgBiały# align=\"right\" valign=\"bottom\"", formatAmount(amount));
    return cells;
}

} // namespace

QString paidListRows(const std::vector<PaidList> &lists) {
    QString rows;
    PaidList::Amounts total;
    for (const PaidList &list : lists) {
        rows += u"<tr>"_s + listCell(u"#bgJasny# align=\"center\"", html(list.listRegister)) +
                listCell(u"#bgJasny# align=\"right\"", html(list.number)) +
                listCell(u"#bgJasny# align=\"center\"", dateText(list.paid)) + amountCells(list.amounts) +
                u"</tr>"_s;
        for (size_t place = 0; place < total.size(); ++place)
            total[place] += list.amounts[place];
    }
    return rows + u"<tr>"_s + listCell(u"colspan=\"3\" #bgPośredni# align=\"center\"", u"Podsumowanie"_s) +
           amountCells(total) + u"</tr>"_s;
}
