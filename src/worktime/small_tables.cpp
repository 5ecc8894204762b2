#include "worktime/small_tables.h"

#include "foundation/main_var.h"
#include "tables/rows_by_sql.h"
#include "worktime/cards/card_month.h"

using namespace Qt::StringLiterals;

SmallWorktimeTables::SmallWorktimeTables() {
    bindOrders();

    // The three lists share a table, and a row without its type would be in none of them.
    int type = 0;
    for (RADOTable *projects : {tblProjKoszty1, tblProjKoszty2, tblProjKoszty3})
        projects->OnNewRecord = [type = ++type](TDataSet &row) { row[u"TYP"].SetAsInteger(type); };

    ProcesKrytT->BeforeOpen = [this](TDataSet &) { ProcesKrytT->CreateTable(false); };
    ProcesKrytT->OnNewRecord = handler(this, &SmallWorktimeTables::ProcesKrytTNewRecord);
    ProcesKrytT->BeforeDelete = handler(this, &SmallWorktimeTables::ProcesKrytTBeforeDelete);
    ProcesKrytPracT->BeforeOpen = [this](TDataSet &) { ProcesKrytPracT->CreateTable(false); };
    ProcesKrytPracT->AfterPost = ProcesKrytPracT->AfterDelete = tblKPWnioski->AfterCancel =
        handler(this, &SmallWorktimeTables::countProcessStaff);
}

// An order has no key until it is stored, so it takes no account symbols before.
void SmallWorktimeTables::bindOrders() {
    tblZlec->BeforeInsert = [this](TDataSet &) { SK_ZlecT->Close(); };
    tblZlec->AfterPost = tblZlec->BeforeCancel = [this](TDataSet &) { SK_ZlecT->Reopen(true); };
    tblZlec->AfterOpen = [this](TDataSet &) { SK_ZlecT->Reopen(); };
}

void SmallWorktimeTables::ProcesKrytTNewRecord() {
    const CardMonth month = CardMonth::of(MainVar::mainCurDate);
    ProcesKrytT[u"Od"].SetAsDateTime(month.first());
    ProcesKrytT[u"Do"].SetAsDateTime(month.last());
}

void SmallWorktimeTables::ProcesKrytTBeforeDelete() {
    changeRows(u"DELETE FROM PROCESKRYTPRAC WHERE [X_I_Proces]=:Process"_s,
               {{u"Process"_s, ProcesKrytT[u"X_I"].AsInteger()}});
}

void SmallWorktimeTables::countProcessStaff() {
    if (!ProcesKrytT->Editing())
        return;
    ProcesKrytT[u"IlPracProces"].SetValue(
        selectValue(u"SELECT COUNT(*) FROM PROCESKRYTPRAC WITH (NOLOCK) WHERE [X_I_Proces]=:Process"_s,
                    {{u"Process"_s, ProcesKrytT[u"X_I"].AsInteger()}}));
}
