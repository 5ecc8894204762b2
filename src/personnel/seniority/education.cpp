/*
 * Keeps an employee's education row and the schooling rows of his history in step, in both
 * directions. A change of level, degree or graduation date creates, rewrites or deletes a lone
 * schooling row; a change of the schooling puts the education row into edit and recounts the
 * length that goes towards leave. Schooling rows are stored before the education row is, so a copy
 * of them is taken before its edit begins and put back if it is cancelled. The flag
 * deletingEducation stops the way back while the education row is being deleted.
 */
#include "personnel/seniority/education.h"

#include "benefits/benefits_module.h"
#include "foundation/lib_general.h"
#include "foundation/main_var.h"
#include "foundation/messages.h"
#include "personnel/personnel_module.h"
#include "platform/system/finally.h"
#include "tables/new_row.h"
#include "tables/rado_edit_support.h"
#include "tables/row_rights.h"
#include "tables/rows_by_sql.h"
#include "tables/table_walk.h"
#include "tables/transaction.h"

#include <QScopedValueRollback>

using namespace Qt::StringLiterals;

namespace {

constexpr int primaryEducation = 1, vocationalEducation = 2, higherEducation = 6;
// Levels 0 and 1 credit nothing; level 5 gives 6 years.
constexpr int creditedYears[] = {0, 0, 3, 5, 4, 6, 8}; // by level
constexpr int mostYearsOfSchooling = 30;
constexpr int noDegree = 0;

// The latest day that is known to lie before any work.
TDateTime dayBeforeFirstWork(int employee, TDateTime employedOn) {
    // Takes the first known date of the history, else the given date of employment, else today.
    // Work since 1 September gives 31 August.
    const TDateTime firstWork = PDM->FirstHistoriaDate(employee);
    return (firstWork != 0 ? firstWork : employedOn != 0 ? employedOn : today()) - 1;
}

void writeSchooling(RADOTable &schooling, const RADOTable &education, TDateTime end) {
    // Runs on every way out: after a successful Post there is nothing left to cancel, after an
    // exception the half-filled row is dropped.
    const Finally afterFailure([&] { schooling.Cancel(); });
    schooling[u"Nazwa_zakladu"].SetAsString(education[u"Wyksztalcenie"].Text());
    schooling[u"Do"].SetAsDateTime(end);
    // The day after the same date years earlier, so that both ends count: 3 years up to 30 June
    // 2010 start on 1 July 2007.
    schooling[u"Od"].SetAsDateTime(addMonths(end, -12 * education[u"Ilosc_lat_szkoly"].AsInteger()) + 1);
    // A row without an owner takes it from the education row, and has its length counted here.
    if (schooling[u"X_IPracownik"].IsNull()) {
        schooling[u"X_IPracownik"].SetValue(education[u"X_IPracownik"].Value());
        Periods::coCountOkresDB(schooling, u"Od", u"Do", u"Okres_do_urlopu", false);
    }
    schooling.Post();
}

// Touches only what differs, so a row that is as it was is not written.
void putBack(RADOTable &schooling, const RBuffer &saved) {
    const Finally afterFailure([&] { schooling.Cancel(); });
    for (TField *field : schooling.Fields()) {
        if (!rado::isOwnData(*field) || field->ReadOnly || field->Value() == saved.valueOf(*field))
            continue;
        // May be reached for several fields; once the row is in edit or insert, a further call
        // changes nothing.
        schooling.Edit();
        field->SetValue(saved.valueOf(*field));
    }
    if (schooling.Editing())
        schooling.Post();
}

} // namespace

