/*
 * Turns a row of the component table into a ComponentDefinition, answers questions about its
 * codes, and keeps a whole set of components with indexes made once. ofRow copies columns to
 * members by tables of pairs, so a further column needs a member and an entry in the table for its
 * type. ComponentDefinitions walks its list in the constructor to fill the lookup by id, the sets
 * of base codes and the lists by kind of engagement; from then on the content is constant, and
 * copies of the object share it.
 */
#include "payroll/components/component_definition.h"

#include "platform/dataset/dataset.h"

namespace {

using Definition = ComponentDefinition;

template <typename Value>
struct ComponentColumn {
    WrittenName name;
    // A pointer to member, so that one loop in ofRow can fill all members of a type.
    Value Definition::*member;
};

constexpr ComponentColumn<QString> textColumns[] = {
    {u"Nazwa", &Definition::Nazwa},
    {u"Nazwa_WZ", &Definition::Nazwa_WZ},
    {u"Opis", &Definition::Opis},
    {u"Definicja", &Definition::Definicja},
    {u"Definicja1", &Definition::Definicja1},
    {u"Definicja2", &Definition::Definicja2},
};

constexpr ComponentColumn<int> codeColumns[] = {
    {u"X_I", &Definition::X_I},
    {u"X_J", &Definition::X_J},
    {u"Kod_RSK", &Definition::Kod_RSK},
    {u"Kod_POB", &Definition::Kod_POB},
    {u"X_IAngaz", &Definition::X_IAngaz},
    {u"Kod_WDN", &Definition::Kod_WDN},
    {u"Kod_USR", &Definition::Kod_USR},
    {u"Kod_POL", &Definition::Kod_POL},
    {u"Kod_GPL", &Definition::Kod_GPL},
    {u"Kod_POC", &Definition::Kod_POC},
    {u"Kod_POU", &Definition::Kod_POU},
    {u"Kod_POP", &Definition::Kod_POP},
    {u"Kod_PON", &Definition::Kod_PON},
    {u"Kod_POZ", &Definition::Kod_POZ},
    {u"Kod_POS", &Definition::Kod_POS},
    {u"Kod_WPC", &Definition::Kod_WPC},
    {u"Kod_WPU", &Definition::Kod_WPU},
    {u"Kod_WPE", &Definition::Kod_WPE},
    {u"Kod_WPN", &Definition::Kod_WPN},
    {u"Kod_WPZ", &Definition::Kod_WPZ},
    {u"Kod_WPO", &Definition::Kod_WPO},
    {u"Kod_WRW", &Definition::Kod_WRW},
    {u"Kod_WRP", &Definition::Kod_WRP},
    {u"Kod_WRD", &Definition::Kod_WRD},
    {u"Kod_WDW", &Definition::Kod_WDW},
    {u"Kod_WKO", &Definition::Kod_WKO},
    {u"Kod_WZB", &Definition::Kod_WZB},
    {u"Kod_WKW", &Definition::Kod_WKW},
    {u"Kod_WZK", &Definition::Kod_WZK},
    {u"Kod_KOR", &Definition::Kod_KOR},
    {u"Kod_KOR2", &Definition::Kod_KOR2},
    {u"Kod_KORZB", &Definition::Kod_KORZB},
    {u"Kod_ZUS", &Definition::Kod_ZUS},
    {u"Kod_NK", &Definition::Kod_NK},
    {u"Kod_NGU", &Definition::Kod_NGU},
    {u"Kod_SODOff", &Definition::Kod_SODOff},
    {u"Kod_26", &Definition::Kod_26},
    {u"Kod_P40", &Definition::Kod_P40},
    {u"Kod_P8C", &Definition::Kod_P8C},
    {u"Kod_P8S", &Definition::Kod_P8S},
    {u"Kod_PR", &Definition::Kod_PR},
    {u"Kod_RW", &Definition::Kod_RW},
    {u"Kod_Z3", &Definition::Kod_Z3},
    {u"Kod_P11Zagr", &Definition::Kod_P11Zagr},
    {u"Typ_pola_Wz", &Definition::Typ_pola_Wz},
    {u"Typ_pola_Ww", &Definition::Typ_pola_Ww},
    {u"Prec", &Definition::Prec},
    {u"Link_SYS", &Definition::Link_SYS},
    {u"DD", &Definition::DD},
};

constexpr ComponentColumn<bool> flagColumns[] = {
    {u"Aktywny", &Definition::Aktywny}, {u"Hidden", &Definition::Hidden},
    {u"PE", &Definition::PE},           {u"DL", &Definition::DL},
    {u"DP", &Definition::DP},           {u"DLWZ", &Definition::DLWZ},
    {u"DPWZ", &Definition::DPWZ},       {u"BoldPrint", &Definition::BoldPrint},
    {u"D_Opis", &Definition::D_Opis},
};

// In the order of kodOps, from kodPOB.
constexpr int Definition::*codesByOperation[] = {
    &Definition::Kod_POB, &Definition::Kod_WRW, &Definition::Kod_WPN, &Definition::Kod_WPU,
    &Definition::Kod_WPC, &Definition::Kod_WPO, &Definition::Kod_WPZ, &Definition::Kod_WRP,
    &Definition::Kod_WRD, &Definition::Kod_WPE, &Definition::Kod_RSK, &Definition::Kod_PR,
    &Definition::Kod_P8C, &Definition::Kod_Z3,  &Definition::Kod_WDW, &Definition::Kod_RW,
    &Definition::Kod_26,
};
// Ties the length of the table to the last operation, so that one added before kod26 without an
// entry here does not compile. Entries in the wrong order are not noticed.
static_assert(std::size(codesByOperation) == kod26);

// Bit n-1 stands for number n: bits 5 (binary 101) belong to 1 and 3, not to 2. Number 0 asks for
// no bits at all. The range is checked before the shift, so a number below 0 or above most gives
// false and never a shift by a wrong count.
bool belongsTo(int bits, int number, int most) {
    if (number == 0)
        return bits == 0;
    return number >= 1 && number <= most && (bits >> (number - 1) & 1) != 0;
}

} // namespace

