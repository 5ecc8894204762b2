// The tables of payslips, made of plain values.

#include "documents/payslips/payslip_rows.h"
#include "documents/payslips/paid_lists.h"
#include "documents/payslips/payslip_absences.h"
#include "platform/system/format_date.h"
#include "support/print_qstring.h"
#include "support/zloty.h"

#include <QRegularExpression>

#include <gmock/gmock.h>

using namespace Qt::StringLiterals;

namespace {

// "Zasadnicza: 5 000,00 | Premia: 10,00"
QString rowsIn(QString markup) {
    // Row and cell ends become separators before the tags are stripped. simplified() turns the
    // no-break spaces in numbers into plain ones. The last separator is chopped off, except from
    // empty markup, which has none.
    markup.replace(u"</tr>"_s, u" | "_s).replace(u"</td>"_s, u" "_s).replace(u"&nbsp;"_s, u""_s);
    markup.remove(QRegularExpression(u"<[^>]*>"_s));
    return markup.simplified().chopped(markup.isEmpty() ? 0 : 2);
}

QString rowsIn(std::span<const QString> columns) {
    QStringList all;
    for (const QString &column : columns)
        all += rowsIn(column);
    return all.join(u" || "_s);
}

TEST(PayslipRows, SalaryStandsInThreeColumns) {
    PayslipLines lines = emptyPayslip();
    // Place 0 forms the first column, place 1 the second and the rest the third, even place 300.
    // With druk_z the value wartosc_z is written first, under nazwa_z or else under the name in
    // brackets. A wartosc of 0 leaves out the whole line, even with a wartosc_z of 5.
    lines[0] = {.nazwa = u"A<B"_s, .wartosc = 1234.5, .BoldPrint = true};
    lines[1] = {.nazwa = u"Premia"_s, .wartosc = 50, .wartosc_z = 10, .druk_z = true, .prec = -2};
    lines[2] = {.nazwa = u"Norma"_s,
                .wartosc = 1.2345,
                .wartosc_z = 2,
                .druk_z = true,
                .nazwa_z = u"Stawka"_s,
                .prec = 1};
    lines[3] = {.nazwa = u"Nic"_s, .wartosc_z = 5, .druk_z = true};
    lines[4] = {.nazwa = u"Zwrócone"_s, .wartosc = 100.1 + 200.2 - 300.3}; // isn't quite 0
    lines[300] = {.nazwa = u"Obcy"_s, .wartosc = -1};
    EXPECT_EQ(rowsIn(salaryColumns(lines, 0, 1)),
              u"A&lt;B: 1 234,50 || (Premia): 10 | Premia: 50 || Stawka: 2,000 | Norma: 1,235 | Obcy: -1,00");
    // rowsIn hides the no-break space and the bold print, so they are looked for in the markup
    // itself.
    EXPECT_TRUE(salaryColumns(lines, 0, 1)[0].contains(u"<b>1\u00A0234,50</b>"));

    // Without the first boundary the second one divides nothing, and no amount is shown twice.
    const auto columns = salaryColumns(lines, noSectionEnd, 1);
    EXPECT_EQ(rowsIn(columns[1]), u"");
    EXPECT_EQ(rowsIn(columns[2]), u"Obcy: -1,00");
}

TEST(PayslipRows, TimeAndLeave) {
    PayslipSums sums;
    AddPasekSum(sums, u"Dni pracy"_s, 20, daysOfKind);
    AddPasekSum(sums, u"Dni pracy"_s, 160, hoursOnDaysOfKind);
    // Hours are written with minutes, so 7 and 50/60 gives 7:50. A sum of 0, like the next one, is
    // left out.
    AddPasekSum(sums, u"Nocne"_s, 7 + 50 / 60., hoursOfKind);
    AddPasekSum(sums, u"Nic"_s, 0, hoursOfKind);
    const QString time = u"Dni pracy: 20 | Dni pracy (godz): 160:00 | Nocne: 7:50"_s;
    EXPECT_EQ(rowsIn(workingTimeRows(sums, {})), time);
    // Leave left is shown whenever it is passed, even if it is 0.
    EXPECT_EQ(rowsIn(workingTimeRows(sums, LeaveLeft{u"5D 4G"_s, u"0"_s})),
              time + u" | Url.wypocz.do wykorzyst.(dni): 5D 4G | Url.dodatk.do wykorzyst.(dni): 0"_s);
}

TEST(PayslipRows, BalancesThatAreOpen) {
    PayslipBalances balances = {};
    EXPECT_EQ(balanceRows(balances), u"");
    // What is above zero counts as open: -5 is left out and 0.01 is shown. The expected text
    // begins with a bar because a row without text comes first.
    balances[1] = -zl(5);
    balances[5] = zl(1200.5);
    balances[9] = zl(0.01);
    EXPECT_EQ(rowsIn(balanceRows(balances)), u"| Saldo wkładu KZP: 1 200,50 | Saldo komornik inne: 0,01");
}

TEST(PayslipRows, SummaryInFourGroups) {
    PayslipSummary summary(payslipSummaryPlaces);
    summary[0] = {.nazwa = u"Przychód"_s, .wartosc = 5000};
    // A named place without an amount keeps its name, and the two groups in the middle keep their
    // places although they are empty.
    summary[4] = {.nazwa = u"Podatek"_s};
    summary[15] = {.nazwa = u"Zdrowotna"_s, .wartosc = 1};
    summary[20] = {.nazwa = u"Zasiłki"_s, .wartosc = 2};
    EXPECT_EQ(rowsIn(summaryRows(summary)),
              u"Przychód: 5 000,00 | Podatek: ||  ||  || Zdrowotna: 1,00 | Zasiłki: 2,00");
}

TEST(PayslipRows, ListsAddUp) {
    const TDateTime day = encodeDate(2024, 5, 28);
    // Each of the four amounts is summed in its own column: 10 + 0, 0 + 5, 1 + 2 and 0 + 0.
    EXPECT_EQ(rowsIn(paidListRows({{u"Płace & premie"_s, u"1/24"_s, day, {zl(10), zl(0), zl(1), zl(0)}},
                                   {u"Premie"_s, u"2/24"_s, day, {zl(0), zl(5), zl(2), zl(0)}}})),
              u"Płace &amp; premie 1/24 %1 10,00 0,00 1,00 0,00 | Premie 2/24 %1 0,00 5,00 2,00 0,00 | "
              "Podsumowanie 10,00 5,00 3,00 0,00"_s.arg(dateToStr(day)));
}

TEST(PayslipRows, AbsencesWithAndWithoutMaternity) {
    const TDateTime from = encodeDate(2024, 5, 6), to = encodeDate(2024, 5, 8);
    const auto benefit = [&](const QString &code, int paidBy, const QString &declaration = {}) {
        return ReportedBenefit{{code, from, to, 3, zl(100)}, false, 0, paidBy, declaration};
    };
    const ShownBenefits shown = {
        .sicknessPositions = {1}, .maternityPositions = {2}, .declaration = u"01052024"_s};
    // The first benefit is shown for its position 1, without a declaration. The third is in no
    // listed position but belongs to the shown declaration, and its empty code is printed as a
    // dash. The fourth has neither and is left out. The second, in the maternity position, appears
    // in only one of the two tables.
    const std::vector<ReportedBenefit> benefits = {
        benefit(u"313"_s, 1), benefit(u"311"_s, 2, shown.declaration), benefit(u""_s, 3, shown.declaration),
        benefit(u"312"_s, 4, u"01042024"_s)};
    const PayslipAbsences rows = payslipAbsences(benefits, {{u"152"_s, from, from, 1}}, shown);
    const QString days = dateToStr(from) + u' ' + dateToStr(to) + u" 3 100,00"_s,
                  sickness = u"313-Zasiłek chorobowy z ubezpieczenia chorobowego "_s + days,
                  others =
                      u" | - %1 | 152-Okres nieusprawiedliwionej nieobecności w pracy %2 %2 1 0,00"_s.arg(
                          days, dateToStr(from));
    EXPECT_EQ(rowsIn(rows.withoutMaternity), sickness + others);
    EXPECT_EQ(rowsIn(rows.all),
              sickness + u" | 311-Zasiłek macierzyński z ubezpieczenia chorobowego "_s + days + others);
}

} // namespace
