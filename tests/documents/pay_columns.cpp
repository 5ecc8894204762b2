// The columns and lines of payslips, without a database.

#include "documents/values/pay_columns.h"
#include "documents/values/payslip_lines.h"
#include "support/print_qstring.h"

#include <gmock/gmock.h>

using namespace Qt::StringLiterals;

namespace {

TKolSkl field(int number) { return {.idsys = number, .nazwa = u"F%1"_s.arg(number)}; }
TKolSkl component(int id) { return {.idskl = id, .nazwa = u"C%1"_s.arg(id)}; }

QString written(const PayColumns &columns) {
    QStringList names;
    for (const TKolSkl &column : columns)
        names += column.nazwa;
    return names.join(u' ');
}

TEST(PayColumns, MergeDefinitions) {
    const PayColumns first = {component(1), field(12), component(2), field(7), component(3)},
                     second = {field(7), component(4), component(2), field(12), field(9), component(1)};
    // Fields come out by number, each component before the field that follows it in its
    // definition. The first definition wins: C1 precedes F12 there, so its place at the end of the
    // second is ignored. C4 goes before F12, the next field after it, and C3, with none after it,
    // goes last.
    PayColumns merged = mergedColumns(std::array{first, second});
    EXPECT_EQ(written(merged), u"C2 F7 F9 C1 C4 F12 C3");

    // A component takes the number of the next field, or 0 when none follows. A section ends at
    // the last column with its number: 7 ends at place 1, and 8 belongs to no column.
    numberComponents(merged);
    std::vector<int> numbers;
    for (const TKolSkl &column : merged)
        numbers.push_back(column.idsys);
    EXPECT_THAT(numbers, testing::ElementsAre(7, 7, 9, 12, 12, 12, 0));
    EXPECT_EQ(sectionEnd(merged, 7), 1);
    EXPECT_EQ(sectionEnd(merged, 8), noSectionEnd);
}

struct PayslipLinesTest : testing::Test {
    PayslipLines lines = emptyPayslip();
    void SetUp() override {
        // KolSkl is shared, so TearDown empties it. Component 5 gets the number 7 from the field
        // behind it.
        KolSkl = {component(5), field(7), field(12)};
        numberComponents(KolSkl);
    }
    void TearDown() override { KolSkl.clear(); }

    QString written() const {
        QStringList all;
        for (size_t place = 0; place < lines.size(); ++place)
            if (const temp_list &line = lines[place]; !line.nazwa.isEmpty())
                all += u"%1 %2=%3/%4"_s.arg(place).arg(line.nazwa).arg(line.wartosc).arg(line.wartosc_z);
        return all.join(u", ");
    }
};

TEST_F(PayslipLinesTest, StandInTheirColumnsAndAddUp) {
    AddPasekLine(lines, {.idskl = 99, .nazwa = u"Obcy"_s, .wartosc = 1}); // no column is its own
    for (const double amount : {10., 20.}) {
        AddPasekLine(lines, {.idskl = 5, .nazwa = u"Premia"_s, .wartosc = amount, .wartosc_z = 2});
        AddPasekLine(lines, {.idsys = 12, .nazwa = u"Procent podatku"_s, .wartosc = amount});
    }
    // Equal lines add up, 10 + 20 = 30 and 2 + 2 = 4, but the percentage keeps its first 10. The
    // line without a column stands at 3, behind the three columns.
    EXPECT_EQ(written(), u"0 Premia=30/4, 2 Procent podatku=10/0, 3 Obcy=1/0");
    EXPECT_EQ(lines[0].idsys, 7);
    // The last argument makes the amount replace the old one: 5, and not 35.
    AddPasekLine(lines, {.idskl = 5, .nazwa = u"Premia"_s, .wartosc = 5}, {}, true);
    EXPECT_EQ(lines[0].wartosc, 5);
}

TEST(PayslipSums, GoByNameAndKind) {
    PayslipSums sums;
    // Kinds 0 and 1 stay apart under one name, so kind 0 has 8 + 8 = 16. An empty name adds
    // nothing.
    for (const int kind : {0, 1, 0})
        AddPasekSum(sums, u"Urlop"_s, 8, kind);
    AddPasekSum(sums, u""_s, 8, 0);
    ASSERT_EQ(sums.size(), 2u);
    EXPECT_EQ(sums[0].nazwa, u"<nobr>Urlop</nobr>");
    EXPECT_EQ(sums[0].ilosc, 16);

    PayslipSummary summary(payslipSummaryPlaces);
    // Number 70 has place 0 and 67 has place 20; 34 has none and is dropped.
    AddPasekSysSum(summary, 70, u"Przychód"_s, 1);
    AddPasekSysSum(summary, 67, u"Zasiłki"_s, 2);
    AddPasekSysSum(summary, 34, u"Podstawa FP"_s, 3);
    EXPECT_EQ(summary[0].nazwa, u"Przychód");
    EXPECT_EQ(summary[20].wartosc, 2);
    EXPECT_EQ(std::ranges::count(summary, QString(), &temp_list::nazwa), payslipSummaryPlaces - 2);
}

} // namespace
