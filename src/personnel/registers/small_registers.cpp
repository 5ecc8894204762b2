#include "personnel/registers/small_registers.h"

#include "foundation/main_var.h"
#include "hr/administration_module.h"
#include "tables/description/upkeep.h"
#include "tables/new_row.h"
#include "tables/rows_by_sql.h"

using namespace Qt::StringLiterals;

SmallRegisters::SmallRegisters() {
    ObowObrT->OnNewRecord =
        newRow({.usually = [this](TDataSet &) { ObowObrT[u"Stosunek_do_obow_obrony"].SetAsInteger(0); }});
    SamochodT->BeforeOpen = handler(this, &SmallRegisters::SamochodTBeforeOpen);
    SamochodT->OnNewRecord =
        newRow({.usually = [this](TDataSet &) { SamochodT[u"Pojemnosc_skokowa"].SetAsInteger(0); }});
    BadaniaT->BeforeOpen = handler(this, &SmallRegisters::BadaniaTBeforeOpen);
    BadaniaT->OnNewRecord =
        newRow({.usually = [](TDataSet &examination) { examination[u"Rodzaj"].SetAsInteger(0); },
                .always = handler(this, &SmallRegisters::BadaniaTNewRecord)});
}

// Older databases have exactly one row for each employee, with or without a car.
void SmallRegisters::SamochodTBeforeOpen() {
    if (!upkeep::addColumn(*SamochodT, u"X_I"))
        return;
    SamochodT->DropPrimaryKey();
    SamochodT->AddPrimaryKey(u"X_I"_s);
    changeRows(u"DELETE FROM SAMOCHOD WHERE [Nr_rejestracyjny] IS NULL AND [Marka] IS NULL"_s);
}

void SmallRegisters::BadaniaTBeforeOpen() {
    if (upkeep::addColumn(*BadaniaT, u"Data_skierow"))
        changeRows(u"UPDATE BADANIA SET [Data_skierow]=[Data_badan]"_s);
    BDM->RodzajeBadanT->Reopen();
    if (const TSI kinds = BDM->examinationKinds(); !kinds.Texts.isEmpty())
        BadaniaT->SetSmallIntValTables(kinds.FieldName, kinds.Texts, kinds.Values);
}

void SmallRegisters::BadaniaTNewRecord() {
    BadaniaT[u"Data_skierow"].SetAsDateTime(MainVar::mainCurDate);
    BadaniaT[u"X_IZestawBadan"].SetAsInteger(BDM->DajZestawBadanWgAktualnegoStanowiska(MainVar::mainCurDate));
}
