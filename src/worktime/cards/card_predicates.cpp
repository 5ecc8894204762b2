#include "worktime/cards/card_predicates.h"

#include "tables/rows_by_sql.h"
#include "worktime/cards/card_buffers.h"
#include "worktime/cards/day_plans.h"
#include "worktime/cards/day_predicates.h"
#include "worktime/work_context.h"

using namespace Qt::StringLiterals;

namespace {

template <typename Test>
bool anyDayCode(int days, Test test) {
    return std::ranges::any_of(std::span(arrKartaPracy.items).first(size_t(days)),
                               [&](const DayRecord &day) { return test(day.code()); });
}

template <typename Test>
bool anyNominalDay(int days, Test test) {
    return std::ranges::any_of(std::span(arrDniNominalne.items).first(size_t(days)), test);
}

} // namespace

bool CardPredicates::IsNKartDay(int n) { return isTakenFromCard(n, RokKarty); }

bool CardPredicates::IsKartDay(int i) {
    const int code = arrKartaPracy.has(i) ? arrKartaPracy[i].code() : kpNominalne;
    if (code == kpDelegacje)
        return !worktime::hasOption(u"DelToKP");
    return isRecordedDay(code) || code == kpNieobUspr || code == kpNieobNieuspr;
}

bool CardPredicates::IsEmptyDay(int i) {
    return arrKartaPracy.has(i) && arrKartaPracy[i].code() == kpNominalne;
}

bool CardPredicates::JestKartaPelna() {
    return !anyDayCode(mostDaysOfMonth, [](int code) { return code == kpNominalne; });
}

bool CardPredicates::JestKartaPusta(int Y, int M) {
    const int days = CardMonth{Y, M}.days();
    return !anyDayCode(days, isRecordedDay) && (daysWithOwnPlan() | daysWithoutShift) == 0;
}

bool CardPredicates::JestKartaPustaHCP(int Y, int M) const {
    return followsCalendar(tblKartaPracy->Active() ? tblKartaPracy[u"X_I"].AsInteger() : 0, Y, M);
}

bool CardPredicates::followsCalendar(int card, int Y, int M) {
    if (!JestKartaPusta(Y, M))
        return false;
    return card == 0 || !worktime::hasOption(u"ECP") ||
           selectValue(
               u"SELECT COUNT([X_I]) AS RC FROM HCP WITH (NOLOCK) WHERE [X_I_KARTY]=:Card AND [KOREKTA_KAL]=1"_s,
               {{u"Card"_s, card}})
                   .toInt() == 0;
}

bool CardPredicates::JestKartaPustaUrl(int Y, int M) {
    return !anyDayCode(CardMonth{Y, M}.days(),
                       [](int code) { return IsUrlDay(code) && code != kpNieobPl && code != kpUrlopChor; });
}

bool CardPredicates::JestKartaPustaNom(int Y, int M) {
    const int days = CardMonth{Y, M}.days();
    return !anyDayCode(days, isRecordedDay) &&
           !anyNominalDay(days, [](const NominalDay &day) { return day.NDP > 0; });
}

bool CardPredicates::JestDzienPracy() { return anyDayCode(mostDaysOfMonth, IsPracDay); }

bool CardPredicates::NieMaDniaPracy(bool PracOnly) {
    return !anyDayCode(cardMonth().days(), [&](int code) {
        return PracOnly ? isRecordedDay(code) : code > kpNominalne && code < kpDniNieobjUm;
    });
}

bool CardPredicates::JestDzienWolny() {
    return anyDayCode(mostDaysOfMonth, [](int code) { return code < kpDniPracy; });
}
