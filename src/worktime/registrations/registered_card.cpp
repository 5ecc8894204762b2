#include "worktime/registrations/registered_card.h"

#include "tables/row_by_key.h"
#include "worktime/cards/day_predicates.h"
#include "worktime/cards/row_formulas.h"
#include "worktime/tables/registration_codes.h"
#include "worktime/work_context.h"
#include "worktime/worktime_module.h"

#include <QScopedValueRollback>

using namespace Qt::StringLiterals;

// Overtime may have been taken off what was registered.
bool hasTypedHours(int day, const std::vector<CountedWork> &stays) {
    int worked = 0, overtime = 0;
    for (const CountedWork &work : stays) {
        worked += work.stay.length();
        overtime += work.overtime.total();
    }
    const DayRecord &record = arrKartaPracy[day];
    const bool isRegistered = record[workedRow] == worked || record[workedRow] == worked - overtime;
    return IsPracDay(record.code()) && (!isRegistered || hasTypedOvertime(day));
}

// The clock puts overtime that is worked off into none of these rows.
bool hasTypedOvertime(int day) {
    const DayRecord &record = arrKartaPracy[day];
    return worktime::hasOption(u"NadgOdprac") && (record[overtime50Row] != 0 || record[overtime100Row] != 0);
}

RegisteredCard RegisteredCard::of(int key, CardMonth month) {
    const auto inRow = [&](const TDataSet &card) {
        return RegisteredCard{key, month, quint32(card[u"ECP_KOR"].AsInteger()),
                              card[u"KOREKTA"].AsBoolean()};
    };
    if (const RADOTable &cards = *dtmTabele->tblKartaPracy;
        cards.Editing() && cards[u"X_I"].AsInteger() == key)
        return inRow(cards);
    return inRow(*rowByKey(u"SELECT [ECP_KOR], [KOREKTA] FROM NKART_PR WITH (NOLOCK)"_s, key));
}

RegisteredCard RegisteredCard::current() {
    const CardMonth month = CardMonth::checked(RokKarty, MiesiacKarty);
    const int key = dtmTabele->cardOfMonth(month);
    if (key == 0)
        throw Exception(u"Brak karty pracy %1-%2"_s.arg(month.year).arg(month.month));
    if (!dtmTabele->buffersHold(month) || heldMonth.card != key) {
        const QScopedValueRollback reads(dtmTabele->InternalCzytajMiesiac, false);
        dtmTabele->CzytajMiesiac(month.year, month.month);
    }
    return of(key, month);
}

bool RegisteredCard::followsRegistrations(int day) const {
    return !isCorrected(day) && arrKartaPracy[day].code() <= kpDelegacje;
}

std::map<int, std::vector<CountedWork>> RegisteredCard::countedWork() const {
    std::map<int, std::vector<CountedWork>> days;
    const auto rows = selectRows(
        u"SELECT [X_I], [DZIEN], [GZALWE], [GPFAKT], [GNFAKT], [G50FAKT], [G100FAKT] FROM ECP WITH (NOLOCK) "
        u"WHERE [X_I_KARTY]=:Card AND [DZIEN] BETWEEN 1 AND :Days AND [GZALWE] IS NOT NULL "
        u"ORDER BY [DZIEN], [GZALWE], [X_I]"_s,
        {{u"Card"_s, key}, {u"Days"_s, month.days()}});
    for (const TDataSet &row : rows) {
        const auto minutesIn = [](const TField &time) { return minutesOfTime(time.AsDateTime()); };
        const int entry = minutesIn(row[u"GZALWE"]);
        days[row[u"DZIEN"].AsInteger()].push_back(
            {.key = row[u"X_I"].AsInteger(),
             .stay = {entry, entry + minutesIn(row[u"GPFAKT"])},
             .night = minutesIn(row[u"GNFAKT"]),
             .overtime = {minutesIn(row[u"G50FAKT"]), minutesIn(row[u"G100FAKT"])}});
    }
    return days;
}

RegisteredCard::RegisteredDays RegisteredCard::registeredDays() const {
    RegisteredDays days;
    const auto rows =
        selectRows(u"SELECT [DZIEN], MAX(CASE WHEN [RODZAJ]=:Filled THEN [X_WLASNE] ELSE 2 END) AS Hours "
                   u"FROM ECP WITH (NOLOCK) WHERE [X_I_KARTY]=:Card AND [DZIEN] BETWEEN 1 AND :Days "
                   u"GROUP BY [DZIEN]"_s,
                   {{u"Filled"_s, int(enteredByFilling)}, {u"Card"_s, key}, {u"Days"_s, month.days()}});
    quint32 *const hours[] = {&days.planned, &days.given, &days.real};
    for (const TDataSet &row : rows)
        *hours[row.FieldByName(u"Hours"_s).AsInteger()] |= 1U << (row[u"DZIEN"].AsInteger() - 1);
    return days;
}

void RegisteredCard::renewFormulas(int day) const {
    computeRowFormulas({.month = month,
                        .employment = worktime::employment(),
                        .calendar = dtmTabele->calendarInPlace.id,
                        .card = key},
                       {.number = day,
                        .record = arrKartaPracy[day],
                        .nominal = arrDniNominalne[day],
                        .actualTimes = arrOdprac[day].items});
}

void RegisteredCard::renewTotals() const {
    for (int row = workedRow; row <= KartaRows && !isCorrection; ++row) {
        qint32 &total = arrKartaPracy[monthTotals][row] = 0;
        for (int day = month.days(); day >= 1; --day)
            total += arrKartaPracy[day][row];
    }
    arrOdprac[monthTotals][actualNightWork] = actualTimeOfDays(actualNightWork, month);
    dtmTabele->OdpracSum();
}

Stay nightOfCardMonth() {
    TDateTime from = 0, to = 0, other = 0;
    dtmTabele->GetNocneRokKalendarza(from, to, other, other, other, other);
    return Stay::between(from, to);
}
