/*
 * Connects the pay fields of UmPracaT with texts, in both directions, by the definition of the
 * component that each item names. The constructor installs the handlers once for all item numbers,
 * and they look up the component at each call, so they follow the current row. The working time is
 * put into words on request.
 */
#include "personnel/contracts/contract_texts.h"

#include "payroll/components/value_texts.h"
#include "payroll/pay_component_module.h"
#include "personnel/contracts/pay_item_fields.h"
#include "personnel/contracts/pay_rights.h"

ContractTexts::ContractTexts() {
    for (int number = 1; number <= mostPayItems; ++number) {
        const PayItem item = payItem(*UmPracaT, number);
        // Keeps a reference to the field, not its value, so a later call sees the component of the
        // row that is then current.
        const auto definition = [&component = item.component] {
            return MmDM->component(component.AsInteger());
        };
        const auto showAs = [&](int ComponentDefinition::*type) {
            return [=, this](TField &value, QString &text, bool) {
                const auto component = definition();
                text = component && !hidesPay()
                           ? componentValueText(value.AsFloat(), ComponentValueType((*component).*type),
                                                component->Prec)
                           : QString();
            };
        };
        item.given.OnGetText = showAs(&ComponentDefinition::Typ_pola_Wz);
        item.computed.OnGetText = showAs(&ComponentDefinition::Typ_pola_Ww);
        item.given.OnSetText = [=](TField &given, const QString &text) {
            const auto component = definition();
            // Without a component, or when the text yields no value, the field keeps what it had.
            if (const auto value = component
                                       ? typedComponentValue(text, ComponentValueType(component->Typ_pola_Wz))
                                       : std::nullopt)
                given.SetAsFloat(*value);
        };
    }
}

bool ContractTexts::hidesPay() const { return UmPracaT[u"Manager"].AsBoolean() && !maySeeManagersPay(); }

QString ContractTexts::WymiarCzasuPracy(double _L, double _M, etoOps _EtatOkres, wcpOps mode,
                                        bool UpraszczajEtat) const {
    const WorkingTime own = workingTimeOf(*UmPracaT);
    if (own.denominator == 0)
        return {};
    // In mode wcpUmowa the _L and _M passed in are ignored in favour of the contract's own
    // figures.
    return workingTimeText(mode == wcpUmowa ? own : WorkingTime{_L, _M}, _EtatOkres, mode, UpraszczajEtat);
}
