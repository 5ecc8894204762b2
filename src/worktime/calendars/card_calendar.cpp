#include "worktime/calendars/card_calendar.h"

#include "foundation/messages.h"
#include "personnel/personnel_module.h"
#include "tables/rows_by_sql.h"
#include "worktime/calendars/calendar_year.h"
#include "worktime/calendars/night_hours.h"
#include "worktime/calendars/schedule_copy.h"
#include "worktime/cards/day_plans.h"
#include "worktime/cards/stored_cards.h"
#include "worktime/work_context.h"
#include "worktime/worktime_module.h"

using namespace Qt::StringLiterals;

namespace {

enum NominalMeasure { nominalWorkingDays = 1, nominalCalendarTime = 2, nominalOwnTime = 3 };

void reportMissingCalendar() {
    ErrorMsg(u"Pracownik %1 nie ma przypisanego kalendarza."_s.arg(worktime::employeeName()));
}

} // namespace

// --- Loading

bool CardCalendar::WczytajKalendarzDlaKarty(const QString &Nazwa, int Year, int Month, bool HCP, int _DzienOd,
                                            int _DzienDo) {
    if (Nazwa.isEmpty()) {
        reportMissingCalendar();
        return false;
    }
    if (const auto calendar = Calendars::calendarRules(Nazwa))
        load(*calendar, CardMonth::checked(Year, Month), HCP, _DzienOd, _DzienDo);
    return true;
}

bool CardCalendar::loadCalendar(int calendar, CardMonth month, bool withSchedule, int firstDay, int lastDay) {
    const auto rules = Calendars::calendarRules(calendar);
    if (!rules)
        reportMissingCalendar();
    return rules &&
           load(*rules, CardMonth::checked(month.year, month.month), withSchedule, firstDay, lastDay);
}

bool CardCalendar::load(const CalendarRules &calendar, CardMonth month, bool withSchedule, int firstDay,
                        int lastDay) {
    if (calendar.dynamic) {
        placeCalendar(calendar, month.year);
        return false;
    }
    dtmTabele->layOver(month);
    RokKalendarza = month.year;
    arrRok = dtmTabele->calendarYear(calendar, month.year);
    placeCalendar(calendar, month.year);
    if (calendar.followsFraction)
        dtmTabele->markContracts(month, false, firstDay, lastDay);
    firstDay = std::max(firstDay, 1);
    lastDay = std::min(lastDay, month.days());
    const bool isCards = !tblKartaPracy->Editing() || calendar.id == calendarOfMonth(month);
    layCalendarDays(calendar, arrRok, month, firstDay, lastDay);
    for (int day = firstDay; day <= lastDay && !isCards; ++day)
        calendarDays[day] = {};
    if (withSchedule && dtmTabele->standsOnCardOf(month) && worktime::hasOption(u"ECP"))
        copySchedule(month, firstDay, lastDay);
    return true;
}

void CardCalendar::placeCalendar(const CalendarRules &calendar, int year) {
    calendarInPlace = calendar;
    if (tblKalendarz->Editing() || tblLataKalendarza->Editing())
        return;
    const auto locate = [](RADOTable &table, const QString &field, int value) {
        return table.Locate(field, value) || table.Locate(field, value, {}, true);
    };
    if (locate(*tblKalendarz, u"X_I"_s, calendar.id))
        locate(*tblLataKalendarza, u"ROK"_s, year);
}

void CardCalendar::copySchedule(CardMonth month, int firstDay, int lastDay) {
    const ScheduleCopy copy = {.calendarYear = GetIRokKalendarza(month.year),
                               .month = month.month,
                               .card = tblKartaPracy[u"X_I"].AsInteger(),
                               .firstDay = firstDay,
                               .lastDay = lastDay};
    if (copyCalendarSchedule(*tblHCP, copy))
        showChanges(*tblHCP);
}

// --- Nominal time

double CardCalendar::nominalSum(CardMonth month, int firstDay, int lastDay, int Mode) {
    dtmTabele->replaceWith(month); // the card's own nominal days are lost
    if (!loadCalendar(worktime::employmentCalendar(), month, false))
        return 0;
    int sum = 0;
    for (int day = firstDay; day <= std::min(lastDay, month.days()); ++day) {
        const NominalDay &nominal = arrDniNominalne[day];
        if (Mode == nominalWorkingDays)
            sum += isWorkingKind(nominal.NDP);
        else if (Mode == nominalCalendarTime)
            sum += nominal.NGPK;
        else if (Mode == nominalOwnTime)
            sum += nominal.NGP;
    }
    return sum;
}

double CardCalendar::GetNomFromKalendarz(int Year, int Month, int Mode) {
    const double sum = nominalSum({Year, Month}, 1, mostDaysOfMonth, Mode);
    return Mode == nominalWorkingDays ? sum : sum / 60;
}

// A range that covers the month without beginning or ending in it counts nothing.
double CardCalendar::GetNomFromKalendarzZatrOnly(TDateTime DateP, TDateTime DateK, int Year, int Month,
                                                 int Mode) {
    const CardMonth month = {Year, Month};
    const bool begins = CardMonth::of(DateP) == month, ends = CardMonth::of(DateK) == month;
    const int firstDay = begins ? decodeDate(DateP).day : 1;
    const int lastDay = ends ? decodeDate(DateK).day : begins ? mostDaysOfMonth : 0;
    const double sum = nominalSum(month, firstDay, lastDay, Mode);
    return Mode == nominalCalendarTime ? sum / 60 : sum;
}

// --- Which calendar

int CardCalendar::calendarOfMonth(CardMonth month) const {
    const int named = tblKartaPracy->Editing() && dtmTabele->standsOnCardOf(month)
                          ? tblKartaPracy[u"X_I_KALENDARZA"].AsInteger()
                          : (*selectCard(u"[X_I_KALENDARZA]"_s, month))[u"X_I_KALENDARZA"].AsInteger();
    return named > 0 ? named : worktime::employmentCalendar();
}

bool CardCalendar::LkKalendarzLocate() {
    return tblLkKalendarz->Locate(u"X_I"_s, calendarOfMonth(cardMonth()), {}, true);
}

int CardCalendar::GetIRokKalendarza(int Y) {
    worktime::requeryWith(*tblRokKalend, {{u"IKalendarza"_s, calendarOfMonth(cardMonth())}, {u"NRok"_s, Y}});
    return tblRokKalend[u"X_I"].AsInteger();
}

int CardCalendar::GetNocneRokKalendarza(TDateTime &_Od, TDateTime &_Do, TDateTime &__Od, TDateTime &__Do,
                                        TDateTime &Letni, TDateTime &Zimowy) {
    const int year = GetIRokKalendarza(RokKarty);
    if (year != 0) {
        _Od = tblRokKalend[u"GNOD"].AsDateTime();
        _Do = tblRokKalend[u"GNDO"].AsDateTime();
        __Od = tblRokKalend[u"GSWOD"].AsDateTime();
        __Do = tblRokKalend[u"GSWDO"].AsDateTime();
        Letni = tblRokKalend[u"Czas_letni"].AsDateTime();
        Zimowy = tblRokKalend[u"Czas_zimowy"].AsDateTime();
    }
    if (const NightHours own = nightOfBranch(PDM->ZatrT[u"X_IOddzial"].AsInteger()); own.exist()) {
        _Od = own.from;
        _Do = own.to;
    }
    return year;
}
