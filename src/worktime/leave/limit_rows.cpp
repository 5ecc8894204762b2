/*
 * Turns what an employment is due in a year into rows of the leave card, and writes or deletes
 * such rows in KART_URL. limitsOfYear chooses the calculation by the kind of leave, then converts
 * its days into minutes by the length of the day on which the limit begins. It stores nothing,
 * though annual leave leaves its figures and explanation in dtmTabele. storeLimit takes such a
 * row, with its balance still at 0, and the caller counts the balances afterwards.
 */
#include "worktime/leave/limit_rows.h"

#include "hr/registers/approval_stamp.h"
#include "personnel/personnel_module.h"
#include "tables/rows_by_sql.h"
#include "worktime/calendars/day_length.h"
#include "worktime/calendars/durations.h"
#include "worktime/leave/limit_facts.h"
#include "worktime/leave/special_limits.h"
#include "worktime/leave/stored_leave.h"
#include "worktime/leave/year_fractions.h"
#include "worktime/work_context.h"
#include "worktime/worktime_module.h"

#include <cmath>

using namespace Qt::StringLiterals;

namespace {

// The days come from the employment and the dates of both contracts from the employee, so the two
// tables must stand on the same person.
std::optional<DueLimit> limitOfCivilContract(int year) {
    const RADOTable &employee = *PDM->PracownikT;
    return contractLimit(year, PDM->ZatrT[u"LimUrl"].AsFloat(),
                         WholeDays::between(employee[u"BOd"].AsDateTime(), employee[u"BDo"].AsDateTime()),
                         WholeDays::between(employee[u"ZOd"].AsDateTime(), employee[u"ZDo"].AsDateTime()));
}

// The year of work is counted from the start of the disability that was found, not from 1 January
// or from hiring.
std::optional<DueLimit> limitOfDisabledWorker(int year) {
    const auto disability = disabilityIn(daysOfYear(year), readSevereDisabilities());
    if (!disability)
        return {};
    return additionalLimit(readLimitYear(year), *disability, dayOfAYearWorkedSince(disability->from));
}

// The order of the branches matters: childcare leave without an entitled child falls through to
// the third one and gives nothing. That branch also stops unknown kinds, so what follows deals
// with annual leave alone.
std::vector<DueLimit> dueLimits(int year, int kind) {
    std::optional<DueLimit> limit;
    if (kind == rdUrlopOpNadDzieck && hasChildToCareFor(daysOfYear(year))) {
        limit = childcareLimit(readLimitYear(year), LeaveTotals::GetUrlNDzieckHist(year));
    } else if (kind == rdUrlopDodatkowy) {
        limit = limitOfDisabledWorker(year);
    } else if (kind != rdUrlopWypoczynkowy || LeaveCard::IsTeacher()) {
        return {};
    } else if (hasLeaveByCivilContract()) {
        limit = limitOfCivilContract(year);
    } else {
        AnnualLimits annual = annualLimits(readAnnualLeaveFacts(year));
        // Replaced by annual leave alone; after another kind these still describe the last annual
        // calculation.
        dtmTabele->WL = annual.figures;
        dtmTabele->WM = annual.explanation;
        // Annual leave may give several rows in one year, such as the monthly ones of a first job;
        // the other kinds give one at most.
        return std::move(annual.rows);
    }
    return limit ? std::vector{*limit} : std::vector<DueLimit>();
}

} // namespace

bool hasLeaveByCivilContract() {
    const RADOTable &employee = *PDM->PracownikT;
    return PDM->ZatrT[u"EnableLimUrl"].AsBoolean() && PDM->ZatrT[u"LimUrl"].AsFloat() > 0 &&
           (employee[u"Umowa_zlecenie"].AsBoolean() || employee[u"Umowa_o_dzielo"].AsBoolean() ||
            employee[u"Umowa_wspolpracy"].AsBoolean());
}

std::vector<LimitRow> limitsOfYear(int year, int kind) {
    std::vector<LimitRow> limits;
    for (const DueLimit &due : dueLimits(year, kind)) {
        const double dayHours = GetUrlMod(due.from);
        // Exact days set the minutes while the card still shows due.days: 2.5 days of 8 hours make
        // 1200 minutes. Otherwise the minutes follow from the whole days.
        int minutes = due.exactDays ? int(std::lrint(minutesOfHours(dayHours) * *due.exactDays))
                                    : LeaveFields::minutesOfLimit(kind, due.from, due.days);
        // Childcare leave kept by the hour depends on the part of full time and on what earlier
        // employers granted, so the minutes just found are replaced.
        if (kind == rdUrlopOpNadDzieck && PDM->ZatrT[u"Url_dzieck_godz"].AsBoolean())
            minutes = childcareMinutes(minutes, readYearFractions(year, false).average(),
                                       LeaveTotals::GetUrlNDzieckHistF(year));
        limits.push_back(
            {.row = {.kind = kind,
                     .from = due.from,
                     .isLimit = true,
                     .limit = {due.days, minutes},
                     .dayHours = LeaveCard::IsTymczasowy() ? standardDayMinutes / 60.0 : dayHours},
             .explanation = due.explanation});
    }
    return limits;
}

// With what a new row of the register begins with.
int storeLimit(const LimitRow &limit, int key) {
    const auto &[row, explanation] = limit;
    const SqlParameters columns = {{u"X_I_HISTORII"_s, worktime::employment()},
                                   {u"R_DNIA"_s, row.kind},
                                   {u"OD"_s, Variant::dateTime(row.from)},
                                   {u"L"_s, true},
                                   {u"LIMIT"_s, row.limit.days},
                                   {u"LIMIT_GODZ"_s, row.limit.minutes},
                                   {u"POZOSTALO"_s, row.left.days}, // a balance of 0 shows
                                   {u"POZOSTALO_GODZ"_s, row.left.minutes},
                                   {u"MOD"_s, row.dayHours},
                                   {u"WYJ"_s, explanation},
                                   {u"WYPL_NA_KOL_L"_s, true},
                                   {u"STATUS"_s, int(statusApproved)},
                                   {u"R_DOD"_s, 0}};
    if (key != 0) {
        updateRow(*dtmTabele->tblKartUrl, key, columns);
    } else {
        insertRow(*dtmTabele->tblKartUrl, columns);
        // Takes the highest key of this employment for the new row, so no other row may be added
        // to it in between. insertWithBalance needs the key to take the row back after a failure.
        key = selectValue(u"SELECT MAX([X_I]) FROM KART_URL WHERE [X_I_HISTORII]=:Employment"_s,
                          {{u"Employment"_s, worktime::employment()}})
                  .toInt();
    }
    // Null would say that somebody has typed it in, and an empty parameter is null.
    if (explanation.isEmpty())
        changeRows(u"UPDATE KART_URL SET [WYJ]='' WHERE [X_I]=:Key"_s, {{u"Key"_s, key}});
    return key;
}

// A key that has no row deletes nothing and raises no error.
void deleteLimit(int key) { changeRows(u"DELETE FROM KART_URL WHERE [X_I]=:Key"_s, {{u"Key"_s, key}}); }
