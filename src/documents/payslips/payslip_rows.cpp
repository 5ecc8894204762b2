#include "documents/payslips/payslip_rows.h"

#include "documents/engine/html.h"
#include "foundation/lib_general.h"
#include "foundation/rounding.h"
#include "platform/system/format_number.h"

#include <cmath>

using namespace Qt::StringLiterals;

namespace {

constexpr QStringView balanceLabels[balanceCount] = {
    u"Saldo pożyczki KZP:",        u"Saldo pożyczki mieszk.:", u"Saldo komornika:",
    u"Saldo pożyczki inne:",       u"Saldo pożyczki inne 2:",  u"Saldo wkładu KZP:",
    u"Saldo wkładu fund.mieszk.:", u"Saldo wkładu inne:",      u"Saldo komornik alimenty:",
    u"Saldo komornik inne:",
};

constexpr size_t summaryGroupEnds[summaryGroups] = {5, 10, 15, payslipSummaryPlaces};

enum class Size { usual, small };
QStringView sizeOf(Size size) { return size == Size::usual ? u"2" : u"-2"; }

QString labelCell(const QString &label, Size size) {
    return u"<td width=\"60%\" #bgJasny# align=\"right\" valign=\"top\"><font size=\"%1\">%2</font></td>"_s
        .arg(sizeOf(size), label);
}

QString valueCell(const QString &value, Size size) {
    return u"<td width=\"40%\" #_bgBiały# align=\"right\" valign=\"bottom\"><font size=\"%1\">%2</font></td>"_s
        .arg(sizeOf(size), value.trimmed());
}

QString row(const QString &label, const QString &value, Size size) {
    return u"<tr valign=\"top\">"_s + labelCell(label, size) + valueCell(value, size) + u"</tr>"_s;
}

QString salaryRow(const QString &label, const QString &amount, bool isBold) {
    const QString shape = isBold ? u"<b>%1</b>"_s : u"%1"_s;
    return row(shape.arg(html(label) + u":&nbsp;"_s), shape.arg(amount.trimmed()), Size::usual);
}

// Sums of several lists may miss 0 by a binary fraction.
bool isNothing(double sum) { return Money::fromDouble(sum) == Money(); }

// The given value stands above the computed one where both are wanted.
QString AddPasekRow(const temp_list &line) {
    QString rows;
    if (line.druk_z && line.wartosc_z != 0)
        rows = salaryRow(line.nazwa_z.isEmpty() ? u"(%1)"_s.arg(line.nazwa) : line.nazwa_z,
                         FormatRounded(line.prec, MyRound(line.wartosc_z, -2)), line.BoldPrint);
    return rows + salaryRow(line.nazwa, FormatRounded(line.prec, line.wartosc), line.BoldPrint);
}

QString quantity(const temp_godz &sum) {
    if (sum.mode == daysOfKind)
        return QString::number(std::lrint(sum.ilosc));
    return Lib::IntToHoursStr(int(std::lrint(sum.ilosc * 60)), 60);
}

} // namespace

std::array<QString, 3> salaryColumns(const PayslipLines &lines, int firstEnd, int secondEnd) {
    std::array<QString, 3> columns;
    for (int place = 0; place < std::ssize(lines); ++place)
        if (const temp_list &line = lines[size_t(place)]; !isNothing(line.wartosc))
            columns[place <= firstEnd ? 0 : place <= secondEnd ? 1 : 2] += AddPasekRow(line);
    return columns;
}

QString workingTimeRows(const PayslipSums &sums, const std::optional<LeaveLeft> &leave) {
    QString rows;
    for (const temp_godz &sum : sums)
        if (sum.ilosc > 0)
            rows += row(sum.nazwa + (sum.mode == hoursOnDaysOfKind ? u" (godz):"_s : u":"_s), quantity(sum),
                        Size::small);
    if (leave)
        rows += row(u"Url.wypocz.do wykorzyst.(dni):"_s, leave->annual, Size::small) +
                row(u"Url.dodatk.do wykorzyst.(dni):"_s, leave->additional, Size::small);
    return rows;
}

QString balanceRows(const PayslipBalances &balances) {
    QString rows;
    for (size_t place = 0; place < balanceCount; ++place) {
        if (balances[place] <= Money())
            continue;
        if (rows.isEmpty())
            rows =
                u"<tr><td colspan=\"2\" align=\"center\"><font size=\"2\"><hr color=\"gray\"></font></td></tr>"_s;
        rows += row(balanceLabels[place].toString(), formatAmount(balances[place]), Size::usual);
    }
    return rows;
}

std::array<QString, summaryGroups> summaryRows(const PayslipSummary &summary) {
    std::array<QString, summaryGroups> groups;
    for (size_t place = 0, group = 0; place < summary.size(); ++place) {
        if (place == summaryGroupEnds[group])
            ++group;
        const temp_list &slot = summary[place];
        if (slot.nazwa.isEmpty())
            continue;
        const QString label = html(slot.nazwa) + u':';
        groups[group] += !isNothing(slot.wartosc)
                             ? row(label, formatAmount(MyRound(slot.wartosc, -2)), Size::small)
                             : u"<tr valign=\"top\">%1</tr>"_s.arg(labelCell(label, Size::small));
    }
    return groups;
}
