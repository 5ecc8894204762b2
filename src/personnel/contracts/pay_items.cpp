/*
 * Fills the numbered item columns of a contract, or of a row for calculations, from the list of
 * pay components. The public methods differ in whose values stay and what becomes of surplus
 * items; rebuildItems does the writing for them, apart from the refresh of names alone. A change
 * of X_IAngaz or X_AngDyn starts a rebuild through the events set in the constructor. The methods
 * at the end look up the basic pay of schools in the grid and put it into its item.
 */
#include "personnel/contracts/pay_items.h"

#include "foundation/messages.h"
#include "hr/administration_module.h"
#include "payroll/pay_component_module.h"
#include "personnel/contracts/pay_item_fields.h"
#include "personnel/contracts/terms_of_day.h"
#include "platform/system/finally.h"
#include "tables/description/field_rules.h"
#include "tables/quiet_change.h"

#include <QScopedValueRollback>

#include <algorithm>
#include <map>

using namespace Qt::StringLiterals;

namespace {

constexpr int dynamicAgreement = -1; // in X_IAngaz

struct ItemColumns {
    int capacity;
    QStringView name;
    std::vector<QStringView> values;
};
const ItemColumns contractItems = {mostPayItems, u"X_%1Nazwa", {u"X_%1Zadany", u"X_%1Wyliczony"}};
const ItemColumns calculationItems = {50, u"%1Nazwa", {u"Skl%1"}};

struct Rebuilding {
    enum { none, first, last } kept; // whose values a component gets that was an item, maybe several times
    bool writesNames = true;
    bool clearsSurplus = false; // the components of the items beyond the last one
    QStringView tooMany = {};   // the error when there is no room; without one the rest is left out
};

// Gives the values of each component now in the row, in the order of columns.values. Where
// component 5 stands in items 1 and 3 with 100 and 200, it gets 100 without last and 200 with it.
std::map<int, std::vector<Variant>> valuesByComponent(const TDataSet &row, const ItemColumns &columns,
                                                      bool last) {
    std::map<int, std::vector<Variant>> kept;
    for (int number = 1; number <= std::min(row[u"X_SkladnikCount"].AsInteger(), columns.capacity);
         ++number) {
        std::vector<Variant> &values = kept[numberedField(row, u"X_ISkl%1", number).AsInteger()];
        if (!values.empty() && !last)
            continue;
        values.clear();
        for (const QStringView pattern : columns.values)
            values.push_back(numberedField(row, pattern, number).Value());
    }
    return kept;
}

// Rewrites the items in place from number 1, so the old values have to be collected before the
// first write. A component that no longer belongs loses its values.
void rebuildItems(TDataSet &row, const ItemColumns &columns, const Rebuilding &how,
                  const std::function<bool(const ComponentDefinition &)> &belongs) {
    std::map<int, std::vector<Variant>> kept;
    if (how.kept != Rebuilding::none)
        kept = valuesByComponent(row, columns, how.kept == Rebuilding::last);
    int count = 0;
    // Runs on every way out, the exception for too many items included, so the count matches the
    // items written.
    const Finally counted([&] { row[u"X_SkladnikCount"].SetAsInteger(count); });
    // Declared after counted and so undone before it: AutoCalcFields has its former value again
    // when the count is written, while the many writes of the loop go without it.
    const QScopedValueRollback onlyAtTheEnd(row.AutoCalcFields, false);
    for (const ComponentDefinition &component : MmDM->components()) {
        if (!belongs(component))
            continue;
        // Tested before the number goes up: 20 components fit a contract, the 21st is one too
        // many.
        if (count == columns.capacity) {
            if (how.tooMany.isEmpty())
                break;
            throw Exception(how.tooMany.toString());
        }
        numberedField(row, u"X_ISkl%1", ++count).SetAsInteger(component.X_I);
        if (how.writesNames)
            numberedField(row, columns.name, count).SetAsString(component.Nazwa);
        // A component that was no item gets an empty entry here; its missing values are written as
        // 0, so no value of the item that had this number before stays behind.
        std::vector<Variant> &values = kept[component.X_I];
        values.resize(columns.values.size());
        for (size_t i = 0; i < values.size(); ++i)
            numberedField(row, columns.values[i], count)
                .SetValue(values[i].isNull() ? Variant(0) : values[i]);
    }
    // With 12 items in a contract this sets the components of 13 to 20 to 0; their names and
    // values stay in the row.
    for (int number = count + 1; how.clearsSurplus && number <= columns.capacity; ++number)
        numberedField(row, u"X_ISkl%1", number).SetAsInteger(0);
}

void rebuildContractItems(TDataSet &contract, const Rebuilding &how) {
    rebuildItems(contract, contractItems, how,
                 [agreement = contract[u"X_IAngaz"].AsInteger()](const auto &component) {
                     return component.PobieracDaneZAngazu(agreement);
                 });
}

void rebuildCalculationItems(const Rebuilding &how) {
    RADOTable &data = *BDM->DoNaliczT;
    changeQuietly(data, [&] {
        rebuildItems(data, calculationItems, how,
                     [group = data[u"X_IGrupaDN"].AsInteger()](const auto &component) {
                         return MmDM->PobieracDaneZDanychDoNaliczen(component, group);
                     });
    });
}

// Empty where the grid has no such place.
QString columnOfPayGrid(int group, const TDataSet &contract) {
    constexpr int teacherLevels = 4, categories = 18;
    const auto within = [](int code, int count) { return code >= 0 && code < count; };
    // The codes count from 0 and the columns from 1: qualification 0 with grade 3 is TN14,
    // category 17 is AO18.
    const int qualification = contract[u"Kwalifikacje"].AsInteger(),
              grade = contract[u"Stopien_awansu_zawodowego"].AsInteger(),
              category = contract[u"Kategoria_zaszeregowania"].AsInteger();
    if (group == SchoolStaff::teachers && within(qualification, teacherLevels) &&
        within(grade, teacherLevels))
        return u"TN%1%2"_s.arg(qualification + 1).arg(grade + 1);
    if ((group == SchoolStaff::administration || group == SchoolStaff::service) &&
        within(category, categories))
        return u"AO%1"_s.arg(category + 1);
    return {};
}

// Pay of any of its places, today's or a former one, wasn't agreed: it follows the grid.
bool isFromPayGrid(Money pay) {
    return std::ranges::any_of(*MmDM->parameterSets(), [pay](const ParameterSet &set) {
        return std::ranges::any_of(*set.columns, [&](const auto &column) {
            const auto &[name, place] = column;
            return (name.startsWith(u"TN") || name.startsWith(u"AO")) && set.amounts[place] == pay;
        });
    });
}

} // namespace

