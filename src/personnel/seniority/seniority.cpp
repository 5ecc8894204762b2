/*
 * Answers questions about the length of service of the employee on whose row PracownikT stands.
 * The questions take one path: the stored rows are read into ServicePeriod values, a
 * SeniorityQuestion is filled in, and countSeniority does the arithmetic on these alone. This
 * layer adds what the count can't know: the rows on which PracownikT and ZatrT stand, and the
 * switches NoOkresError, OkresOnly and LiczCalyStazLacznieZHistoriaZatrudnienia, which have to be
 * set before the call. UpdateStaze walks through many employees with the same count and writes the
 * results back as years.
 */
#include "personnel/seniority/seniority.h"

#include "foundation/lib_general.h"
#include "foundation/messages.h"
#include "hr/administration_module.h"
#include "main/data.h"
#include "main/firms/current_firm.h"
#include "main/r_data.h"
#include "personnel/personnel_module.h"
#include "personnel/seniority/service_periods.h"
#include "platform/system/finally.h"
#include "tables/quiet_change.h"
#include "tables/rows_by_sql.h"

using namespace Qt::StringLiterals;

namespace {

constexpr int temporaryWorkAgency = 3; // Rodzaj_jednostki of a firm

// One number for a column, with a month as a twelfth of a year whatever its length: 2 years, 6
// months and 15 days give 2 + 0.5 + 0.041 = 2.541.
double inYears(TOkres length) { return length.Year + length.Month / 12.0 + length.Day / 365.25; }

} // namespace

bool Seniority::isAgencyWorker() {
    // The row's own flag is tested first, so ordinary work causes no look at the firm or the
    // employer. After that either of the two is enough.
    return ZatrT[u"Tymczasowy"].AsBoolean() &&
           (currentFirmValue(u"Rodzaj_jednostki").toInt() == temporaryWorkAgency ||
            BDM->PracodawcaAPT(ZatrT[u"X_IPracodawcy"].AsInteger()));
}

std::vector<ServicePeriod> Seniority::servicePeriods() {
    // With OkresOnly the absences aren't even read, and the unexcused days, which are read along
    // with them, stay 0.
    return readServicePeriods(PracownikT[u"X_I"].AsInteger(), PracownikT[u"Nazwisko_Imie"].AsString(),
                              !OkresOnly);
}

std::vector<ServicePeriod> Seniority::requiredServicePeriods() {
    std::vector<ServicePeriod> periods = servicePeriods();
    // With NoOkresError the empty list goes on into the count, which then gives empty lengths and
    // no day.
    if (periods.empty() && !NoOkresError)
        Lib::RaiseException(u"Brak umów o pracę w aktualnym zatrudnieniu"_s);
    return periods;
}

SeniorityAnswer Seniority::coCountNaDzienOrNaStaz(const std::vector<ServicePeriod> &periods,
                                                  SeniorityQuestion question) {
    // The question is a copy, and the rule for odd days in it is replaced whatever the caller has
    // set.
    question.oddDays = oddDaysInForce();
    // Left unset, temporary admits both sorts of work. Otherwise an agency worker's count takes
    // only the rows marked as temporary, and other counts only the rows that aren't. The choice
    // hangs on the row where ZatrT stands, even if the question names another employment.
    if (!LiczCalyStazLacznieZHistoriaZatrudnienia)
        question.temporary = isAgencyWorker();
    const SeniorityAnswer answer = countSeniority(periods, question);
    if (answer.tooLong)
        ErrorMsg(historyTooLongMessage());
    return answer;
}

TOkres Seniority::StazNaDzien(int IZatrudnienie, stazOps mode, TDateTime OdDnia, TDateTime NaDzien,
                              TOkresArray &Staze, TSetOfrzOps rzMode, bool BezStazysty) {
    Staze = coCountNaDzienOrNaStaz(requiredServicePeriods(), {.employment = IZatrudnienie,
                                                              .from = OdDnia,
                                                              .to = NaDzien,
                                                              .activities = rzMode,
                                                              .withoutTraineeships = BezStazysty})
                .lengths;
    // The mode may be a bare number from a host: at() throws for one outside 0 to 6, where []
    // would read past the array.
    return Staze.Okres.at(mode);
}

std::optional<TOkresArray> Seniority::seniorityOn(TDateTime day, int IZatrudnienie) {
    const std::vector<ServicePeriod> periods = servicePeriods();
    if (periods.empty())
        return {};
    // The fields left out keep their defaults: from the first start, with the usual activities and
    // with traineeships.
    return coCountNaDzienOrNaStaz(periods, {.employment = IZatrudnienie, .to = day}).lengths;
}

