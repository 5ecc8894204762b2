/*
 * Hangs handlers on the tables of the pay-list module that bring a table's columns up to date and
 * set its filters at the moment it opens. Filters are copied there from PozListT and ListaT, so a
 * later change of theirs, or of the shared TmpRFilter, reaches a dependent table with its next
 * opening. Other handlers refuse edits of positions, and of the values below them, that may not be
 * changed. The explanation of a position is read on request, by a parameter that also remembers
 * which position is shown.
 */
#include "payroll/lists/list_tables.h"

#include "foundation/main_var.h"
#include "payroll/component_slots.h"
#include "payroll/positions/stored_value_rights.h"
#include "personnel/employees/full_names.h"
#include "personnel/employees/tax_choices.h"
#include "personnel/seniority/earlier_contracts.h"
#include "tables/description/upkeep.h"
#include "tables/rows_by_sql.h"
#include "tables/select/decoded_columns.h"

using namespace Qt::StringLiterals;

namespace {

// Columns that older databases lack, and what they begin with there.
constexpr std::pair<QStringView, QStringView> filledInPositions[] = {
    {u"ProgPodatFakt", u"ProgPodat"}, {u"PodstOpodat30", u"PodstOpodat"}, {u"UlgaPodat2", u"UlgaPodat"}};
constexpr std::pair<QStringView, QStringView> filledInLists[] = {{u"Data_wplaty", u"Data_wyplaty"}};

// Filled, or not at all: nobody fills one that is there.
void addFilled(RADOTable &table, QStringView name, const std::function<void()> &fill) {
    // Column and contents come in one transaction. If the column stayed after its filling had
    // failed, the next opening would find it there and leave it unfilled.
    inTransaction(databaseOf(table), [&] {
        if (upkeep::addColumn(table, name))
            fill();
    });
}

void addFilled(RADOTable &table, std::span<const std::pair<QStringView, QStringView>> columns) {
    for (const auto &[name, startsAs] : columns)
        addFilled(table, name, [&] {
            // For filledInLists this gives SET [Data_wplaty]=[Data_wyplaty], for the whole table.
            changeRows(databaseOf(table), u"UPDATE %1 SET [%2]=[%3]"_s.arg(table.TableName, name, startsAs));
        });
}

void bringPositionsUpToDate(RADOTable &positions) {
    upkeep::widen(positions, u"Identyfikator");
    addFilled(positions, filledInPositions);
    // The former choices are taken over by a function, as they can't be copied from one column.
    addFilled(positions, u"X_WyboryPodat", takeOverFormerTaxChoices);
    upkeep::addColumns(positions);
}

} // namespace