PayItems::PayItems() {
    // DisableAngazChange is set by takeTerms, which copies the agreement together with its items
    // and must not have them rebuilt in between.
    UmPracaT[u"X_IAngaz"].OnChange = [this](TField &agreement) {
        if (!DisableAngazChange && agreement.AsInteger() != dynamicAgreement)
            SetWynagrodzenieItems(swiKeepValues);
    };
    UmPracaT[u"X_AngDyn"].OnChange =
        withEventsOn([this](TField &dynamic) { UmPracaTX_AngDynChange(dynamic); });
    // Has to come last, as it puts a step before the handler of X_IAngaz; setting that handler
    // afterwards would drop the step.
    watchTypedTerms(*UmPracaT);
}

void PayItems::UmPracaTX_AngDynChange(const TField &dynamic) {
    if (UmPracaT->State() != TDataSetState::Edit)
        return;
    // Switching on opens all 20 items. Switching off leaves agreement 0 and no items, and the
    // rebuild below then returns at once.
    UmPracaT[u"X_IAngaz"].SetAsInteger(dynamic.AsBoolean() ? dynamicAgreement : 0);
    UmPracaT[u"X_SkladnikCount"].SetAsInteger(dynamic.AsBoolean() ? mostPayItems : 0);
    SetWynagrodzenieItems(swiFromZero);
}

// --- Contracts

void PayItems::SetWynagrodzenieItems(swiOps swiMode) {
    if (UmPracaT[u"X_AngDyn"].AsBoolean()) {
        UmPracaT[u"X_SkladnikCount"].SetAsInteger(mostPayItems);
        return tellContractWindow(contractItemsMessage);
    }
    if (UmPracaT[u"X_IAngaz"].AsInteger() == 0)
        return;
    if (swiMode == swiKeepValues)
        UmPracaT->Edit();
    // While this is on, watchTypedTerms doesn't take the values written here for typed ones.
    const QScopedValueRollback nothingComputed(umpracaDisableZadanyChange, true);
    rebuildContractItems(*UmPracaT, {.kept = swiMode == swiKeepValues ? Rebuilding::first : Rebuilding::none,
                                     .tooMany = u"Za dużo składników do angażu"});
    tellContractWindow(contractItemsMessage);
}