TDateTime Seniority::DzienNaStaz(int IZatrudnienie, stazOps mode, TDateTime OdDnia, TOkres NaStaz,
                                 bool Silent, bool Desc) {
    constexpr int neighbours = 4;
    const std::vector<ServicePeriod> periods = requiredServicePeriods();
    SeniorityQuestion question = {
        .employment = IZatrudnienie, .from = OdDnia, .soughtKind = mode, .sought = NaStaz};
    // Five counts at most over periods that are read once: for 1 year, the tries are 1 year and
    // then 1 year with 1, 2, 3 and 4 days more, or fewer with Desc.
    for (int tried = 0; tried <= neighbours; ++tried) {
        if (const TDateTime day = coCountNaDzienOrNaStaz(periods, question).day; day != 0)
            return day;
        IncOkres(question.sought, {.Day = 1}, Desc ? -1 : 1);
    }
    // The length in the question has moved on by now, so the message names NaStaz, as it was asked
    // for.
    if (!Silent)
        WarningMsg(u"Znalezienie daty, dla której staż wyniesie %1 jest niemożliwe.\r\n\r\n"
                   u"Taka data nie istnieje lub zadany staż wykracza poza okres zatrudnienia lub zadany staż "
                   u"przekracza limit 100 lat zatrudnienia"_s.arg(OkresToString(NaStaz, true)));
    return 0;
}

// --- Earlier employments that continue into the present one

std::unique_ptr<TADOQuery> Seniority::earlierEmploymentsMarked(QStringView flag) {
    // A parameter can't stand for a column, so the flag goes into the text itself and has to be a
    // column name from the code. The 4 is Activity::schooling; a row with NULL there fails the
    // comparison too and is left out.
    return selectRows(
        u"SELECT [X_I],[Od] FROM HISTORIA WITH (NOLOCK) WHERE [X_IPracownik]=:Employee AND [%1]=1 "
        u"AND [AktZatrudnienie]=0 AND [Rodzaj_zatrudnienia]<>4 ORDER BY [Od] DESC"_s.arg(flag),
        {{u"Employee"_s, PracownikT[u"X_I"].AsInteger()}});
}

TDateTime Seniority::firstStartMarked(QStringView flag) {
    const auto rows = earlierEmploymentsMarked(flag);
    // The query sorts the newest first, so the last row has the earliest start.
    rows->Last();
    return rows->IsEmpty() ? noMarkedEmployment : rows->FieldByName(u"Od").AsDateTime();
}

TDateTime Seniority::GetCiagloscZatrDateOd() { return firstStartMarked(u"Ciaglosc_zatr"); }

TDateTime Seniority::GetWspolneSwiadectwoDateOd() { return firstStartMarked(u"Wspolne_swiadectwo_pracy"); }

TOkres Seniority::GetCiagloscZatrOkres(TDateTime data_od, TDateTime data_do) {
    TOkres sum;
    TOkresArray all;
    for (const TDataSet &row : earlierEmploymentsMarked(u"Ciaglosc_zatr")) {
        // Each employment is asked about by itself and the lengths are added, so days that two of
        // them share count in both, unlike in one count over all rows.
        const int employment = row.FieldByName(u"X_I").AsInteger();
        IncOkres(sum, StazNaDzien(employment, stazStaz, data_od, data_do, all, usualActivities, false), 1);
    }
    return sum;
}

// --- For all employees

void Seniority::UpdateStaze(TDateTime ADate, const QString &CFilter) {
    PracownikT->Reopen();
    DM->AllDisableLFormBM();
    // The guards undo their steps in reverse order, also after an exception: the details first,
    // then the filters, and the windows last.
    const Finally windows([] { DM->AllEnableLFormBM(); });
    RDM->AllSetRFilter();
    const Finally filters([] { RDM->AllRestoreFilter(); });
    PracownikT->SetFilter({}, CFilter);
    const Finally employees([this] { PracownikT->RestoreFilter(); });
    PracownikT->KeepMasterDetail(u"ZatrT"_s);
    const Finally details([this] { PracownikT->ReopenMasterDetail(false); });
    // storeSeniority is told neither employee nor employment: it works on the two rows where these
    // loops stand.
    for (PracownikT->First(); !PracownikT->Eof(); PracownikT->Next())
        for (ZatrT->First(); !ZatrT->Eof(); ZatrT->Next())
            storeSeniority(ADate);
}

void Seniority::storeSeniority(TDateTime day) {
    const TOkresArray whole = seniorityOn(day).value_or(TOkresArray());
    // With 10 years in all and 3 in this employment, StA gets 10 and StH gets 7. An employee
    // without a dated row gets zeros.
    const TOkresArray elsewhere =
        seniorityElsewhere(whole, seniorityOn(day, ZatrT[u"X_I"].AsInteger()).value_or(TOkresArray()));
    changeQuietly(*ZatrT, [&] {
        for (const FlaggedSeniority &flagged : flaggedSeniorities) {
            // The columns are numbered from 1 and the kinds from 0: stazStaz goes to StA1 and
            // StH1, stazStanowiskowy to StA5 and StH5. Renumbering stazOps would move the values
            // to other columns.
            const QString number = QString::number(flagged.kind + 1);
            ZatrT->FieldByName(u"StA"_s + number).SetAsFloat(inYears(whole.Okres[flagged.kind]));
            ZatrT->FieldByName(u"StH"_s + number).SetAsFloat(inYears(elsewhere.Okres[flagged.kind]));
        }
    });
}