// The origin has to be kept here, before LkPracownikTBeforeOpen writes another one over it.
ListTables::ListTables() : plainFullName(LkPracownikT[u"Nazwisko_Imie"].Origin) {
    ListaT->BeforeOpen = handler(this, &ListTables::ListaTBeforeOpen);
    ListaT->NoRI = PozListT->NoRI = true; // a list takes its positions along, and they what hangs on them
    TmpListaT->BeforeOpen = [this](TDataSet &) {
        addFilled(*TmpListaT, filledInLists);
        ComponentSlots::refuseOtherCodes(*TmpListaT);
        TmpListaT->RFilter = TmpRFilter ? ListaT->RFilter : QString();
    };
    PozListT->BeforeOpen = handler(this, &ListTables::PozListTBeforeOpen);
    PozListT->ShowOrderError = false;
    TmpPozListT->BeforeOpen = [this](TDataSet &) {
        bringPositionsUpToDate(*TmpPozListT);
        TmpPozListT->RFilter = TmpRFilter ? PozListT->RFilter : QString();
    };
    PozListPracT->BeforeOpen = [this](TDataSet &) {
        bringPositionsUpToDate(*PozListPracT);
        PozListPracT->RFilter = PozListT->RFilter;
    };
    PozListPracT->BeforeEdit = PozListPracT->BeforeDelete = [](TDataSet &position) {
        requireEditablePosition(position[u"X_I"].AsInteger());
    };
    for (const ModuleTable values : {PozLSklT, PozLSysT})
        values->BeforeOpen = [this, values](TDataSet &) {
            upkeep::addIndexes(*values);
            values->DropSystemFields();
            // For hosts, as the rules ask by statements. Each value looks for its own position: all that a
            // firm has ever paid would be read for every look.
            values->RFilter = PozListT->RFilter.isEmpty()
                                  ? QString()
                                  : u"[X_I_POZL] IN (SELECT [X_I] FROM NPOZLIST WHERE [X_I]=[X_I_POZL] "
                                    u"AND (%1))"_s.arg(rado::rightsCondition(*PozListT));
        };
    for (const ModuleTable values : {PozLSklT, PozLSysT}) {
        const auto protectPosition = [](TDataSet &value) {
            const int position = value[u"X_I_POZL"].AsInteger();
            // A value without a position can't be checked for rights to edit, so it is refused
            // before the question is asked.
            if (position == 0)
                throw Exception(u"Nie znaleziono pozycji listy"_s);
            requireEditablePosition(position);
        };
        values->BeforeEdit = values->BeforePost = values->BeforeDelete = protectPosition;
    }
    PozListExT->BeforeOpen = [this](TDataSet &) { upkeep::addIndexes(*PozListExT); };
    RodzListT->BeforeOpen = [this](TDataSet &) { upkeep::addColumns(*RodzListT); };
    TmpUmPracaT->BeforeOpen = [this](TDataSet &) { EarlierContracts::UmPracaCreateFields(*TmpUmPracaT); };
    LkPracownikT->BeforeOpen = handler(this, &ListTables::LkPracownikTBeforeOpen);
}

void ListTables::ListaTBeforeOpen() {
    addFilled(*ListaT, filledInLists);
    upkeep::addIndexes(*ListaT);
    ComponentSlots::refuseOtherCodes(*ListaT);
}

void ListTables::PozListTBeforeOpen() {
    bringPositionsUpToDate(*PozListT);
    upkeep::addIndexes(*PozListT);
    ComponentSlots::refuseOtherCodes(*PozListT);
}

void ListTables::LkPracownikTBeforeOpen() {
    using namespace MainVar;
    // Assigned, not appended: a second opening starts from the plain condition again.
    LkPracownikT->PFilter = u"[Skasowany]=0"_s;
    if (mainPcdIde > 0)
        LkPracownikT->PFilter += u" AND [X_IPracodawcy]=%1"_s.arg(mainPcdIde);
    // A reference into the field, so each branch below changes what the table selects. The text is
    // built from plainFullName each time, or a reopening would append the employer twice. Where
    // there is no employer, the bracketed part is NULL as a whole and ISNULL makes it empty, which
    // keeps the name. Encryption goes first, and then no employer is shown.
    QString &shownName = LkPracownikT[u"Nazwisko_Imie"].Origin;
    if (mainFieldEncryption)
        shownName = decodedFullName(*LkPracownikT);
    else if (mainPracAsFirm)
        shownName = plainFullName + u"+ISNULL(' ('+(select top 1 PRACODAWCY.Pracodawca from PRACODAWCY "
                                    u"where PRACODAWCY.X_I=PRACOWNK.X_IPracodawcy)+')','')"_s;
    else
        shownName = plainFullName;
}

void ListTables::SetPozListRFilter(bool Mode) {
    // Without a filter of rights on PozListT there is nothing to hide, and the copy needn't be
    // read again.
    if (PozListT->RFilter.isEmpty())
        return;
    TmpRFilter = Mode;
    TmpPozListT->ForceReopen();
}

void ListTables::PozListExRequery() {
    PozListExT->Reopen();
    Variant &shown = PozListExT->Parameters.ParamByName(u"IPozListy").Value;
    const int position = PozListT[u"X_I"].AsInteger();
    // The parameter still holds the position of the last Requery. The same position is read again
    // when CheckRef() says so, another one in any case; a parameter that is still null counts as
    // another.
    if (!shown.isNull() && shown.toInt() == position && !PozListExT->CheckRef())
        return;
    shown = position;
    PozListExT->Requery();
}
