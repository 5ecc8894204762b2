#include "personnel/insurance/pension_rights.h"

#include "foundation/code_fields.h"
#include "foundation/window_message_numbers.h"
#include "tables/description/upkeep.h"
#include "tables/new_row.h"
#include "tables/rows_by_sql.h"
#include "tables/table_walk.h"
#include "tables/transaction.h"

using namespace Qt::StringLiterals;

namespace {

// Before there was a table for them, the insurance row held an employee's only right.
void takeOverPensionRights() {
    try {
        changeRows(
            u"INSERT INTO [EMERYTURY]([X_IPracownik],[Prawo_do_emerytury_renty],[Numer_emerytury_renty],"
            u"[Data_emerytury_renty_OD]) "
            u"SELECT [X_IPracownik],[Prawo_do_emerytury_renty],[Numer_emerytury_renty],"
            u"[Data_emerytury_renty] FROM [UBEZPIEC] WHERE ([Prawo_do_emerytury_renty]>0) "
            u"OR ([Data_emerytury_renty] IS NOT NULL) OR (ISNULL([Numer_emerytury_renty],'')<>'')"_s);
    } catch (const Exception &) {
        // The register opens empty; the insurance rows keep what they had.
    }
}

} // namespace

PensionRights::PensionRights() {
    UbezpieczeniaT->OnNewRecord = newRow({.usually = handler(this, &PensionRights::UbezpieczeniaTNewRecord)});
    UbezpieczeniaT->BeforeDelete = handler(this, &PensionRights::UbezpieczeniaTBeforeDelete);
    UbezpieczeniaT->OnRecordsetChangeComplete =
        handler(this, &PensionRights::UbezpieczeniaTRecordsetChangeComplete);
    EmeryturyT->BeforeOpen = handler(this, &PensionRights::EmeryturyTBeforeOpen);
    EmeryturyT->OnNewRecord = newRow({.usually = handler(this, &PensionRights::EmeryturyTNewRecord)});
    editAsMark(EmeryturyT[u"Rezygnacja"]);
}

void PensionRights::UbezpieczeniaTNewRecord() {
    UbezpieczeniaT[u"Wspolne_gospodarstwo"].SetAsBoolean(false);
    UbezpieczeniaT[u"Prawo_do_emerytury_renty"].SetAsInteger(0);
    UbezpieczeniaT[u"Pokrewienstwo"].SetAsInteger(0);
}

void PensionRights::UbezpieczeniaTBeforeDelete() {
    if (!EmeryturyT->Reopen(true))
        EmeryturyT->CheckedRequery();
    const TableWalk all(*EmeryturyT);
    allOrNothing([this] {
        while (!EmeryturyT->IsEmpty())
            EmeryturyT->Delete();
    });
}

void PensionRights::UbezpieczeniaTRecordsetChangeComplete() {
    if (EmeryturyT->_LFormHandle2 != 0)
        EmeryturyT->SendMessage(EmeryturyT->_LFormHandle2, insuranceReadMessage);
}

void PensionRights::EmeryturyTBeforeOpen() {
    if (EmeryturyT->CreateTable(false))
        takeOverPensionRights();
    upkeep::addColumns(*EmeryturyT);
}

void PensionRights::EmeryturyTNewRecord() {
    EmeryturyT[u"Prawo_do_emerytury_renty"].SetAsInteger(0);
    EmeryturyT[u"Rezygnacja"].SetAsBoolean(false);
}
