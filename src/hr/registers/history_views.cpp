/*
 * Events tie the views together: opening HistZatrT reopens its absences and contracts, and each
 * change to a contract first brings PDM->HistoriaT to the same employment. Only then do the rules
 * and defaults of earlier contracts, which are borrowed from the personnel module, apply to the
 * right row.
 */
#include "hr/registers/history_views.h"

#include "foundation/rounding.h"
#include "personnel/personnel_module.h"
#include "personnel/seniority/absence_rows.h"
#include "personnel/seniority/periods.h"
#include "tables/description/upkeep.h"
#include "tables/new_row.h"

using namespace Qt::StringLiterals;

namespace {

// Parts 3 and 4 give "3 / 4" and 0.75. A denominator of 0 or an empty one gives 0 instead of a
// division by zero.
void computeContract(TDataSet &contract) {
    EarlierContracts::UmPracaHisTCalcFields(contract);
    const TField &part = contract[u"Etat_licznik"], &whole = contract[u"Etat_mianownik"];
    contract[u"Wymiar"].SetAsString(part.AsString() + u" / "_s + whole.AsString());
    contract[u"Etat"].SetAsFloat(whole.AsFloat() > 0 ? MyRound(part.AsFloat() / whole.AsFloat(), -2) : 0);
}

// The rules of earlier contracts look at HistoriaT, which may stand on another employment than this view.
void checkEmployment(const TField &key) {
    // The move must come before CheckIfWlasny, which would otherwise judge another employment. If
    // the row can't be found, the exception stops the change.
    RADOTable &history = *PDM->HistoriaT;
    history.Reopen();
    if (history[u"X_I"].Value() != key.Value() && !history.Locate(u"X_I"_s, key.Value(), {}, true))
        throw AbortException();
    PDM->CheckIfWlasny();
}

} // namespace

HistoryViews::HistoryViews() {
    HistZatrT->AfterOpen = [this](TDataSet &) {
        OkresHistZatrT->Reopen();
        UmPracaHistZatrT->Reopen();
    };
    OkresHistZatrT->BeforeOpen = [this](TDataSet &) { addReductionFlags(*OkresHistZatrT); };

    UmPracaHistZatrT->BeforeInsert = UmPracaHistZatrT->BeforeEdit =
        UmPracaHistZatrT->BeforeDelete = [this](TDataSet &) { checkEmployment(HistZatrT[u"X_I"]); };
    UmPracaHistZatrT->OnNewRecord =
        newRow({.usually = [](TDataSet &contract) { PDM->UmPracaHisTNewRecord(contract); }});
    UmPracaHistZatrT->OnCalcFields = computeContract;
    showAsPeriod(UmPracaHistZatrT[u"Okres"]);

    // The column is converted only while it is still a memo, so later openings skip this.
    LkUmZlecT->BeforeOpen = [this](TDataSet &) {
        if (LkUmZlecT->FieldType(u"Szczegol_warun_wynagrodz"_s) == TFieldType::Memo)
            upkeep::retype(*LkUmZlecT, u"Szczegol_warun_wynagrodz");
    };
}
