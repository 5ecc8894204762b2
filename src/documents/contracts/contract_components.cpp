#include "documents/contracts/contract_components.h"

#include "hr/administration_module.h"
#include "hr/registers/approval_stamp.h"
#include "payroll/pay_component_module.h"
#include "personnel/contracts/pay_item_fields.h"
#include "personnel/contracts/pay_rights.h"
#include "personnel/personnel_module.h"
#include "tables/host_rows.h"
#include "tables/table_walk.h"

using namespace Qt::StringLiterals;

namespace {

ContractPayItem payItemInSlot(int slot) {
    const PayItem fields = payItem(*PDM->UmPracaT, slot);
    return {.component = MmDM->component(fields.component.AsInteger()),
            .given = fields.given.AsFloat(),
            .computed = fields.computed.AsCurrency()};
}

} // namespace

std::vector<ContractPayItem> payItemsOfContract() {
    std::vector<ContractPayItem> items;
    for (int slot = 1; slot <= payItemCount(*PDM->UmPracaT); ++slot)
        items.push_back(payItemInSlot(slot));
    return items;
}

QString SkladnikWartosc(int Index, wwwzOps Kind) {
    const ContractPayItem item = payItemInSlot(Index);
    if (!item.component || !maySeePayOf(*PDM->UmPracaT))
        return {};
    return Kind == wwwzZadany
               ? payValueText(item.given, ComponentValueType(item.component->Typ_pola_Wz),
                              item.component->Prec)
               : payValueText(item.computed.toDouble(), ComponentValueType(item.component->Typ_pola_Ww),
                              item.component->Prec);
}

TagText ListaSkladnikowUmowy(PayComponentsToList which) {
    if (!maySeePay())
        return {};
    const std::vector<ContractPayItem> items = payItemsOfContract();
    std::vector<ContractPayItem> previous;
    PayItemList list{
        .items = items, .withDescriptions = which.UseDescription, .withValues = maySeePayOf(*PDM->UmPracaT)};
    if (which.OnlyChanged) {
        readPreviousTerms([&] { previous = payItemsOfContract(); });
        list.previous = previous;
    }
    return TagText::markup(payItemTable(list));
}

void readPreviousTerms(const std::function<void()> &read) {
    RADOTable &contracts = *PDM->UmPracaT;
    refuseUnsavedRow(contracts);
    const TableWalk walk(contracts, {.order = u"X_IAktZatrudnienie;OkresOd;X_I"_s});
    if (contracts.IsEmpty())
        return;
    const int current = contracts[u"X_I"].AsInteger();
    do
        contracts.Prior();
    while (!contracts.Bof() && contracts[u"Status"].AsInteger() != statusApproved);
    if (contracts.Bof())
        contracts.Locate(u"X_I"_s, current);
    read();
}

QString SkladnikDoNaliczenWartosc(int Index) {
    constexpr int decimals = 2;
    const RADOTable &data = *BDM->DoNaliczT;
    const auto component = MmDM->component(numberedField(data, u"X_ISkl%1", Index).AsInteger());
    return component ? payValueText(numberedField(data, u"Skl%1", Index).AsFloat(),
                                    ComponentValueType(component->Typ_pola_Wz), decimals)
                     : QString();
}
