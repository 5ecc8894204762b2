#include "payroll/lists/list_definitions.h"

#include "foundation/connection_strings.h"
#include "foundation/main_var.h"
#include "foundation/rx_memory_data.h"
#include "foundation/sql_helpers.h"
#include "foundation/window_message_numbers.h"
#include "payroll/component_slots.h"
#include "payroll/definition_tables.h"
#include "payroll/pay_component_module.h"
#include "platform/ado/ado_query.h"
#include "platform/system/window_messages.h"
#include "tables/description/upkeep.h"
#include "tables/new_row.h"
#include "tables/rado_buffer.h"
#include "tables/rows_by_sql.h"

using namespace Qt::StringLiterals;

ListDefinitions::ListDefinitions() {
    DefListT->BeforeOpen = handler(this, &ListDefinitions::DefListTBeforeOpen);
    DefListT->AfterOpen = handler(this, &ListDefinitions::DefListTAfterOpen);
    DefListT->OnNewRecord = newRow(
        {.usually =
             [this](TDataSet &) {
                 for (TField *option : {&DefListT[u"X_DBL"], &DefListT[u"X_MAIN"], &DefListT[u"X_NOPOTR"],
                                        &DefListT[u"X_NOKART"], &DefListT[u"X_NOKASA"], &DefListT[u"AOZ"]})
                     option->SetAsBoolean(false);
                 DefListT[u"Aktywna"].SetAsBoolean(true);
             },
         .always = handler(this, &ListDefinitions::DefListTNewRecord)});
    DefListT->BeforePost = [this](TDataSet &) { arrangeDefinition(); };
    DefListT->AfterPost = [this](TDataSet &) {
        keepItems();
        sendWindowMessage(PozListT->_LFormHandle, definitionPostedMessage);
        definitionsChanged();
    };
    DefListT->AfterDelete = handler(this, &ListDefinitions::definitionsChanged);
    DefListT->AfterCancel = handler(this, &ListDefinitions::showItemsFromFirst);
    DefListT->AfterScroll = [this](TDataSet &) {
        if (DefListT->_LFormHandle != 0)
            showItemsFromFirst();
    };
    LkDefListT->BeforeOpen = [this](TDataSet &) { placeDefinitions(*LkDefListT, DefListT); };
    DefFirmT->BeforeOpen = [this](TDataSet &) { placeDefinitions(*DefFirmT); };
}

// --- The table

void ListDefinitions::DefListTBeforeOpen() {
    placeDefinitions(*DefListT);
    upkeep::addColumns(*DefListT, {u"X_TylkoAlim", u"X_RodzOpod"});
    ComponentSlots::refuseOtherCodes(*DefListT);
}

void ListDefinitions::DefListTAfterOpen() {
    forgetItems();
    MmDM->SkladnikT->Reopen();
    MmDM->PolaSysT->Reopen();
}

void ListDefinitions::DefListTNewRecord() {
    DefListT[u"X_EnhSkl"].SetAsBoolean(ComponentSlots::isEnhanced());
    if (DefListT->_FromBufInsert) { // which leaves out binary columns
        TField &columns = DefListT[u"X_Indeks"];
        columns.SetAsBytes(DefListT->Buffer->valueOf(columns).toBytes());
    }
}

void ListDefinitions::showItemsFromFirst() {
    dflstCreateDefListPolaT();
    if (!DefListT->Refreshing)
        DefListPolaT->First();
}

void ListDefinitions::definitionsChanged() {
    if (LkDefListT->Active())
        LkDefListT->Requery();
    ResetKolSkl();
}

void ListDefinitions::ResetKolSkl() {
    for (bool *isPrepared :
         {&MainVar::GenKolSklCreated, &MainVar::ListaKolSklCreated, &MainVar::ZbiorowkaKolSklCreated,
          &MainVar::WynagrKolSklCreated, &MainVar::ZestKosztKolSklCreated})
        *isPrepared = false;
}

// --- In memory

ListDefinitions::Definitions ListDefinitions::readDefinitions() {
    return readAll(selectRows(databaseOf(*DefListT), u"SELECT * FROM DEFLIST ORDER BY [X_J]"_s),
                   ListDefinition::ofRow);
}

std::shared_ptr<const ListDefinition> ListDefinitions::definition(int id) {
    return rowWithKey(definitions.get(), id);
}

QString ListDefinitions::definitionsFromLists() {
    DefListT->Reopen();
    return DefListT->_Bin ? bracketed(commonDatabaseName()) + u".dbo.DEFLIST"_s : u"DEFLIST"_s;
}