ComponentDefinition ComponentDefinition::ofRow(const TDataSet &row) {
    ComponentDefinition component;
    for (const auto &[name, member] : textColumns)
        component.*member = row[name].AsString();
    for (const auto &[name, member] : codeColumns)
        component.*member = row[name].AsInteger();
    for (const auto &[name, member] : flagColumns)
        component.*member = row[name].AsBoolean();
    // Found once here, so that users of the definition need not search the formulas. The search
    // minds letter case.
    for (const QString &formula : {component.Definicja, component.Definicja1, component.Definicja2})
        component.seeksGoal |= formula.contains(u"calcgl(");
    return component;
}

int ComponentDefinition::code(kodOps which) const {
    // The range check guards the index: kodNone and whatever else lies outside the table give 0.
    return which >= kodPOB && which <= kod26 ? this->*codesByOperation[which - kodPOB] : 0;
}

// Bits above mostEngagementKinds cannot be asked for by number, but any of them makes the answer
// for 0 false.
bool ComponentDefinition::PobieracDaneZAngazu(int iAngaz) const {
    return belongsTo(Kod_POB, iAngaz, mostEngagementKinds);
}

bool ComponentDefinition::ZGrupyDanychDoNalicz(int iGrupa) const {
    return belongsTo(Kod_WDN, iGrupa, mostCalculationGroups);
}

bool ComponentDefinition::SklWchodziDoZbiorowki(int iZbiorowki) const {
    return belongsTo(Kod_WZB, iZbiorowki, mostSummaries);
}

bool ComponentDefinition::SklWchodziDoWynagrodzenia(int iWynagrodzenia) const {
    return belongsTo(Kod_WKW, iWynagrodzenia, mostPayCards);
}

bool ComponentDefinition::SklWchodziDoZestKoszt(int iZestawienia) const {
    return belongsTo(Kod_WZK, iZestawienia, mostCostStatements);
}

ComponentDefinitions::ComponentDefinitions(std::vector<ComponentDefinition> components) {
    Content all{.components = std::move(components)};
    for (const ComponentDefinition &component : all.components) {
        // The place is an index, not a pointer, so it stays right when the content is moved below.
        // Of two components with the same X_I, emplace keeps the first.
        all.placeOfId.emplace(component.X_I, size_t(&component - all.components.data()));
        // Codes outside 1 to 29 are left out, as they have no bit in the set.
        if (isBaseCode(component.Kod_WPU))
            all.leaveCodes.set(size_t(component.Kod_WPU));
        if (isBaseCode(component.Kod_WPE))
            all.equivalentCodes.set(size_t(component.Kod_WPE));
        // A component with X_IAngaz 2 enters lists 0 and 2; one with 0 enters every list; one with
        // a kind out of range enters only list 0. The ids keep the order of the components.
        for (int kind = 0; kind <= mostEngagementKinds; ++kind)
            if (kind == 0 || component.X_IAngaz == 0 || component.X_IAngaz == kind)
                all.ofEngagement[size_t(kind)].push_back(component.X_I);
    }
    content = std::make_shared<const Content>(std::move(all));
}

// The pointer leads into the shared content, which is why a copy of this object is enough to keep
// it valid.
const ComponentDefinition *ComponentDefinitions::find(int id) const {
    const auto found = content->placeOfId.find(id);
    return found == content->placeOfId.end() ? nullptr : &content->components[found->second];
}
