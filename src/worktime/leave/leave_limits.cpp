#include "worktime/leave/leave_limits.h"

#include "foundation/messages.h"
#include "personnel/personnel_module.h"
#include "platform/system/finally.h"
#include "tables/table_walk.h"
#include "worktime/calendars/day_length.h"
#include "worktime/calendars/durations.h"
#include "worktime/leave/limit_facts.h"
#include "worktime/leave/special_limits.h"
#include "worktime/leave/stored_leave.h"
#include "worktime/work_context.h"
#include "worktime/worktime_module.h"

#include <QScopedValueRollback>

#include <cmath>

using namespace Qt::StringLiterals;

namespace {

bool hasLeaveByCivilContract() {
    const RADOTable &employee = *PDM->PracownikT;
    return PDM->ZatrT[u"EnableLimUrl"].AsBoolean() && PDM->ZatrT[u"LimUrl"].AsFloat() > 0 &&
           (employee[u"Umowa_zlecenie"].AsBoolean() || employee[u"Umowa_o_dzielo"].AsBoolean() ||
            employee[u"Umowa_wspolpracy"].AsBoolean());
}

std::optional<DueLimit> limitOfCivilContract(int year) {
    const RADOTable &employee = *PDM->PracownikT;
    return contractLimit(year, PDM->ZatrT[u"LimUrl"].AsFloat(),
                         WholeDays::between(employee[u"BOd"].AsDateTime(), employee[u"BDo"].AsDateTime()),
                         WholeDays::between(employee[u"ZOd"].AsDateTime(), employee[u"ZDo"].AsDateTime()));
}

std::optional<DueLimit> limitOfDisabledWorker(int year) {
    const auto disability = disabilityIn(daysOfYear(year), readSevereDisabilities());
    if (!disability)
        return {};
    return additionalLimit(readLimitYear(year), *disability, dayOfAYearWorkedSince(disability->from),
                           meanFraction(year, true).value);
}

} // namespace

void LeaveLimits::CountLimitsForYear(int Year, int R_Dnia) {
    const TDateTime newYear = CardMonth::checked(Year, 1).first();
    if (worktime::employment() == 0)
        return;
    // Asked first: he could lose the old limits and get no new ones. What he changed to cause this stands.
    if (!tblKartUrl->CanInsert || !tblKartUrl->CanDelete)
        return WarningMsg(
            u"Nie masz praw do przeliczenia limitu urlopu (%1)"_s.arg(tblKartUrl->_OutTableName));
    tblKartUrl->Reopen(true);
    const TableWalk walk(*tblKartUrl);
    tblKartUrl->CheckBrowseMode();

    // Once, for all that was removed and written, however the run ends.
    int lastWritten = 0;
    const Finally recount([&, pending = dtmTabele->KartUrlDateChanged] {
        dtmTabele->KartUrlDateChanged = std::min(pending, newYear);
        dtmTabele->CountPozostalo(lastWritten);
    });
    dtmTabele->KartUrlDateChanged2 = MAX_DATE; // until a row changes, no closed period is touched
    const QScopedValueRollback notYet(dtmTabele->NotCountPozostalo, true);
    const QScopedValueRollback running(dtmTabele->InternalKartaUrlCntLim, true);
    const QScopedValueRollback unasked(tblKartUrl->_BeforeDeleteConfirmation, false);
    if (removeComputedLimits(Year, R_Dnia))
        for (const DueLimit &limit : dueLimits(Year, R_Dnia))
            lastWritten = writeLimit(limit, Year, R_Dnia);
}

// False when the year has corrections and nothing else. An agency worker's months run on into later years.
bool LeaveLimits::removeComputedLimits(int year, int kind) {
    const auto limits = worktime::selectRows(
        u"SELECT [X_I], [KOREKTA] FROM KART_URL WITH (NOLOCK) WHERE [X_I_HISTORII]=:Employment AND [L]=1 "
        u"AND [R_DNIA]=:Kind AND [OD]>=:First AND [OD]<:After ORDER BY [OD], [X_I]"_s,
        {{u"Employment"_s, worktime::employment()},
         {u"Kind"_s, kind},
         {u"First"_s, Variant::dateTime(daysOfYear(year).from)},
         {u"After"_s, Variant::dateTime(LeaveCard::IsTymczasowy() ? MAX_DATE : daysOfYear(year).to + 1)}});
    if (limits->IsEmpty())
        return true;
    tblKartUrl->Requery();
    bool removed = false;
    for (TDataSet &limit = *limits; !limit.Eof(); limit.Next())
        if (!limit[u"KOREKTA"].AsBoolean() && tblKartUrl->Locate(u"X_I"_s, limit[u"X_I"].Value())) {
            tblKartUrl->Delete();
            removed = true;
        }
    return removed;
}

std::vector<DueLimit> LeaveLimits::dueLimits(int year, int kind) {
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
        WL = annual.figures;
        WM = annual.explanation;
        return std::move(annual.rows);
    }
    return limit ? std::vector{*limit} : std::vector<DueLimit>();
}

// A new row is a leave, which may not begin before the employment: so L comes first.
int LeaveLimits::writeLimit(const DueLimit &limit, int year, int kind) {
    tblKartUrl->Insert();
    const Finally leaveNothingHalfDone([this] { tblKartUrl->Cancel(); });
    tblKartUrl[u"L"].SetAsBoolean(true);
    tblKartUrl[u"R_DNIA"].SetAsInteger(kind);
    tblKartUrl[u"OD"].SetAsDateTime(limit.from);
    tblKartUrl[u"LIMIT"].SetAsInteger(limit.days);
    TField &minutes = tblKartUrl[u"LIMIT_GODZ"];
    if (limit.exactDays)
        minutes.SetAsInteger(int(std::lrint(minutesOfHours(GetUrlMod(limit.from)) * *limit.exactDays)));
    if (kind == rdUrlopOpNadDzieck && PDM->ZatrT[u"Url_dzieck_godz"].AsBoolean())
        minutes.SetAsInteger(childcareMinutes(minutes.AsInteger(), meanFraction(year, false).value,
                                              LeaveTotals::GetUrlNDzieckHistF(year)));
    if (!limit.explanation.isEmpty())
        tblKartUrl[u"WYJ"].SetAsString(limit.explanation);
    tblKartUrl->Post();
    return tblKartUrl[u"X_I"].AsInteger();
}
