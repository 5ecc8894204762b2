#include "benefits/registers/lump_sums.h"

#include "foundation/dates/calendar_dates.h"
#include "hr/administration_module.h"
#include "payroll/system_fields/kind_names.h"
#include "personnel/detail_rows.h"
#include "personnel/personnel_module.h"
#include "tables/description/field_rules.h"
#include "tables/description/upkeep.h"
#include "tables/rows_by_sql.h"

using namespace Qt::StringLiterals;

namespace {

enum LumpSumKind { clothing, laundry, privateCar };
enum LumpSumUnit { zlotys, kilometres };

constexpr std::pair<QStringView, QStringView> carColumns[] = {
    {u"MARKA", u"Marka"}, {u"NR_REJ", u"Nr_rejestracyjny"}, {u"POJ_SKOKOWA", u"Pojemnosc_skokowa"}};

} // namespace

LumpSums::LumpSums() {
    const auto refuseWhenClosed = [this](TDataSet &) {
        BDM->abortWhenClosed(u"Ryczalty"_s, *RyczaltT, u"OD");
    };
    RyczaltT->BeforeOpen = handler(this, &LumpSums::RyczaltTBeforeOpen);
    RyczaltT->BeforePost = RyczaltT->BeforeDelete = refuseWhenClosed;
    RyczaltT->AfterPost = [this](TDataSet &) {
        PDM->ValidateZatr(RyczaltT[u"OD"].AsDateTime(), RyczaltT[u"DO"].AsDateTime());
    };
    // The contract's period is that of the lump sum until somebody enters another.
    for (const auto &[from, to] : {std::pair{u"OD"_s, u"DO"_s}, {u"UMOWAOD"_s, u"UMOWADO"_s}}) {
        TField &first = RyczaltT->FieldByName(from), &last = RyczaltT->FieldByName(to);
        first.OnValidate = last.OnValidate = [&first, &last](TField &) {
            ValidateDateFromTo(first.AsDateTime(), last.AsDateTime());
        };
    }
    for (const auto &[own, ofContract] : {std::pair{u"OD"_s, u"UMOWAOD"_s}, {u"DO"_s, u"UMOWADO"_s}})
        RyczaltT->FieldByName(own).OnChange = [&contract = RyczaltT->FieldByName(ofContract)](TField &date) {
            if (contract.AsDateTime() == 0)
                setWhenOther(contract, date.Value());
        };
    RyczaltT[u"RODZAJ"].OnChange = RyczaltT[u"X_ISamochod"].OnChange =
        handler(this, &LumpSums::takeTermsOfLumpSum);
}

void LumpSums::RyczaltTBeforeOpen() {
    if (PDM) // a module that is made opens the tables that hang on its own
        PDM->SamochodT->Reopen();
    if (upkeep::addColumn(*RyczaltT, u"UMOWAOD") && upkeep::addColumn(*RyczaltT, u"UMOWADO"))
        changeRows(u"UPDATE RYCZALTY SET [UMOWAOD]=[OD], [UMOWADO]=[DO]"_s);
    upkeep::addColumns(*RyczaltT);
    nameKindsAfterFields(*RyczaltT);
}

void LumpSums::takeTermsOfLumpSum() {
    const int kind = RyczaltT[u"RODZAJ"].AsInteger();
    if (kind == clothing || kind == laundry)
        setWhenOther(RyczaltT[u"JEDNOSTKA"], zlotys);
    if (kind != privateCar) {
        for (const auto &[column, ofCar] : carColumns)
            RyczaltT->FieldByName(column).Clear();
        return;
    }
    setWhenOther(RyczaltT[u"JEDNOSTKA"], kilometres);
    const ModuleTable cars = PDM->SamochodT;
    const DetailRows all(*cars, u"X_I"_s);
    const auto *chosen = all.first(
        [id = RyczaltT[u"X_ISamochod"].AsInteger()](const auto &car) { return car[u"X_I"].toInt() == id; });
    // Who has chosen none means the one on which the register of cars stands.
    for (const auto &[column, ofCar] : carColumns)
        RyczaltT->FieldByName(column).SetValue(chosen ? chosen->valueByName(ofCar)
                                                      : cars->FieldByName(ofCar).Value());
}