Education::Education() {
    // Makes the employee the key, which supposes one education row for each.
    WyksztalcenieT->PrimaryKeyField = u"X_IPracownik"_s;
    WyksztalcenieT->OnNewRecord = newRow({.usually = handler(this, &Education::WyksztalcenieTNewRecord)});
    WyksztalcenieT->BeforeInsert = WyksztalcenieT->BeforeEdit = handler(this, &Education::SaveSzkolaT);
    // Schools or courses already in edit mark the education row as changed, so that its post or
    // cancel takes them along.
    WyksztalcenieT->AfterEdit = [this](TDataSet &) {
        if (ZDM->tblSzkoly->Editing() || ZDM->tblKursy->Editing())
            editEducation();
    };
    WyksztalcenieT->BeforePost = handler(this, &Education::WyksztalcenieTBeforePost);
    WyksztalcenieT->BeforeCancel = handler(this, &Education::WyksztalcenieTBeforeCancel);
    WyksztalcenieT->BeforeDelete = handler(this, &Education::WyksztalcenieTBeforeDelete);
    // Once the row is stored or the table closed, there is nothing to go back to.
    WyksztalcenieT->AfterPost = WyksztalcenieT->AfterClose = [this](TDataSet &) { schoolingBefore.reset(); };

    WyksztalcenieT[u"Wyksztalcenie"].OnChange = [this](TField &level) { levelChanged(level.AsInteger()); };
    // A degree implies higher education, and levelChanged clears the degree at any other level.
    // Clearing it stops at this condition, so the two handlers don't chase each other.
    WyksztalcenieT[u"Stopien_naukowy"].OnChange = [this](TField &degree) {
        if (degree.AsInteger() != noDegree)
            SetIntegerField(WyksztalcenieT[u"Wyksztalcenie"], higherEducation);
    };
    WyksztalcenieT[u"Data_ukonczenia_szkoly"].OnChange = [this](TField &) {
        CheckSzkolyT(*WyksztalcenieT, *SzkolaT, {}, 0);
    };
    WyksztalcenieT[u"Ilosc_lat_szkoly"].OnValidate = [](TField &years) {
        if (years.AsInteger() > mostYearsOfSchooling)
            Lib::RaiseException(u"Za duża liczba w polu ILOŚĆ LAT SZKOŁY"_s);
    };
    showAsPeriod(WyksztalcenieT[u"Okres_do_urlopu"]);
    bindSchooling();
}

// --- From the education row to the schooling

void Education::WyksztalcenieTNewRecord() {
    WyksztalcenieT[u"Wyksztalcenie"].SetAsInteger(primaryEducation); // without a degree
    WyksztalcenieT[u"Specjalnosc"].SetAsBoolean(false);
}

// The years are written before CheckSzkolyT, which derives the start of the schooling from them. A
// level outside the table leaves the years alone.
void Education::levelChanged(int level) {
    if (level >= 0 && level <= higherEducation)
        WyksztalcenieT[u"Ilosc_lat_szkoly"].SetAsInteger(creditedYears[level]);
    if (level != higherEducation)
        WyksztalcenieT[u"Stopien_naukowy"].SetAsInteger(noDegree);
    CheckSzkolyT(*WyksztalcenieT, *SzkolaT, {}, 0);
}

// Tells whether it changed the schooling. Several rows are left as they are, since no single one
// stands for the education. Below vocational level, or without a graduation date, a lone row is
// deleted; otherwise it is rewritten, or inserted if there is none. A table without a master
// counts as having no rows, so it gets a new one, and a missing graduation date is then replaced
// by the day before the first work.
bool Education::CheckSzkolyT(RADOTable &WykT, RADOTable &SzkT, const QString &, TDateTime DataZatrudnienia) {
    const bool detached = !SzkT.MasterSource();
    if (!detached && PracownikT->State() == TDataSetState::Insert)
        return false; // it would be nobody's: the post of the education row makes it
    const TableWalk unfiltered(SzkT);
    const int rows = detached ? 0 : SzkT.RecordCount();
    if (rows > 1)
        return false;
    const TDateTime graduation = WykT[u"Data_ukonczenia_szkoly"].AsDateTime();
    if (WykT[u"Wyksztalcenie"].AsInteger() < vocationalEducation || (graduation == 0 && !detached)) {
        // Also makes SzkolaTBeforeDelete return at once, as this deletion follows from the
        // education row and not from the user.
        const QScopedValueRollback noQuestion(SzkT._BeforeDeleteConfirmation, false);
        if (rows == 1)
            SzkT.Delete();
        return rows == 1;
    }
    const TDateTime end = graduation != 0
                              ? graduation
                              : dayBeforeFirstWork(WykT[u"X_IPracownik"].AsInteger(), DataZatrudnienia);
    rows == 1 ? SzkT.Edit() : SzkT.Insert();
    writeSchooling(SzkT, WykT, end);
    return true;
}

// --- From the schooling to the education row

