#include "personnel/organisation/departments.h"

#include "hr/administration_module.h"
#include "tables/table_walk.h"
#include "tables/upkeep.h"

using namespace Qt::StringLiterals;

namespace {

constexpr int departmentLevel = 0; // Strukt

void upgradeDepartments(RADOTable &table) {
    upkeep::addColumns(table, {u"DelECP", u"RWP", u"LNPOB", u"O2NS", u"PZToKP"});
    upkeep::widen(table, u"P_Nazwa");
}

} // namespace

Departments::Departments() {
    DzialT->BeforeOpen = [this](TDataSet &) { upgradeDepartments(*DzialT); };
    DzialT->AfterOpen = handler(this, &Departments::DzialTAfterOpen);
    DzialT->OnNewRecord = handler(this, &Departments::DzialTNewRecord);
    DzialT->BeforeDelete = handler(this, &Departments::DzialTBeforeDelete);
    DzialT->AfterPost = DzialT->AfterDelete = [this](TDataSet &) { LkDzialT->Requery(); };
    LkDzialT->BeforeOpen = handler(this, &Departments::LkDzialTBeforeOpen);
    // A new department has no number yet that its details could name.
    SK_DzialT->BeforeInsert = ST_DzialT->BeforeInsert = [this](TDataSet &) {
        if (DzialT->State() == TDataSetState::Insert)
            throw AbortException();
    };
}

void Departments::LkDzialTBeforeOpen() {
    upgradeDepartments(*LkDzialT);
    LkDzialT->RFilter = DzialT->RFilter;
}

void Departments::DzialTAfterOpen() {
    for (RADOTable *table : {BDM->TreeT, SK_DzialT, ST_DzialT, LkDzialT})
        table->Reopen();
}

void Departments::DzialTNewRecord() {
    DzialT[u"Strukt"].SetAsInteger(departmentLevel);
    DzialT[u"RemoteRCP"].SetAsBoolean(true);
}

void Departments::DzialTBeforeDelete() {
    const TableWalk all(*BDM->TreeT);
    while (BDM->TreeT->Locate(u"X_IDDZ"_s, DzialT[u"X_I"].AsInteger(), {}, true))
        BDM->TreeT->Delete();
}
