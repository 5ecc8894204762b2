#include "personnel/civil_contracts/contract_costs.h"

#include "hr/administration_module.h"
#include "personnel/personnel_module.h"
#include "platform/system/finally.h"
#include "tables/description/field_rules.h"
#include "tables/past_rights.h"
#include "tables/row_by_key.h"
#include "tables/table_walk.h"
#include "worktime/worktime_module.h"

using namespace Qt::StringLiterals;

ContractCost::ContractCost(const RADOTable &contract)
    : keyColumn(&contract == PDM->UmZlecT ? u"X_I_UZ"_s : u"X_I_UD"_s),
      contractId(contract[u"X_I"].AsInteger()), contractRegister(contract[u"X_IRejestr"].AsInteger()),
      order(contract[u"X_IZlec"].AsInteger()), from(contract[u"Data_rozpoczecia_pracy"].AsDateTime()),
      to(contract[u"Data_zakonczenia_pracy"].AsDateTime()), amount(contract[u"Kwota"].AsCurrency()) {}

bool ContractCost::isInOpenPeriod() const { return BDM->DostepnaData(u"Koszty"_s, false, from, false); }

void ContractCost::book() const {
    const int kind = valueByKey(u"SELECT [X_IRodzKoszt] FROM RejestrUZ"_s, contractRegister).toInt();
    if (kind <= 0)
        return;
    RADOTable &costs = *dtmTabele->tblKoszty;
    const PastRights rights(costs);
    const TableWalk allRows(costs);
    costs.Locate(keyColumn, contractId, {}, true) ? costs.Edit() : costs.Insert();
    const Finally leaveNothingHalfDone([&] { costs.Cancel(); });
    costs.FieldByName(keyColumn).SetAsInteger(contractId);
    costs[u"OD_DATY"].SetAsDateTime(from);
    costs[u"DO_DATY"].SetValue(dateOrNull(to));
    costs.FieldByName(u"KWOTA%1"_s.arg(kind)).SetAsCurrency(amount);
    costs.FieldByName(u"PROCENT%1"_s.arg(kind)).SetAsFloat(amount.toDouble());
    costs[u"X_I_ZLEC"].SetAsInteger(order);
    costs[u"X_I_DZIALU"].SetAsInteger(PDM->ZatrT[u"X_IDzial"].AsInteger());
    costs[u"X_I_ODDZIALU"].SetAsInteger(PDM->ZatrT[u"X_IOddzial"].AsInteger());
    costs[u"X_I_ZESPOLU"].SetAsInteger(PDM->ZatrT[u"X_IZespol"].AsInteger());
    costs[u"X_I_JEDNOSTKI"].SetAsInteger(PDM->ZatrT[u"X_IJednostka"].AsInteger());
    costs.Post();
}

void ContractCost::remove() const {
    RADOTable &costs = *dtmTabele->tblKoszty;
    const PastRights rights(costs);
    const TableWalk allRows(costs);
    if (costs.Locate(keyColumn, contractId, {}, true))
        costs.Delete();
}
