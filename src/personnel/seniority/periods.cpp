#include "personnel/seniority/periods.h"

#include "foundation/code_fields.h"
#include "foundation/dates/calendar_dates.h"
#include "foundation/main_var.h"
#include "foundation/messages.h"
#include "personnel/seniority/absence_rows.h"
#include "personnel/seniority/seniority_count.h"
#include "tables/quiet_change.h"
#include "tables/rows_by_sql.h"

using namespace Qt::StringLiterals;

void showAsPeriod(TField &field) {
    field.OnGetText = [](TField &sender, QString &text, bool) { DisplayOkresField(sender, text); };
}

Periods::Periods() {
    for (RADOTable *history : {HistoriaT, ZatrT, SzkolaT})
        for (const FlaggedSeniority &flagged : flaggedSeniorities)
            showAsPeriod(history->FieldByName(flagged.length));
}

void Periods::coCountOkresDB(TDataSet &Dataset, QStringView DataOd, QStringView DataDo,
                             QStringView OkresField, bool CurDate) {
    const TDateTime from = Dataset.FieldByName(DataOd).AsDateTime();
    const TDateTime to = CurDate ? MainVar::mainCurDate : Dataset.FieldByName(DataDo).AsDateTime();
    const TOkres length = from == 0 ? TOkres() : coCountOkres(from, to);
    if (TField &stored = Dataset.FieldByName(OkresField); stored.AsInteger() != length.toColumn()) {
        Dataset.Edit();
        stored.SetAsInteger(length.toColumn());
    }
}

void Periods::coDecOkres(TField &Okres1, TOkres Okres2) {
    TOkres rest = TOkres::fromColumn(Okres1.AsInteger());
    IncOkres(rest, Okres2, -1);
    Okres1.SetAsInteger(rest.toColumn());
}

void Periods::coPrzeliczOkresy(RADOTable &Dataset, poOps Mode) {
    for (const FlaggedSeniority &flagged : flaggedSeniorities)
        if (Dataset.FieldByName(flagged.counts).AsBoolean())
            coCountOkresDB(Dataset, u"Od", u"Do", flagged.length, false);
        else
            Dataset.FieldByName(flagged.length).SetAsInteger(0);
    if (Mode == poAll && &Dataset != SzkolaT)
        coUpdateOkresyHistZatrT(Dataset);
}

void Periods::coUpdateOkresyHistZatrT(RADOTable &Dataset) {
    if (DeletingOkresHisZatrItems || Dataset.IsEmpty())
        return;
    const TOkresArray reductions = reductionsOf(Dataset[u"X_I"].AsInteger());
    changeQuietly(Dataset, [&] {
        coPrzeliczOkresy(Dataset, poOnlyHistoriaT);
        for (const FlaggedSeniority &flagged : flaggedSeniorities)
            if (Dataset.FieldByName(flagged.counts).AsBoolean())
                coDecOkres(Dataset.FieldByName(flagged.length), reductions.Okres[flagged.kind]);
    });
}

bool Periods::CommonPeriodsKP(TDateTime OdDaty1, TDateTime DoDaty1, TDateTime OdDaty2, TDateTime DoDaty2) {
    return CommonPeriods(OdDaty1, DoDaty1, OdDaty2, DoDaty2) || ZatrT[u"EnableKP"].AsBoolean();
}

TDateTime Periods::FirstHistoriaDate(int IPracownik) {
    return selectValue(u"SELECT MIN([Od]) FROM HISTORIA WITH (NOLOCK) WHERE [X_IPracownik]=:Employee "
                       u"AND [AktZatrudnienie]=0 AND [Rodzaj_zatrudnienia]<>4"_s,
                       {{u"Employee"_s, IPracownik}})
        .toDateTime();
}

void Periods::SetHistZatrMinMaxDates() {
    const auto bounds = selectRows(
        u"SELECT MIN([Od]) AS MinOd, MAX([Do]) AS MaxDo FROM HISTORIA WITH (NOLOCK) WHERE [X_IPracownik]=:Employee"_s,
        {{u"Employee"_s, PracownikT[u"X_I"].AsInteger()}});
    HistZatrMinDate = bounds->FieldByName(u"MinOd").AsDateTime();
    HistZatrMaxDate = bounds->FieldByName(u"MaxDo").AsDateTime();
}

void Periods::HistZatrCheckTotalPeriodLength(const TDataSet &Dataset) {
    if (Dataset[u"Od"].IsNull() || Dataset[u"Do"].IsNull())
        return;
    const TDateTime from = Dataset[u"Od"].AsDateTime();
    const TDateTime first = HistZatrMinDate == 0 ? from : std::min(HistZatrMinDate, from);
    const TDateTime last = std::max(HistZatrMaxDate, Dataset[u"Do"].AsDateTime());
    if (coCountOkresLength(first, last) > longestHistory)
        return ErrorMsg(historyTooLongMessage());
    HistZatrMinDate = first;
    HistZatrMaxDate = last;
}
