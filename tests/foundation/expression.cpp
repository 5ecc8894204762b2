/*
 * Runs formula texts through Analyze and compares the number that comes back. Most tables go
 * through one helper whose callbacks answer with fixed values, so an expected result also shows
 * which kind and argument reached the function callback. One test passes a callback of its own, to
 * record the SQL function names as well. Text that cannot be read is expected to give 0 and not an
 * exception.
 */
#include "foundation/expression.h"

#include "platform/system/exception.h"
#include "support/print_qstring.h"

#include <QStringList>

#include <gtest/gtest.h>

using namespace Qt::StringLiterals;

namespace {

// [1] is 1.5, [2] is 2, [9] fails; a function answers 100 * kind + argument.
double evaluated(const QString &text) {
    const auto reference = [](int n) {
        // Analyze has to catch this itself: "1+[9]" below expects 0, and an exception that got out
        // would end the test.
        if (n == 9)
            throw Exception(u"no such value"_s);
        return n == 1 ? 1.5 : n;
    };
    // The kind stands in the hundreds: 103 means kind 1 with argument 3. The argument is whole, so
    // danl(2.5) arrives as 2 and gives 502, doubled to 1004.
    return Analyze(text, reference, [](int kind, int argument) { return 100. * kind + argument; });
}

struct Case {
    const char16_t *text;
    double value;
};

void expectValues(std::initializer_list<Case> cases) {
    // EXPECT_EQ compares doubles exactly, with no tolerance. The text is printed on failure
    // because a table row has no line number of its own.
    for (const Case &c : cases)
        EXPECT_EQ(evaluated(QString::fromUtf16(c.text)), c.value) << QString::fromUtf16(c.text).toStdString();
}

} // namespace

// The words min and max bind looser than the plus sign: "3 max 2+2" is 3 max 4, hence 4, where the
// other order would give 5. A half is rounded to the even neighbour, so round(2.5) is 2.
TEST(Expression, Computes) {
    expectValues({
        {u"2+3*4", 14},      {u"(2+3)*4", 20},   {u"10-3-2", 5},     {u"(2*(3+4))+(1)", 15},
        {u"5/0", 0},         {u"-5+3", -2},      {u"3*(-2)", -6},    {u"3 * ( -2)", -6},
        {u"2.5*1E2", 250},   {u"[1]+[2]", 3.5},  {u"2\r\n+3", 5},    {u"1 or 0", 1},
        {u"2 and 3", 6},     {u"2 not 2", 0},    {u"mod(2-5)", 3},   {u"dod(2-5)", 0},
        {u"ceil(1.005)", 1}, {u"ceil(1.02)", 2}, {u"round(2.5)", 2}, {u"trunc(0-2.7)", -2},
        {u"2+3\r", 5},       {u"3 min 2+2", 3},  {u"3 max 2+2", 4},
    });
}

TEST(Expression, ResolvesConditionsAndComments) {
    expectValues({
        {u"1 > 2 ? 10 : 20", 20},
        {u"2 > 1 ? 10 : 20", 10},
        {u"2 > 1 ? -10 : 20", -10},
        {u"0 ? 1 : 0 ? 2 : 3", 3},
        {u"0 ? 1 : 1 ? 2 : 3", 2},
        {u"0 - 1 ? 10 : 20", 20}, // a negative condition leaves the text whole
        {u"1 ? 5", 5},
        {u"0 ? 5", 0},
        {u"{note}2+2", 4},
        {u"2}+2{", 4}, // no comment: the braces stand the wrong way round
    });
}

TEST(Expression, CallsTheCallersFunctions) {
    expectValues({
        {u"stazu(3)", 103},
        {u"staz(3)", 303},
        {u"danl(2.5)*2", 1004},
        {u"sf_rok()", 400},
        {u"E(7)", 507}, // letters may be typed
        {u"F(1+1) + A1", 703},
    });
    // The name is read while the callback runs. For par(7) it has to be empty again, though
    // sf_order came just before with the same kind 4.
    QStringList names;
    const auto function = [&](int kind, int argument) {
        names += u"%1 %2 %3"_s.arg(calledSqlFunction).arg(kind).arg(argument);
        return 1.;
    };
    // No [n] occurs in the text, so the reference callback may stay empty. Each call answers 1,
    // which makes 2*1 + 1 + 1 = 4.
    EXPECT_EQ(Analyze(u"2 * sf_podatek(5) + sf_order(6) + par(7)"_s, {}, function), 4);
    EXPECT_EQ(names, (QStringList{u"podatek 4 5"_s, u"order 4 6"_s, u" 4 7"_s}));
}

TEST(Expression, GivesZeroForWhatItCannotRead) {
    expectValues({
        {u"", 0},
        {u"[x]", 0},
        {u"1+[9]", 0},
        {u"1+[2", 0},
        {u"5+", 0},
        {u"3*-2", 0},
        {u"-", 0},
        {u"1.2.3", 0},
        {u"staz(99999999999)", 0},
        {u"*5", 0},
        {u"2 3", 3},
    });
    // Far longer than any stored formula.
    EXPECT_EQ(evaluated(u"1"_s + u"+1"_s.repeated(1000)), 1001);
}
