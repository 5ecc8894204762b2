// The formula language, and the built-ins that read no data.

#include "payroll/built_ins/built_in.h"
#include "payroll/built_ins/history.h"
#include "payroll/built_ins/parameter_numbers.h"
#include "payroll/interpreter/given_value_call.h"
#include "platform/system/exception.h"
#include "support/print_qstring.h"

#include <gtest/gtest.h>

using namespace Qt::StringLiterals;
using formulaPeriods::Days;

namespace {

double valueOf(const QString &formula, bool onList = false) {
    TCompiler compiler;
    compiler.CompilingLista = onList;
    return compiler.Tlumacz(TCompiler::noComponent, formula);
}

void expectValues(std::initializer_list<std::pair<const char *, double>> cases) {
    for (const auto &[formula, expected] : cases)
        EXPECT_DOUBLE_EQ(valueOf(QString::fromUtf8(formula)), expected) << formula;
}

} // namespace

TEST(Formulas, OperatorsWorkAsStoredFormulasRelyOn) {
    expectValues({{"2+3*4", 14},   {"2*3+4", 10},      {"2*3+4*5-1", 25},  {"10-3-2", 9},
                  {"8/2*2", 2},    {"10-3+2", 9},      {"10-2*3-2", 2},    {"10-(3+2)", 5},
                  {"2^3", 8},      {"7/0", 0},         {"-5", -5},         {"2*-3", -3},
                  {"1.5", 1.5},    {"!0", 1},          {"!3", 0},          {"4 not 0", 1},
                  {"2 or 0", 0},   {"1 or 0", 1},      {"2 and 3", 1},     {"3>=3", 1},
                  {"4<=3", 0},     {"3<>3", 0},        {"3!=4", 1},        {"2^3<>4", 2},
                  {"1+1=2", 1},    {"1?5:7", 5},       {"0?5:7", 7},       {"0?5*2:7", 7},
                  {"1?5*2:7", 10}, {"1+1>0?1:2+3", 1}, {"0?1:(0?2:3)", 3}, {"1?5*2:min()", 10}});
}

TEST(Formulas, WhatIsMissingIsZero) {
    expectValues({{"", 0},
                  {"+", 0},
                  {"+2", 2},
                  {"*2", 0},
                  {"1.2.3+1", 1},
                  {"[x]+1", 1},
                  {"[99]+1", 1},
                  {"1+[99", 1},
                  {"2*(3+4", 14},
                  {"nieznana(5)+1", 1},
                  {"suM(5)", 0},
                  {"sum (5)", 0},
                  {"1+abc", 1},
                  {"sum(1,2", 3}});
}

TEST(Formulas, BracedPartsCountOnPayListsOnly) {
    const std::tuple<QString, double, double> cases[] = {{u"5{+6}"_s, 11, 5},
                                                         {u"{$G}5*2"_s, 10, 10},
                                                         {u"{1}+2{*3}"_s, 7, 2},
                                                         {u"5{+6"_s, 5, 5},
                                                         {u"{$G}"_s, 0, 0}};
    for (const auto &[formula, onList, offList] : cases) {
        EXPECT_EQ(valueOf(formula, true), onList) << formula.toStdString();
        EXPECT_EQ(valueOf(formula, false), offList) << formula.toStdString();
    }
}

