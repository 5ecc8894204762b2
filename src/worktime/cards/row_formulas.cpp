#include "worktime/cards/row_formulas.h"

#include "foundation/expression.h"
#include "tables/rows_by_sql.h"
#include "worktime/calendars/holidays.h"
#include "worktime/work_context.h"
#include "worktime/worktime_module.h"

#include <cmath>

using namespace Qt::StringLiterals;

namespace {

enum FormulaFunction { rowFunction = 1, dayFunction = 2, requestFunction = 3, userFunction = 4 };

// The parameters of dayFunction.
enum DayFact {
    dayNumberFact = 0,
    nominalKindFact = 1,
    calendarMinutesFact = 2,
    ownMinutesFact = 3,
    calendarFact = 59,
    weekdayFact = 69,
    statutoryKindFact = 79,
    scheduleFact = 89,
    givenBackFact = 99,
};

constexpr int dayCodeValue = 100; // above it: the kinds of actual time

double GetValueKP(const FormulaDay &day, int number) {
    if (number == 0)
        return day.nominal.NGP;
    if (number < dayCodeValue)
        return number > 0 ? day.record.valueOrZero(number + 1) : 0;
    if (number == dayCodeValue)
        return day.record.code();
    const auto kind = size_t(number - dayCodeValue);
    return kind <= day.actualTimes.size() ? day.actualTimes[kind - 1] : 0;
}

SqlParameters dayOfFormulaCard(const FormulaMonth &month, const FormulaDay &day) {
    return {{u"Card"_s, month.card}, {u"Day"_s, day.number}};
}

int scheduleOfDay(const FormulaMonth &month, const FormulaDay &day) {
    if (month.card == 0)
        return 0;
    return selectValue(u"SELECT [X_IHARM] FROM HCP WITH (NOLOCK) WHERE [X_I_KARTY]=:Card AND [DZIEN]=:Day"_s,
                       dayOfFormulaCard(month, day))
        .toInt();
}

int kindOfDayGivenBack(const FormulaMonth &month, const FormulaDay &day) {
    const TDateTime date =
        month.card == 0 ? 0 : dtmTabele->dateGivenBack(month.employment, month.card, day.number);
    return date == 0 ? -1 : statutoryKind(date);
}

int dayFact(const FormulaMonth &month, const FormulaDay &day, int fact) {
    switch (fact) {
    case dayNumberFact:
        return day.number;
    case nominalKindFact:
        return day.nominal.NDP;
    case calendarMinutesFact:
        return day.nominal.NGPK;
    case ownMinutesFact:
        return month.isPrevious ? day.nominal.NGPK : day.nominal.NGP;
    case calendarFact:
        return month.calendar;
    case weekdayFact:
        return dayOfWeek(month.month.day(day.number));
    case statutoryKindFact:
        return statutoryKind(month.month.day(day.number), true);
    case scheduleFact:
        return scheduleOfDay(month, day);
    case givenBackFact:
        return kindOfDayGivenBack(month, day);
    default:
        return 0;
    }
}

double approvedRequestMinutes(const FormulaMonth &month, const FormulaDay &day, int kind) {
    if (month.card == 0)
        return 0;
    SqlParameters parameters = dayOfFormulaCard(month, day);
    parameters.emplace_back(u"Kind"_s, kind);
    const auto requests = selectRows(u"SELECT [IL_GODZ] FROM KPWNIOSKI WITH (NOLOCK) WHERE [X_I_KARTY]=:Card "
                                     u"AND [DZIEN]=:Day AND [STATUS]=1 AND [RODZAJ]=:Kind"_s,
                                     parameters);
    double minutes = 0;
    for (const TDataSet &row : requests)
        minutes += timeOf(row[u"IL_GODZ"].AsDateTime()) * 24 * 60;
    return minutes;
}

double callUserFunction(const FormulaMonth &month, const FormulaDay &day, int argument) {
    const auto known = selectRows(commonDatabase,
                                  u"SELECT [Nazwa], [Bin] FROM USERFUNCS WITH (NOLOCK) WHERE [Nazwa]=:Name"_s,
                                  {{u"Name"_s, calledSqlFunction}});
    if (known->IsEmpty())
        return 0;
    SqlParameters parameters = dayOfFormulaCard(month, day);
    parameters.emplace_back(u"Argument"_s, argument);
    return selectValue(
               WhichDatabase((*known)[u"Bin"].AsBoolean()),
               u"SELECT dbo.%1(:Card, :Day, :Argument)"_s.arg(bracketed((*known)[u"Nazwa"].AsString())),
               parameters)
        .toDouble();
}

double GetFunctionKP(const FormulaMonth &month, const FormulaDay &day, int function, int argument) try {
    switch (function) {
    case rowFunction:
        return argument == 0 && !month.isPrevious ? day.record.code() : day.record.valueOrZero(argument);
    case dayFunction:
        return dayFact(month, day, argument);
    case requestFunction:
        return approvedRequestMinutes(month, day, argument);
    case userFunction:
        return callUserFunction(month, day, argument);
    default:
        return 0;
    }
} catch (const Exception &) {
    return 0;
}

} // namespace

bool hasRowFormulas() { return !std::ranges::all_of(arrDefinicje, &QString::isEmpty); }

void computeRowFormulas(const FormulaMonth &month, const FormulaDay &day) {
    for (int row = firstUserRow; row <= KartaRows; ++row)
        if (const QString &formula = arrDefinicje[size_t(row - 1)]; !formula.isEmpty())
            day.record[row] = qint32(std::lrint(Analyze(
                formula, [&](int number) { return GetValueKP(day, number); },
                [&](int function, int argument) { return GetFunctionKP(month, day, function, argument); })));
}
