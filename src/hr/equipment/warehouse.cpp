#include "hr/equipment/warehouse.h"

#include "foundation/lib_general.h"
#include "foundation/main_var.h"
#include "hr/equipment/period_fields.h"
#include "personnel/employees/full_names.h"
#include "personnel/personnel_module.h"
#include "tables/rows_by_sql.h"

using namespace Qt::StringLiterals;
using namespace MainVar;

namespace {

void beginDelivery(TDataSet &delivery) {
    delivery[u"X_IZatrudnienia"].SetAsInteger(0);
    delivery[u"Ilosc"].SetAsInteger(0);
    delivery[u"Data_wydania"].SetAsDateTime(mainCurDate);
}

void computeBalance(TDataSet &row) {
    const int issued = row[u"Ilosc"].AsInteger(), delivered = row[u"Ilosc_dost"].AsInteger();
    const Money price = row[u"Cena"].AsCurrency();
    row[u"Wartosc"].SetAsCurrency(price * issued);
    row[u"Wartosc_dost"].SetAsCurrency(price * delivered);
    row[u"_Ilosc"].SetAsInteger(delivered - issued);
    row[u"_Wartosc"].SetAsCurrency(price * (delivered - issued));
}

// Only a row that has added to the stock can leave too little behind.
void refuseNegativeStock(TDataSet &row) {
    const int added = row[u"Ilosc_dost"].AsInteger() - row[u"Ilosc"].AsInteger();
    if (added > 0 && Warehouse::Magazyn_DostepnaIlosc(
                         row[u"X_IWyposazenia"].AsInteger(), row[u"X_IWarCechy1"].AsInteger(),
                         row[u"X_IWarCechy2"].AsInteger(), row[u"X_IWarCechy3"].AsInteger()) < added)
        Lib::RaiseException(u"Nie można skasować pozycji, spowoduje to powstanie ujemnego salda."_s);
}

} // namespace

Warehouse::Warehouse() {
    MagazynT->BeforeOpen = handler(this, &Warehouse::readEmployees);
    MagazynT->OnNewRecord = beginDelivery;
    MagazynT->OnCalcFields = [this](TDataSet &row) {
        computeBalance(row);
        row[u"NazwiskoImie"].SetAsString(employeeOf(row[u"X_IZatrudnienia"].AsInteger()));
    };
    MagazynT->BeforeDelete = refuseNegativeStock;
    bindPeriods(*MagazynT);
}

void Warehouse::readEmployees() {
    employees.clear();
    if (mainFieldEncryption)
        AktPracQ->SetSQL(u"SELECT %1 AS NazwiskoImie, B.[X_I] FROM PRACOWNK A, HISTORIA B "
                         u"WHERE A.[X_I]=B.[X_IPracownik]"_s.arg(decodedFullName(*PDM->PracownikT)));
    AktPracQ->Close();
    AktPracQ->Open();
    for (; !AktPracQ->Eof(); AktPracQ->Next())
        employees.emplace((*AktPracQ)[u"X_I"].AsInteger(), (*AktPracQ)[u"NazwiskoImie"].AsString());
}

QString Warehouse::employeeOf(int employment) {
    if (employment < 1)
        return {};
    const auto [employee, isNew] = employees.try_emplace(employment);
    if (isNew) // employed after the opening
        employee->second =
            selectValue(AktPracQ->SQL() + u" AND B.[X_I]=:Employment"_s, {{u"Employment"_s, employment}})
                .toString();
    return employee->second;
}