TEST(Formulas, BadOnesAreErrors) {
    const QString deep = QString(10'000, u'(') + u"1"_s + QString(10'000, u')');
    for (const QString &formula : {u"1 +2"_s, u"1,5"_s, u"Sum(1)"_s, u"1)"_s, u"1}"_s, u"min()"_s, u"okr()"_s,
                                   u"res(1,0.4)"_s, u"(0-8)^0.5"_s, u"1/(10^400)"_s, u"okr(1,10^12)"_s,
                                   u"nieznana(min())"_s, u"1?5:min()"_s, deep, u"sum("_s.repeated(10'000)})
        EXPECT_THROW(valueOf(formula), Exception) << formula.left(30).toStdString();
    EXPECT_EQ(valueOf(QString(1000, u'(') + u"7"_s), 7);
}

TEST(Formulas, ArithmeticBuiltIns) {
    expectValues(
        {{"sum()", 0},         {"sum(1,2,)", 3},       {"sum(max(1,2),4)", 6},  {"min(3,1,2)", 1},
         {"dod(-1,3,2)", 3},   {"dod(-1)", 0},         {"mod(-2.5,7)", 2.5},    {"znak(-0.001)", -1},
         {"res(7,3)", 1},      {"res(-7,3)", -1},      {"res(7.5,2)", 0},       {"res(6.5,4)", 2},
         {"res(1,7,3)", 1},    {"res(3)", 0},          {"okr(2.345,-2)", 2.35}, {"okr(2.345)", 2.345},
         {"okrg(-1.2,0)", -2}, {"okrg(123.4,1)", 130}, {"okrd(-1.7,0)", -1},    {"okr(155,0.6,0)", 160}});
}

TEST(Formulas, EveryBuiltInHasItsValueOutsideLists) {
    const QString ones = u"dni dgo dnix dniz godzz godz godzw hgodz hgodzw bogo gfer gwkc"_s;
    const QString zeros =
        u"sysw sysk sklw sklk wazt akrd zfss wkl wklz sldw ekw kom pozu rezu ppar pztr kszt wynp rycz sldp "
        u"urlk "
        u"list dlg zwc zas dnz kng pstw calc sf_any dskl dsklp wskl wsklp kskl dnskl wnskl knskl dnsklp "
        u"wnsklp dskz "
        u"wskz kskz dsys dsysp wsys wsysp ksys dnsys wnsys knsys dm wm wo nm no km ncp wurl wurlo"_s;
    const QString computed = u"sum min max dod mod res znak okr okrg okrd sys par danl skok angw angz nngw "
                             u"nngz ww wz nom wsp staz "
                             u"stla aztr hztr kurs tab stan wynu wal calcgl ide spec"_s;
    for (const auto &[names, expected] :
         {std::pair(ones, std::optional(1.0)), {zeros, 0.0}, {computed, std::nullopt}})
        for (const QString &name : names.split(u' ')) {
            ASSERT_TRUE(findBuiltIn(name)) << name.toStdString();
            EXPECT_EQ(findBuiltIn(name)->offList, expected) << name.toStdString();
        }
}

TEST(Formulas, DatePartsTakeTheFirstArgumentThatNamesOne) {
    TCompiler compiler;
    compiler.CompilingLista = true;
    compiler.Source.DataW = encodeDate(2024, 4, 10);
    compiler.Source.KpDo = encodeDate(2024, 2, 29);
    const std::pair<QString, double> cases[] = {
        {u"dm(1,2)"_s, 4}, {u"dm(7,2)"_s, 2024}, {u"dm(-1)"_s, 0}, {u"km(0)"_s, 1}, {u"nm(0)"_s, 29}};
    for (const auto &[formula, expected] : cases)
        EXPECT_EQ(compiler.Tlumacz(1, formula), expected) << formula.toStdString();
}

TEST(Formulas, WholeMonthsStayWholeWhenMovedBack) {
    using formulaPeriods::movedBack, formulaPeriods::onDay;
    const auto day = [](int month, int day) { return encodeDate(2024, month, day); };
    EXPECT_EQ(movedBack({day(4, 1), day(4, 30)}, 1, 1), (Days{day(3, 1), day(3, 31)}));
    EXPECT_EQ(movedBack({day(4, 2), day(4, 30)}, 1, 1), (Days{day(3, 2), day(3, 30)}));
    EXPECT_EQ(movedBack({day(3, 15), day(3, 31)}, 1, 1), (Days{day(2, 15), day(2, 29)}));
    EXPECT_EQ(movedBack({day(1, 1), day(1, 31)}, 1, -1), (Days{encodeDate(2023, 12, 1), day(2, 29)}));
    EXPECT_EQ(onDay(day(2, 10), 0), day(2, 1));
    EXPECT_EQ(onDay(day(2, 10), 40), day(2, 29));
    EXPECT_EQ(onDay(day(2, 10), -1), day(2, 29));
}

TEST(Formulas, SumsOverEarlierListsCountTheirMonthsBack) {
    TCompiler compiler;
    TSourceData &s = compiler.Source;
    s.DataW = encodeDate(2024, 3, 10);
    s.YearDo = s.YearWyn = 2024;
    s.MonthDo = 1, s.MonthWyn = 2;
    const auto asked = [&](const QString &name, std::vector<double> arguments) {
        return storedSumOf({compiler, s, 1, name, arguments});
    };
    const auto daysOf = [&](const QString &name, std::vector<double> arguments) {
        const StoredSum sum = asked(name, arguments).value();
        return Days{sum.from, sum.to};
    };
    EXPECT_EQ(daysOf(u"dskl"_s, {5, 1, 3}), (Days{encodeDate(2023, 12, 1), encodeDate(2024, 2, 29)}));
    EXPECT_EQ(daysOf(u"wskl"_s, {5, 0, 12}), (Days{encodeDate(2023, 1, 1), encodeDate(2024, 1, 31)}));
    EXPECT_EQ(daysOf(u"knsys"_s, {5, 0}), (Days{encodeDate(2024, 1, 1), encodeDate(2024, 2, 29)}));
    EXPECT_EQ(daysOf(u"dnskl"_s, {5, 2}), (Days{encodeDate(2024, 1, 1), encodeDate(2024, 1, 31)}));
    EXPECT_FALSE(asked(u"dnskl"_s, {5, 3}));
    EXPECT_THROW(asked(u"wskl"_s, {5, 0, 13}), Exception);
    EXPECT_THROW(asked(u"dnskl"_s, {5, -10}), Exception);

    const StoredSum ofEmployee = asked(u"wsysp"_s, {31.6, 0, 0}).value();
    EXPECT_EQ(ofEmployee.id, 32);
    EXPECT_EQ(ofEmployee.value, StoredSum::Value::field);
    EXPECT_EQ(ofEmployee.scope, StoredSum::Scope::employee);
    EXPECT_EQ(asked(u"kskz"_s, {1, 0, 0})->value, StoredSum::Value::given);
}

TEST(Formulas, ParametersByNumber) {
    const std::pair<double, QString> cases[] = {{5.4, u"P5"_s},
                                                {106, u"Proc_skladki_W"_s},
                                                {136, u"Min_kraj"_s},
                                                {164, u"Bazowa_radnego"_s},
                                                {100, {}},
                                                {164.1, {}},
                                                {0, {}}};
    for (const auto &[number, column] : cases)
        EXPECT_EQ(parameterColumn(number), column) << number;
}

TEST(Formulas, GivenValueIsTheWholeCallOfSeniorityOrPiecework) {
    const std::pair<QString, QString> cases[] = {{u"[1]*staz(123)/100"_s, u"staz(123)"_s},
                                                 {u"staz(12,1)*2"_s, u"staz(12,1)"_s},
                                                 {u"akrd(12,0)"_s, u"akrd(12,0)"_s},
                                                 {u"akrd(max(0,1))"_s, {}},
                                                 {u"[1]*2"_s, {}}};
    for (const auto &[formula, call] : cases)
        EXPECT_EQ(givenValueCall(formula), call);
}
