/*
 * Gives the tables of a newly created data module their additional behaviour by joining handlers
 * to their events. The upkeep of the database tables is joined for whatever module is passed, then
 * the module is recognised and its own rules follow. Nothing is read or changed in the tables at
 * that moment: filters are rewritten when a table opens, and shown values are computed row by row.
 */
#include "legacy/data/module_rules.h"

#include "benefits/benefits_module.h"
#include "foundation/main_var.h"
#include "hr/administration_module.h"
#include "legacy/data/card_tables.h"
#include "legacy/data/employee_relief.h"
#include "legacy/data/joined_handlers.h"
#include "legacy/data/remembered_rows.h"
#include "legacy/data/table_upkeep.h"
#include "main/data.h"
#include "personnel/personnel_module.h"
#include "worktime/worktime_module.h"

using namespace Qt::StringLiterals;

namespace {

// --- Fixed conditions that are written otherwise for servers without a Boolean type, where true is -1

constexpr int sqlServerKind = 1, db2Kind = 2; // of mainDatabaseKind

// Once the condition is rewritten, the searched text is gone from the filter, so a second opening
// changes nothing.
void findCurrentOnEveryServer(RADOTable &employments) {
    runAfter(employments.BeforeOpen, [&employments](TDataSet &) {
        if (MainVar::mainDatabaseKind > sqlServerKind)
            employments.PFilter.replace(u"[AktZatrudnienie]=1"_s, u"[AktZatrudnienie]<>0"_s);
    });
}

// DB2 shows those after the balance's date too.
void filterMonthsByServer(RADOTable &monthsOfOpeningBalance) {
    RADOTable &months = monthsOfOpeningBalance;
    // The lambda holds a copy of the filter from the time of joining. Without it, the condition
    // for DB2 would overwrite the only copy.
    runBefore(months.BeforeOpen, [&months, usual = months.PFilter](TDataSet &) {
        months.PFilter = MainVar::mainDatabaseKind == db2Kind ? u"([X_U_Z]=:UZ) AND ([BZ]=0)"_s : usual;
    });
}

// --- Values that are shown

void showDate(TField &field, TDateTime date) {
    // Zero stands for no date, and the field is then left empty.
    if (date != 0)
        field.SetAsDateTime(date);
}

// WOd and WDo: the first and last day on which somebody is employed or under a civil contract. Only where the
// server doesn't compute them.
void showEffectiveDates(RADOTable &people, QStringView start, QStringView end) {
    runAfter(people.OnCalcFields, [start, end](TDataSet &row) {
        TField &first = row[u"WOd"], &last = row[u"WDo"];
        // The kind of WOd decides for both fields.
        if (first.FieldKind != TFieldKind::Calculated)
            return;
        const TDateTime employed = row.FieldByName(start).AsDateTime(), hired = row[u"ZOd"].AsDateTime();
        const TField &dismissed = row.FieldByName(end);
        // The earlier start counts, and a missing one is passed over: employed from 1 March with a
        // contract from 1 February shows 1 February.
        showDate(first, hired != 0 && (employed == 0 || hired < employed) ? hired : employed);
        // Whoever has a start of employment and no end gets no last day, even if a contract has
        // ended. Otherwise the later of the two ends is shown.
        if (const bool isStillEmployed = employed > 0 && dismissed.IsNull(); !isStillEmployed)
            showDate(last, std::max(dismissed.AsDateTime(), row[u"ZDo"].AsDateTime()));
    });
}

void describeSickNotes(const ModuleTable &notes) {
    runAfter(notes->OnCalcFields, [](TDataSet &note) {
        const TField &from = note[u"OKRES_OD"], &to = note[u"OKRES_DO"];
        note[u"OPIS"].SetAsString(u"%1 %2 od:%3 do:%4"_s.arg(
            note[u"SERIA"].AsString(), note[u"NR"].AsString(), from.DisplayText(), to.DisplayText()));
        // Both ends count: from the 3rd to the 7th is 4 + 1 = 5 days.
        if (!from.IsNull() && !to.IsNull())
            note[u"IL_DNI_ZWOL"].SetAsInteger(int(to.AsDateTime() - from.AsDateTime()) + 1);
    });
}

void nameMissingDepartment(const ModuleTable &plannedEmployees) {
    // Only the shown text changes; the field keeps its value. Without a current record the
    // replacement isn't shown.
    plannedEmployees[u"Dzial"].OnGetText = [plannedEmployees](TField &name, QString &text, bool) {
        const bool isMissing =
            plannedEmployees[u"X_IDzial"].AsInteger() == 0 && plannedEmployees->RecNo() > 0;
        text = isMissing ? u"<Nieokreślony>"_s : name.AsString();
    };
}

} // namespace

// Modules are recognised by their global pointers, so these must be set before the call. The
// upkeep is joined first, and runBefore puts later steps ahead of it: for PozBoT1 the filter is
// chosen before the columns are added.
void addEarlierRules(TDataModule &module) {
    addEarlierUpkeep(module);
    if (&module == DM) {
        forgetRememberedRows();
    } else if (&module == PDM) {
        keepReliefOfEmployees(PDM->POdliczT);
        showEffectiveDates(*PDM->PracownikT, u"Data_zatrudnienia", u"Data_zwolnienia");
        showEffectiveDates(*PDM->ZatrT, u"Od", u"Do");
        for (RADOTable *employments : {PDM->ZatrT, PDM->ZatrAllT})
            findCurrentOnEveryServer(*employments);
    } else if (&module == ZDM) {
        describeSickNotes(ZDM->TmpKartZasT);
        for (RADOTable *months : {ZDM->PozBoT1, ZDM->PozBoT2})
            filterMonthsByServer(*months);
    } else if (&module == BDM) {
        for (const ModuleTable &employees : {BDM->GrafikPPracT, BDM->GrafikUrlPracT})
            nameMissingDepartment(employees);
    } else if (&module == dtmTabele) {
        keepCardParameters(*dtmTabele->tblParKartyPracy);
        roundToMinutes(dtmTabele->tblKPInfo);
    }
}