// SzkolaT keeps X_I as its key: by X_IPracownik, a write to one row would reach the employee's whole history.
void Education::bindSchooling() {
    // The refusals come before editEducation, so a refused insert doesn't leave the education row
    // in edit.
    SzkolaT->BeforeInsert = [this](TDataSet &) {
        CheckMaster(*SzkolaT);
        refuseWithoutEducation();
        editEducation();
        PDM->SetHistZatrMinMaxDates();
    };
    SzkolaT->OnNewRecord = newRow({.usually = handler(this, &Education::SzkolaTNewRecord)});
    SzkolaT->BeforeEdit = [this](TDataSet &) {
        editEducation();
        PDM->SetHistZatrMinMaxDates();
    };
    SzkolaT->BeforePost = handler(this, &Education::SzkolaTBeforePost);
    SzkolaT->BeforeDelete = handler(this, &Education::SzkolaTBeforeDelete);
    SzkolaT->AfterPost = SzkolaT->AfterDelete = handler(this, &Education::UpdateWyksztalcenieOkresDoUrlopu);
}

// Schooling counts towards leave alone, not towards the other lengths of service.
void Education::SzkolaTNewRecord() {
    SzkolaT[u"Rodzaj_zatrudnienia"].SetAsInteger(int(Activity::schooling));
    for (const QStringView flag : {u"AktZatrudnienie", u"Zaliczyc_do_stazu", u"Zaliczyc_do_stazu_branz",
                                   u"Zaliczyc_do_jubileuszu", u"Wspolne_swiadectwo_pracy"})
        SzkolaT->FieldByName(flag).SetAsBoolean(false);
    SzkolaT[u"Zaliczyc_do_urlopu"].SetAsBoolean(true);
}

// The education row may have been posted since, and is edited again once the schooling is stored: too late
// for a refusal.
void Education::SzkolaTBeforePost() {
    PDM->HistoriaTBeforePost(*SzkolaT);
    refuseWithoutEducation();
}

void Education::refuseWithoutEducation() {
    WyksztalcenieT->Reopen();
    // A row already in edit needs no further right; one that is not will be edited by the recount.
    if (!WyksztalcenieT->Editing() && !WyksztalcenieT->CanEdit)
        Lib::RaiseException(lacksRight(editingRows.name, *WyksztalcenieT));
    WyksztalcenieT->CheckLock(0, false);
}

void Education::SzkolaTBeforeDelete() {
    // With the question switched off, the deletion was started by code here that looks after the
    // education row itself.
    if (!SzkolaT->_BeforeDeleteConfirmation)
        return;
    confirmOrAbort(u"Na pewno usunąć z okna %1?"_s.arg(SzkolaT->_OutTableName), buttonsYesNo | defaultNo);
    editEducation();
}

// False without an education row. None is made here, as its primary education would delete the schooling.
bool Education::editEducation() {
    WyksztalcenieT->Reopen();
    // Deleting the schooling along with the education row still runs AfterDelete; without the
    // flag, that would put the row into edit in the middle of its deletion.
    if (deletingEducation || WyksztalcenieT->IsEmpty())
        return false;
    WyksztalcenieT->Edit();
    // Marks the row as changed: a move to another employee then posts both, where a cancel would undo both.
    WyksztalcenieT[u"Okres_do_urlopu"].SetValue(WyksztalcenieT[u"Okres_do_urlopu"].Value());
    return true;
}

// Runs after each post or delete of schooling, and again before the education row is posted. It
// counts the school periods up to the last day of any of them and stores the part for leave.
// Without schooling there is no last day, and nothing is counted.
void Education::UpdateWyksztalcenieOkresDoUrlopu() {
    if (!editEducation())
        return;
    // A row that was put into edit while its employee was being left is posted under the next one.
    const TField &owner = WyksztalcenieT[u"X_IPracownik"];
    const int employee = PracownikT[u"X_I"].AsInteger();
    if (!owner.IsNull() && owner.AsInteger() != employee)
        return;
    const TDateTime lastDay =
        selectValue(
            u"SELECT MAX([Do]) FROM HISTORIA WITH (NOLOCK) WHERE [X_IPracownik]=:Employee AND %1"_s.arg(
                SzkolaT->PFilter),
            {{u"Employee"_s, employee}})
            .toDateTime();
    TOkresArray seniority;
    if (lastDay != 0)
        PDM->StazNaDzien(allEmployments, stazStaz, 0, lastDay, seniority, {rzSzkola}, false);
    WyksztalcenieT[u"Okres_do_urlopu"].SetAsInteger(seniority.Okres[stazUrlop].toColumn());
}

