/*
 * Collects a month of the work card for printing, partly from the card buffers and partly from the
 * database. readPrintedCard first makes sure that the buffers hold the month, since readDay and
 * its helpers take the day's kind, code, minutes and leave straight from those global arrays by
 * day number. The registrations come from one query, are grouped by day and then moved into the
 * days. Nothing is added up here: lateness, early exit and totals are left to countDay.
 */
#include "printouts/work_card/read_printed_card.h"

#include "foundation/lib_general.h"
#include "personnel/personnel_module.h"
#include "platform/system/format_date.h"
#include "tables/column_rights.h"
#include "tables/row_by_key.h"
#include "worktime/cards/day_predicates.h"
#include "worktime/tables/registration_codes.h"
#include "worktime/work_context.h"
#include "worktime/worktime_module.h"

#include <map>

using namespace Qt::StringLiterals;

namespace {

struct RegisteredColumn {
    CardColumn column;
    QStringView field;
};
// The lengths that are copied from a registration's row. Those not listed, such as lateness, start
// at 0.
constexpr RegisteredColumn registeredColumns[] = {
    {timeWithinNorm, u"GPFAKT"}, {overtimeAt50, u"G50FAKT"}, {overtimeAt100, u"G100FAKT"},
    {nightTime, u"GNFAKT"},      {paidAbsence, u"GNUP"},     {unpaidAbsence, u"GNUN"},
    {unexcusedAbsence, u"GNNN"}, {timeTakenOff, u"GODB"},    {dutyTime, u"GDYZ"},
};

QString abbreviation(std::span<const QStringView> texts, const TField &code) {
    // A negative code turns into a huge place here, so the one comparison with the size rejects it
    // as well. Such codes print as nothing.
    const size_t place = size_t(code.AsInteger());
    return code.IsNull() || place >= texts.size() ? QString() : texts[place].toString();
}

// An empty field gives no time instead of midnight; countDay measures a stay only when both of its
// ends are there.
std::optional<TDateTime> clockIn(const TField &time) {
    return time.IsNull() ? std::nullopt : std::optional(timeOf(time.AsDateTime()));
}

CardRegistration registrationIn(const TDataSet &row, bool overtimeIsApart) {
    CardRegistration registration = {.kind = abbreviation(r_rejestr_sk, row[u"REJESTR"]),
                                     .note = row[u"OPIS"].AsString(),
                                     .origin = abbreviation(r_ecp_sk, row[u"RODZAJ"]),
                                     .order = row[u"ZLECENIE"].AsString().trimmed(),
                                     .entry = clockIn(row[u"GFWE"]),
                                     .exit = clockIn(row[u"GFWY"]),
                                     .countedEntry = clockIn(row[u"GZALWE"]),
                                     .countedExit = clockIn(row[u"GZALWY"])};
    CardMinutes &minutes = registration.minutes;
    for (const auto &[column, field] : registeredColumns)
        minutes[column] = minutesOfTime(row.FieldByName(field).AsDateTime());
    // With this option the overtime is taken out of the time within the norm: 600 minutes with 90
    // at 50% and 30 at 100% leave 480. It has to follow the loop that reads all three.
    if (overtimeIsApart)
        minutes[timeWithinNorm] -= minutes[overtimeAt50] + minutes[overtimeAt100];
    return registration;
}

std::map<int, std::vector<CardRegistration>> registrationsOf(int card) {
    std::map<int, std::vector<CardRegistration>> days;
    const bool overtimeIsApart = worktime::hasOption(u"ECPN");
    // The left join keeps registrations that have no order; their order name is then empty. NOLOCK
    // reads without waiting for writers, so rows not yet committed may appear.
    const auto rows =
        selectRows(u"SELECT E.*, Z.[NAZWA] AS [ZLECENIE] FROM ECP E WITH (NOLOCK) "
                   u"LEFT JOIN ZLEC Z WITH (NOLOCK) ON Z.[X_I]=E.[X_IZLEC] "
                   u"WHERE E.[X_I_KARTY]=:Card AND E.[X_I_KARTY]>0 ORDER BY E.[DZIEN], E.[GZALWE], E.[X_I]"_s,
                   {{u"Card"_s, card}});
    for (const TDataSet &row : rows)
        days[row.FieldByName(u"DZIEN"_s).AsInteger()].push_back(registrationIn(row, overtimeIsApart));
    return days;
}

// A day worked off is marked with the minutes that were given back for it, above one of two thousands.
QString noteOfDayOff(int day) {
    constexpr int firstMark = 1000, secondMark = 2000;
    // A mark of 1480 or of 2480 both stand for 480 minutes given back; up to 1000 there is no
    // note.
    const int mark = arrOdprac[day][actualGivenBack];
    if (mark <= firstMark)
        return {};
    // A date of 0 means that no day is known for which this one was given, and the note then
    // leaves it out.
    const TDateTime givenBack = dtmTabele->GetOddanyDate(day);
    return (givenBack == 0 ? u" (dzień wolny"_s : u" (dzień wolny za "_s + dateToStr(givenBack)) +
           u" (%1))"_s.arg(Lib::IntToHoursStr(mark - (mark > secondMark ? secondMark : firstMark), 60));
}

QString descriptionOf(int day, const QString &schedule) {
    const int kind = arrDniNominalne[day].NDP;
    // Holidays are asked for before free days because printedKind treats them as a sort of free
    // day. Only a day that is neither can carry the note.
    const QString mark = isHolidayKind(kind) ? u"Ś"_s : isFreeKind(kind) ? u"W"_s : u'P' + noteOfDayOff(day);
    return schedule.isEmpty() ? mark : u"%1 - %2"_s.arg(mark, schedule);
}

// A day that has a code of its own shows that, any other the leave that took a part of it.
QString codeTextOf(int day) {
    if (const int code = arrKartaPracy[day].code(); code > kpDniPracy)
        return rodzaj_dnia(code).abbreviation;
    // Only the first leave of the day is looked at, and only the kinds listed below are shown,
    // with their length: leave.godz is in minutes.
    const PartDayLeave &leave = arrNDUrl[day].front();
    switch (leave.rodz) {
    case rdUrlopWypoczynkowy:
    case rdUrlopOpNadDzieck:
    case rdUrlopDodatkowy:
    case rdNieobPlatna:
    case rdUrlopSzkoleniowy:
        return u"%1 (%2)"_s.arg(rodzaj_dnia(TranslateUrlToKp(leave.rodz)).abbreviation,
                                Lib::IntToHoursStr(leave.godz, 60));
    default:
        return {};
    }
}

PlannedShift shiftOf(const PrintedSchedule &schedule) {
    return {.stay = Stay::between(schedule.WeNom, schedule.WyNom),
            .hasEntry = schedule.plansEntry,
            .hasExit = schedule.plansExit,
            .lateTolerance = minutesOfTime(schedule.KWePlus),
            .earlyTolerance = minutesOfTime(schedule.KWyMinus)};
}

PrintedCardDay readDay(CardMonth month, int day) {
    const NominalDay &nominal = arrDniNominalne[day];
    PrintedSchedule schedule;
    // GetHCP returns the schedule's name and fills in schedule, so it has to run before shiftOf
    // and NadgPlus read from it.
    const QString name = dtmTabele->GetHCP(day, month.month, nominal.NGP, schedule);
    return {.date = month.day(day),
            .kind = nominal.NDP,
            .code = arrKartaPracy[day].code(),
            .nominalMinutes = nominal.NGP,
            .workedMinutes = arrKartaPracy[day][workedRow],
            .description = descriptionOf(day, name),
            .codeText = codeTextOf(day),
            .shift = shiftOf(schedule),
            .plannedOvertime = minutesOfTime(schedule.NadgPlus)};
}

QString nameAmongOthers() {
    // The current employment is among those counted, so others exist only from 2 up.
    const bool hasOthers =
        selectValue(u"SELECT COUNT(*) FROM HISTORIA WITH (NOLOCK) WHERE [X_IPracownik]=:Employee "
                    u"AND [AktZatrudnienie]=1"_s,
                    {{u"Employee"_s, PDM->ZatrT[u"X_IPracownik"].AsInteger()}})
            .toInt() > 1;
    return hasOthers ? asUserMaySee(PDM->ZatrT[u"AzNazwa"]) : QString();
}

} // namespace

PrintedCard readPrintedCard() {
    const CardMonth month = cardMonth();
    // Has to come before anything is read: the arrays used by readDay don't tell which month they
    // hold.
    if (!month.exists() || !CardReading::buffersHold(month))
        throw Exception(u"Nie wczytano karty pracy aktualnego zatrudnienia"_s);
    PrintedCard card = {.month = month,
                        .employment = nameAmongOthers(),
                        .place = PDM->GetZatrDzial(),
                        .cardNumber = asUserMaySee(PDM->ZatrT[u"NrKartyRCP"]),
                        .calendar = valueByKey(u"SELECT [NAZWA] FROM KALENDAR WITH (NOLOCK)"_s,
                                               dtmTabele->calendarOfMonth(month))
                                        .toString()};
    auto registrations = registrationsOf(dtmTabele->cardOfMonth(month));
    // Days of the month serve as keys, from 1. A day without registrations gets an empty list from
    // the map, and each list is moved out just once.
    for (int day = 1; day <= month.days(); ++day) {
        PrintedCardDay &read = card.days.emplace_back(readDay(month, day));
        if (read.code <= kpDelegacje) // what is registered on a day of absence doesn't count
            read.registrations = std::move(registrations[day]);
    }
    return card;
}
