/*
 * Attaches the rules for absences and benefit periods of an earlier employment to their two
 * tables. Dates are checked against the employment as they are entered, then the partner date and
 * the counted length follow. Before an absence is posted, its days are checked once more and the
 * employment is checked for a lock; after a post or a delete, the lengths of the employment are
 * written anew.
 */
#include "personnel/seniority/earlier_absences.h"

#include "foundation/dates/calendar_dates.h"
#include "foundation/lib_general.h"
#include "personnel/personnel_module.h"
#include "personnel/seniority/absence_rows.h"
#include "personnel/seniority/date_pair.h"
#include "tables/description/upkeep.h"
#include "tables/new_row.h"

using namespace Qt::StringLiterals;

EarlierAbsences::EarlierAbsences() {
    // OkresHisT is left out of the deletes, as its own BeforeDelete makes this check together with
    // that of the lock.
    OkresHisT->BeforeInsert = OkresHisT->BeforeEdit = KartZasHisT->BeforeInsert = KartZasHisT->BeforeEdit =
        KartZasHisT->BeforeDelete = [](TDataSet &) { PDM->CheckIfWlasny(); };
    for (TField *date :
         {&OkresHisT[u"Od"], &OkresHisT[u"Do"], &KartZasHisT[u"OKRES_OD"], &KartZasHisT[u"OKRES_DO"]})
        date->OnValidate = [](TField &sender) { PDM->checkWithinHistoryRow(sender); };
    bindAbsences();
    bindBenefitPeriods();
}

// --- Absences

void EarlierAbsences::bindAbsences() {
    OkresHisT->BeforeOpen = [this](TDataSet &) {
        // Goes before addColumns, because the old flag is copied just into columns that this call
        // adds itself.
        addReductionFlags(*OkresHisT);
        upkeep::addColumns(*OkresHisT);
    };
    OkresHisT->OnNewRecord = newRow({.usually = [this](TDataSet &) {
        // Setting the kind goes through its OnChange below, which sets the reduction flags to
        // match.
        OkresHisT[u"Rodzaj_nieobecnosci"].SetAsInteger(int(AbsenceKind::unpaidLeave));
    }});
    OkresHisT->BeforePost = handler(this, &EarlierAbsences::OkresHisTBeforePost);
    OkresHisT->BeforeDelete = handler(this, &EarlierAbsences::OkresHisTBeforeDelete);
    OkresHisT->AfterPost = OkresHisT->AfterDelete = handler(this, &EarlierAbsences::absencesChanged);
    bindAbsenceFields(*OkresHisT);
    OkresHisT[u"Rodzaj_nieobecnosci"].OnChange = [this](TField &kind) {
        setReductionFlags(*OkresHisT, AbsenceKind(kind.AsInteger()));
    };
}

// Every day must be one of the employment's, whose dates may have changed since, and no other absence's.
void EarlierAbsences::OkresHisTBeforePost() {
    // Comes first, since the comparisons below need two real dates.
    requireBothDates(*OkresHisT);
    const TDateTime from = OkresHisT[u"Od"].AsDateTime(), to = OkresHisT[u"Do"].AsDateTime();
    const TDateTime start = HistoriaT[u"Od"].AsDateTime(), end = HistoriaT[u"Do"].AsDateTime();
    if (!DateInPeriod(from, start, end) || !DateInPeriod(to, start, end) ||
        okreszatrOkresOverlap(OkresHisT[u"X_I"].AsInteger(), HistoriaT[u"X_I"].AsInteger(), from, to))
        Lib::RaiseException(u"Okresy nieobecności muszą być rozłączne"_s);
    OkresHisT[u"X_IHistoria"].SetValue(HistoriaT[u"X_I"].Value());
    HistoriaT->CheckLock(0, false); // its lengths are written afterwards, too late for a refusal
}

// Deleting an absence changes the lengths of the employment as well, so a lock has to stop it
// before the row is gone.
void EarlierAbsences::OkresHisTBeforeDelete() {
    PDM->CheckIfWlasny();
    HistoriaT->CheckLock(0, false);
}

void EarlierAbsences::absencesChanged() {
    PDM->cohSetMinMaxDates();
    PDM->coUpdateOkresyHistZatrT(*HistoriaT);
}

// --- Periods without contributions

void EarlierAbsences::bindBenefitPeriods() {
    KartZasHisT->BeforeOpen = [this](TDataSet &) { upkeep::addColumn(*KartZasHisT, u"X_I_DZIECKA"); };
    KartZasHisT->OnNewRecord = newRow({.usually = [this](TDataSet &) {
        constexpr int otherUnpaid = 9;
        KartZasHisT[u"R_NIEOB"].SetAsInteger(otherUnpaid);
    }});
    // Counts after the end has been adjusted, so the number of days belongs to the final pair.
    KartZasHisT[u"OKRES_OD"].OnChange = [this](TField &start) {
        DataOdChange(start, u"OKRES_DO");
        kartzashistCountIlDni();
    };
    KartZasHisT[u"OKRES_DO"].OnChange = [this](TField &end) {
        DataDoChange(end, u"OKRES_OD");
        kartzashistCountIlDni();
    };
}

// The added 1 makes the last day count too. While either date is empty the number is 0, not a
// stale one.
void EarlierAbsences::kartzashistCountIlDni() {
    const TField &from = KartZasHisT[u"OKRES_OD"], &to = KartZasHisT[u"OKRES_DO"];
    KartZasHisT[u"IL_DNI_ZAS"].SetAsInteger(
        from.IsNull() || to.IsNull() ? 0 : coCountOkresLength(from.AsDateTime(), to.AsDateTime()) + 1);
}