// --- Posting, cancelling and deleting the education row

void Education::confirmYearsOfSchooling() {
    // Agreement means whole years: with 3 years expected, 2 years and 11 months lead to the
    // question, exactly 3 years do not.
    const auto counted = TOkres::fromColumn(WyksztalcenieT[u"Okres_do_urlopu"].AsInteger());
    const int years = WyksztalcenieT[u"Ilosc_lat_szkoly"].AsInteger();
    if (counted == TOkres{.Year = quint16(years)})
        return;
    const QString question =
        u"Okres uwzględniany do wyliczenia limitu urlopu (%1) różni się ilości lat szkoły (%2) "
        u"wynikających z wybranego wykształcenia. Kontynuować?"_s.arg(
            counted.isEmpty() ? u"0"_s : OkresToString(counted, false), QString::number(years));
    confirmOrAbort(question, buttonsYesNo | defaultNo);
}

// The order matters: pending schooling is stored first, a missing row is made next, and then the
// length is recounted, so that the question compares final values. Schools and courses are posted
// last; if the user says no, they are still in edit.
void Education::WyksztalcenieTBeforePost() {
    if (SzkolaT->Editing())
        SzkolaT->CheckBrowseMode();
    // CheckSzkolyT declined while the employee was being inserted, so its work is made up for
    // here.
    if (WyksztalcenieT->State() == TDataSetState::Insert && SzkolaT->IsEmpty())
        CheckSzkolyT(*WyksztalcenieT, *SzkolaT, {}, 0); // it was begun together with the employee
    UpdateWyksztalcenieOkresDoUrlopu();
    if (!MainVar::mainDLL)
        confirmYearsOfSchooling();
    for (RADOTable *list : {ZDM->tblSzkoly, ZDM->tblKursy})
        if (list->Editing())
            list->Post();
}

// The schooling may already be stored, and cancelling the education row alone would not take it
// back.
void Education::WyksztalcenieTBeforeCancel() {
    ReloadSzkolaT();
    for (RADOTable *list : {ZDM->tblSzkoly, ZDM->tblKursy})
        if (list->Editing())
            list->Cancel();
}

void Education::WyksztalcenieTBeforeDelete() {
    const QScopedValueRollback deleting(deletingEducation, true);
    const TableWalk unfiltered(*SzkolaT);
    // Either all schooling rows go or none does.
    allOrNothing([this] { SzkolaT->Empty(); });
}

// Runs before the education row enters insert or edit. An insert or edit of schooling gets here
// through editEducation, thus before its own change. The finished list replaces the former copy at
// the end, so a failure on the way leaves that one whole.
void Education::SaveSzkolaT() {
    std::vector<RBuffer> rows;
    const TableWalk walk(*SzkolaT);
    for (SzkolaT->First(); !SzkolaT->Eof(); SzkolaT->Next())
        rows.emplace_back(*SzkolaT).SaveRecord();
    schoolingBefore.emplace(std::move(rows));
}

// With events off: taking his own change back asks nothing of the user, nor any further right.
void Education::ReloadSzkolaT() {
    if (!schoolingBefore)
        return;
    // An unfinished edit has to go before the walk moves through the rows.
    if (SzkolaT->Editing())
        SzkolaT->Cancel();
    const TableWalk walk(*SzkolaT);
    const auto events = rado::eventsOff(*SzkolaT);
    // A reference to the live field: it follows the cursor, so isCurrentRow tests whichever row
    // the walk is on.
    const TField &key = SzkolaT[u"X_I"];
    const auto isCurrentRow = [&](const RBuffer &saved) { return saved.valueOf(key) == key.Value(); };
    // First removes the rows added since the copy was made. A delete brings up the following row
    // by itself, so Next is called just for rows that stay.
    for (SzkolaT->First(); !SzkolaT->Eof();)
        if (std::ranges::any_of(*schoolingBefore, isCurrentRow))
            SzkolaT->Next();
        else
            SzkolaT->Delete();
    // Then restores the saved rows: a deleted one is inserted again, a changed one is edited back.
    for (const RBuffer &saved : *schoolingBefore) {
        if (!SzkolaT->Locate(u"X_I"_s, saved.valueOf(key)))
            SzkolaT->Insert();
        putBack(*SzkolaT, saved);
    }
    // The copy is used up; a later edit takes its own.
    schoolingBefore.reset();
}
