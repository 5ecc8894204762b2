#include "worktime/cards/hidden_days.h"

#include "worktime/cards/day_plans.h"
#include "worktime/cards/day_predicates.h"

#include <algorithm>

namespace {

bool isOfCard(int code, int year) {
    return code == kpNominalne || code >= kpDniNieobjUm || isTakenFromCard(code, year);
}

// What stands beneath a second absence, or beneath one that is laid again, was noted the first time.
std::optional<HiddenDay> hiddenDay(int day, const DayRecord &before, const ActualTimes &actualBefore) {
    if (isOfCard(arrKartaPracy[day].code(), RokKarty))
        return {};
    if (!isOfCard(before.code(), RokKarty))
        return hiddenDays[day];
    HiddenDay hidden;
    hidden.record.code() = before.code();
    for (int row = workedRow; row <= KartaRows; ++row)
        hidden.record[row] = before[row] - arrKartaPracy[day][row];
    for (int kind = 1; kind <= actualTimeKinds; ++kind)
        hidden.actual[kind] = actualBefore[kind] - arrOdprac[day][kind];
    return hidden;
}

} // namespace

void noteHiddenDays(const ByCardDay<DayRecord> &days, const ByCardDay<ActualTimes> &actual) {
    for (int day = 1; day <= mostDaysOfMonth; ++day) {
        hiddenDays[day] = hiddenDay(day, days[day], actual[day]);
        for (int row = workedRow; row <= KartaRows; ++row)
            arrKartaPracy[monthTotals][row] -= days[day][row] - arrKartaPracy[day][row];
        for (int kind = 1; kind <= actualTimeKinds; ++kind)
            arrOdprac[monthTotals][kind] -= actual[day][kind] - arrOdprac[day][kind];
    }
}

WithoutAbsence::WithoutAbsence(int day) : day(day) {
    if (isOfCard(arrKartaPracy[day].code(), RokKarty))
        return;
    const quint32 own = daysWithOwnPlan();
    shown = {arrKartaPracy[day], arrOdprac[day]};
    const HiddenDay hidden = hiddenDays[day].value_or(HiddenDay());
    arrKartaPracy[day].code() = hidden.record.code();
    for (int row = workedRow; row <= KartaRows; ++row)
        arrKartaPracy[day][row] += hidden.record[row];
    for (int kind = 1; kind <= actualTimeKinds; ++kind)
        arrOdprac[day][kind] += hidden.actual[kind];
    planOtherDays(own);
}

WithoutAbsence::~WithoutAbsence() {
    if (!shown)
        return;
    const quint32 own = daysWithOwnPlan();
    const DayRecord worked = std::exchange(arrKartaPracy[day], shown->record);
    const ActualTimes actual = std::exchange(arrOdprac[day], shown->actual);
    hiddenDays[day] = hiddenDay(day, worked, actual);
    planOtherDays(own);
}

bool hidesRecordedDays() {
    return std::ranges::any_of(
        hiddenDays.items, [](const auto &hidden) { return hidden && isRecordedDay(hidden->record.code()); });
}

int codeToStore(int day, int year) {
    const int code = arrKartaPracy[day].code();
    if (isOfCard(code, year))
        return code;
    return hiddenDays[day] ? hiddenDays[day]->record.code() : kpNominalne;
}

// The absence leaves 0 in a row that it empties; whatever else stands there was entered since.
int minutesToStore(int day, int row) {
    const int minutes = arrKartaPracy[day][row];
    const bool isHidden = minutes == 0 && hiddenDays[day] && !isOfCard(arrKartaPracy[day].code(), RokKarty);
    return isHidden ? hiddenDays[day]->record[row] : minutes;
}

int actualTimeToStore(int day, int kind) {
    const int minutes = arrOdprac[day][kind];
    const bool isHidden = minutes == 0 && hiddenDays[day] && !isOfCard(arrKartaPracy[day].code(), RokKarty);
    return isHidden ? hiddenDays[day]->actual[kind] : minutes;
}

int totalToStore(int row, CardMonth month) {
    int total = arrKartaPracy[monthTotals][row];
    for (int day = 1; day <= month.days(); ++day)
        total += minutesToStore(day, row) - arrKartaPracy[day][row];
    return total;
}
