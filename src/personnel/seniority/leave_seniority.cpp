#include "personnel/seniority/leave_seniority.h"

#include "foundation/dates/calendar_dates.h"
#include "foundation/main_var.h"
#include "foundation/messages.h"
#include "foundation/rounding.h"
#include "personnel/contracts/approved_contracts.h"
#include "personnel/personnel_module.h"
#include "tables/rows_by_sql.h"
#include "worktime/worktime_module.h"

using namespace Qt::StringLiterals;

namespace {

int currentYear() { return decodeDate(MainVar::mainCurDate).year; }

// Next year may have its limit already. Whatever changes this year's seniority changes that of its end, too.
std::optional<TOkres> leaveSeniorityAtNextYearsEnd() {
    const auto seniority = PDM->seniorityOn(encodeDate(currentYear() + 1, 12, 31));
    return seniority ? std::optional(seniority->Okres[stazUrlop]) : std::nullopt;
}

} // namespace

// By the approved contracts of the current employment, up to the end of next year.
LeaveSeniority::WorkingTime LeaveSeniority::workingTimeByYear() {
    const auto contracts =
        selectRows(u"SELECT [OkresOd],[OkresDo],[Etat_licznik],[Etat_mianownik] FROM UMPRACA WITH (NOLOCK) "
                   u"WHERE [X_IAktZatrudnienie]=:Employment AND %1 AND [Etat_mianownik]>0 "
                   u"ORDER BY [Data_zawarcia_umowy],[X_I]"_s.arg(approvedContracts),
                   {{u"Employment"_s, ZatrT[u"X_I"].AsInteger()}});
    WorkingTime sums;
    for (TDataSet &row = *contracts; !row.Eof(); row.Next()) {
        const TDateTime from = row[u"OkresOd"].AsDateTime(), to = row[u"OkresDo"].AsDateTime();
        const double fraction =
            MyRound(row[u"Etat_licznik"].AsFloat() / row[u"Etat_mianownik"].AsFloat(), -4);
        for (int year = decodeDate(from).year; year <= currentYear() + 1; ++year)
            if (const auto inYear = ZawOkresy(from, to, encodeDate(year, 1, 1), encodeDate(year, 12, 31));
                inYear && inYear->days > 0)
                sums[year] += inYear->days * fraction;
    }
    for (auto &[year, sum] : sums)
        sum = MyRound(sum, -4); // else a contract that is only cut in two could look like a change
    return sums;
}

std::optional<int> LeaveSeniority::firstDifference(const WorkingTime &one, const WorkingTime &other) {
    const auto [first, second] = std::ranges::mismatch(one, other);
    if (first == one.end() && second == other.end())
        return {};
    return std::min(first == one.end() ? second->first : first->first,
                    second == other.end() ? first->first : second->first);
}

void LeaveSeniority::GetPrevStaz(bool Hist) {
    StazUrlopActYear = {};
    try {
        if (UmPracaT->HasRecords())
            StazUrlopActYear = leaveSeniorityAtNextYearsEnd().value_or(TOkres());
    } catch (const Exception &) {
        // The change may go ahead: the limit is then counted again in any case.
    }
    if (Hist)
        StazUrlopWyk = HistoriaT[u"Wykorzyst_dni_url_wypocz"].AsInteger();
    EtatUrlopActEtat = workingTimeByYear();
}

void LeaveSeniority::CheckLimUrl(bool Hist, TDateTime changedFrom) {
    const std::optional<TOkres> seniority =
        UmPracaSerial_StazFlag ? std::nullopt : leaveSeniorityAtNextYearsEnd();
    if (!seniority)
        return;
    // What is found now is kept for a caller that changes something else right away.
    const int taken = Hist ? HistoriaT[u"Wykorzyst_dni_url_wypocz"].AsInteger() : StazUrlopWyk;
    const WorkingTime workingTime = workingTimeByYear(),
                      timeBefore = std::exchange(EtatUrlopActEtat, workingTime);
    bool changed = std::exchange(StazUrlopActYear, *seniority) != *seniority;
    changed |= std::exchange(StazUrlopWyk, taken) != taken;
    changed |= timeBefore != workingTime;
    if (!changed)
        return;
    const int firstYear = changedFrom != 0 ? decodeDate(changedFrom).year
                                           : firstDifference(timeBefore, workingTime).value_or(currentYear());
    for (const int year : dtmTabele->yearsToCountFrom(firstYear))
        if (Confirm(
                u"Staż do urlopu zmienił się. Czy przeliczyć limit urlopu wypoczynkowego za rok %1 ?"_s.arg(
                    year)) == answerYes)
            dtmTabele->CountLimitsForYear(year, rdUrlopWypoczynkowy);
}