void PayItems::UpdateWynagrodzenieItems() {
    if (UmPracaT[u"X_AngDyn"].AsBoolean() || UmPracaT[u"X_IAngaz"].AsInteger() == 0)
        return;
    {
        UmPracaT->DisableControls();
        const Finally controls([this] { UmPracaT->EnableControls(); });
        _UpdateWynagrodzenieItems();
    }
    tellContractWindow(contractItemsMessage);
}

// Relies on the caller to have ruled out a dynamic or missing agreement. A component with several
// items keeps the values of the last one, where SetWynagrodzenieItems keeps the first.
void PayItems::_UpdateWynagrodzenieItems() {
    UmPracaT->Edit();
    const QScopedValueRollback nothingComputed(umpracaDisableZadanyChange, true);
    rebuildContractItems(
        *UmPracaT,
        {.kept = Rebuilding::last, .clearsSurplus = true, .tooMany = u"Za dużo składników wynagrodzenia"});
}

void PayItems::UpdateNamesOfWynagrodzenieItems() {
    if (!UmPracaT->IsEmpty() && Confirm(u"Uaktualnić nazwy składników?"_s) == answerYes) {
        const QScopedValueRollback nothingComputed(umpracaDisableZadanyChange, true);
        changeQuietly(*UmPracaT, [this] { _UpdateNamesOfWynagrodzenieItems(); });
    }
}

void PayItems::_UpdateNamesOfWynagrodzenieItems() {
    // An item whose component is no longer defined keeps its old name.
    for (int number = 1; number <= payItemCount(*UmPracaT); ++number)
        if (const auto component = MmDM->component(payItem(*UmPracaT, number).component.AsInteger()))
            numberedField(*UmPracaT, contractItems.name, number).SetAsString(component->Nazwa);
}

// --- Data for calculations

void PayItems::SetDoNaliczenItems() {
    // Comes first, so that the rebuild works with the present definitions. No error text is given
    // below, so a 51st component is left out without a word.
    MmDM->lookForChangedDefinitions();
    rebuildCalculationItems({.kept = Rebuilding::first, .clearsSurplus = true});
}

void PayItems::_UpdateDoNaliczenItems() {
    rebuildCalculationItems({.kept = Rebuilding::last, .writesNames = false});
}

// --- The grid of schools

Money PayItems::GetPlacaZTabeli(TDateTime Data) const {
    // Gives 0 for a code outside the grid or a day before it, which SetPlacaZTabeli takes as
    // nothing to put in.
    const QString column = columnOfPayGrid(ZatrT[u"Grupa_zawodowa"].AsInteger(), *UmPracaT);
    const auto set = MmDM->setOn(Data);
    // The pay of a contract older than all grids stays as it was agreed.
    return !set || set->Od > Data || column.isEmpty() ? Money() : (*set)[column];
}

void PayItems::SetPlacaZTabeli(bool Silent) {
    for (int number = 1; number <= payItemCount(*UmPracaT); ++number) {
        const PayItem item = payItem(*UmPracaT, number);
        const auto component = MmDM->component(item.component.AsInteger());
        if (!component || component->Kod_RSK != ComponentKind::basicPay)
            continue;
        const Money byGrid = GetPlacaZTabeli(contractRowOf(*UmPracaT).opened),
                    agreed = Money::fromDouble(item.given.AsFloat());
        // With 4200 in the grid, an agreed 0 is replaced unasked, and an agreed 4000 after a yes
        // unless Silent. If 4000 stands in no grid, the question has No as its default.
        if (byGrid > Money() && byGrid != agreed &&
            (Silent || agreed == Money() ||
             Confirm(u"Płaca zasadnicza w umowie różni się od płacy zasadniczej z tabeli wynagrodzeń. "
                     u"Podstawić z tabeli ?"_s,
                     isFromPayGrid(agreed) ? buttonsYesNo : buttonsYesNo | defaultNo) == answerYes)) {
            UmPracaT->Edit();
            item.given.SetAsFloat(byGrid.toDouble());
        }
        // Ends at the first item of basic pay, whether or not it was changed; later ones are left
        // alone.
        return;
    }
}
