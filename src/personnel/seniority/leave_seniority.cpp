#include "personnel/seniority/leave_seniority.h"

#include "foundation/dates/calendar_dates.h"
#include "foundation/main_var.h"
#include "foundation/messages.h"
#include "foundation/rounding.h"
#include "foundation/sql_helpers.h"
#include "personnel/contracts/approved_contracts.h"
#include "personnel/personnel_module.h"
#include "worktime/worktime_module.h"

#include <QScopedValueRollback>

using namespace Qt::StringLiterals;

namespace {

int currentYear() { return decodeDate(MainVar::mainCurDate).year; }

std::optional<TOkres> leaveSeniorityAtYearEnd() {
    const auto seniority = PDM->seniorityOn(encodeDate(currentYear(), 12, 31));
    return seniority ? std::optional(seniority->Okres[stazUrlop]) : std::nullopt;
}

} // namespace

// The sum of each day's fraction of full time, by the approved contracts of the current employment.
double LeaveSeniority::workingTimeOfYear(int year) {
    const auto contracts =
        ParseSQL(u"SELECT [OkresOd],[OkresDo],[Etat_licznik],[Etat_mianownik] FROM UMPRACA WITH (NOLOCK) "
                 u"WHERE [X_IAktZatrudnienie]=:Employment AND %1 AND [Etat_mianownik]>0 "
                 u"ORDER BY [Data_zawarcia_umowy],[X_I]"_s.arg(approvedContracts),
                 {{u"Employment"_s, ZatrT[u"X_I"].AsInteger()}}, false, 60);
    double sum = 0;
    for (TDataSet &row = *contracts; !row.Eof(); row.Next())
        if (const auto inYear = ZawOkresy(row[u"OkresOd"].AsDateTime(), row[u"OkresDo"].AsDateTime(),
                                          encodeDate(year, 1, 1), encodeDate(year, 12, 31)))
            sum += std::max(inYear->days, 0) *
                   MyRound(row[u"Etat_licznik"].AsFloat() / row[u"Etat_mianownik"].AsFloat(), -4);
    return MyRound(sum, -4); // else a contract that is only cut in two could look like a change
}

void LeaveSeniority::GetPrevStaz(bool Hist) {
    StazUrlopActYear = {};
    try {
        if (UmPracaT->HasRecords())
            StazUrlopActYear = leaveSeniorityAtYearEnd().value_or(TOkres());
    } catch (const Exception &) {
        // The change may go ahead: the limit is then counted again in any case.
    }
    if (Hist)
        StazUrlopWyk = HistoriaT[u"Wykorzyst_dni_url_wypocz"].AsInteger();
    EtatUrlopActEtat = workingTimeOfYear(currentYear());
}

void LeaveSeniority::CheckLimUrl(bool Hist) {
    const std::optional<TOkres> seniority = UmPracaSerial_StazFlag ? std::nullopt : leaveSeniorityAtYearEnd();
    if (!seniority)
        return;
    // What is found now is kept: absences call without GetPrevStaz, and removing one that was just entered
    // must not look like no change.
    const int year = currentYear(),
              taken = Hist ? HistoriaT[u"Wykorzyst_dni_url_wypocz"].AsInteger() : StazUrlopWyk;
    const double workingTime = workingTimeOfYear(year);
    bool changed = std::exchange(StazUrlopActYear, *seniority) != *seniority;
    changed |= std::exchange(StazUrlopWyk, taken) != taken;
    changed |= std::exchange(EtatUrlopActEtat, workingTime) != workingTime;
    if (!changed ||
        Confirm(u"Staż do urlopu zmienił się. Czy przeliczyć limit urlopu wypoczynkowego za rok %1 ?"_s.arg(
            year)) != answerYes)
        return;
    const QScopedValueRollback noQuestion(dtmTabele->tblKartUrl->_BeforePostConfirmation, false);
    dtmTabele->CountLimitsForYear(year, rdUrlopWypoczynkowy);
}
