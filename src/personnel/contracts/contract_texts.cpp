#include "personnel/contracts/contract_texts.h"

#include "foundation/main_var.h"
#include "main/r_data.h"
#include "payroll/pay_component_module.h"
#include "personnel/contracts/pay_item_fields.h"
#include "platform/system/format_number.h"

using namespace Qt::StringLiterals;

namespace {

enum class ItemType { amount, quantity, percentage, yesOrNo }; // Typ_pola_Wz, Typ_pola_Ww

// A number that is 0 is left blank.
QString payItemText(double value, ItemType type, int decimalsOfAmount) {
    const auto withDecimals = [&](const QString &decimals) {
        return formatFloat(u"###########0,.%1;-###########0,.%1;#"_s.arg(decimals), value);
    };
    switch (type) {
    case ItemType::amount:
        return decimalsOfAmount >= 1 && decimalsOfAmount <= 4 ? withDecimals(QString(decimalsOfAmount, u'0'))
                                                              : QString();
    case ItemType::quantity:
        return withDecimals(u"######"_s);
    case ItemType::percentage:
        return withDecimals(u"####"_s);
    case ItemType::yesOrNo:
        return value > 0 ? u"Tak"_s : u"Nie"_s;
    }
    return {};
}

std::optional<double> typedPayValue(QString text, ItemType type) {
    if (type == ItemType::yesOrNo)
        return text == u"Tak" || text == u"1" ? 1 : 0;
    if (type < ItemType::amount || type > ItemType::yesOrNo)
        return {};
    // Also the blank that stands between the thousands of a text as it was shown.
    return readFloat(text.removeIf([](QChar each) { return each.isSpace(); })).value_or(0);
}

} // namespace

ContractTexts::ContractTexts() {
    for (int number = 1; number <= mostPayItems; ++number) {
        const PayItem item = payItem(*UmPracaT, number);
        const auto definition = [&component = item.component] {
            return MmDM->component(component.AsInteger());
        };
        const auto showAs = [&](int ComponentDefinition::*type) {
            return [=, this](TField &value, QString &text, bool) {
                const auto component = definition();
                text = component && !hidesPay()
                           ? payItemText(value.AsFloat(), ItemType((*component).*type), component->Prec)
                           : QString();
            };
        };
        item.given.OnGetText = showAs(&ComponentDefinition::Typ_pola_Wz);
        item.computed.OnGetText = showAs(&ComponentDefinition::Typ_pola_Ww);
        item.given.OnSetText = [=](TField &given, const QString &text) {
            const auto component = definition();
            if (const auto value =
                    component ? typedPayValue(text, ItemType(component->Typ_pola_Wz)) : std::nullopt)
                given.SetAsFloat(*value);
        };
    }
}

bool ContractTexts::hidesPay() const {
    return UmPracaT[u"Manager"].AsBoolean() &&
           !RDM->RightsT->Lookup(u"X_I"_s, MainVar::mainUserRights, u"RP_UPM"_s).toBool();
}

QString ContractTexts::WymiarCzasuPracy(double _L, double _M, etoOps _EtatOkres, wcpOps mode,
                                        bool UpraszczajEtat) const {
    const WorkingTime own = {UmPracaT[u"Etat_licznik"].AsFloat(), UmPracaT[u"Etat_mianownik"].AsFloat(),
                             HoursOf(UmPracaT[u"Etat_okres"].AsInteger())};
    if (own.denominator == 0)
        return {};
    return workingTimeText(mode == wcpUmowa ? own : WorkingTime{_L, _M}, _EtatOkres, mode, UpraszczajEtat);
}
