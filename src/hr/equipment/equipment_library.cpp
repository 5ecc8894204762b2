/*
 * Sets the rules for the library of equipment, the entitlements of positions and the features of
 * items. A new item starts with default values, and before it is posted it must have a name, while
 * odd periods are merely pointed out. Windows are told of changes by messages to their form
 * handles. The two Fill methods read item names from the same table, WyposazT.
 */
#include "hr/equipment/equipment_library.h"

#include "foundation/dates/okres.h"
#include "foundation/lib_general.h"
#include "foundation/messages.h"
#include "foundation/window_message_numbers.h"
#include "hr/equipment/period_fields.h"
#include "hr/equipment/service_life.h"
#include "personnel/organisation/unit_names.h"
#include "tables/description/field_rules.h"
#include "tables/new_row.h"

using namespace Qt::StringLiterals;

namespace {

constexpr int pair = 1; // the usual unit: shoes, gloves

// Called with the feature that is being set, which is compared with the item's other two. Zero or
// less means no feature, so several may be empty at once.
void refuseRepeatedFeature(const TField &feature) {
    if (feature.AsInteger() <= 0)
        return;
    const TDataSet &item = *feature.DataSet();
    // Fields are told apart by address, so that the changed one isn't compared with itself.
    for (const TField *other : {&item[u"X_ICechy1"], &item[u"X_ICechy2"], &item[u"X_ICechy3"]})
        if (other != &feature && other->AsInteger() == feature.AsInteger())
            Lib::RaiseException(u"Cechy muszą się różnić"_s);
}

bool isShorter(const TField &period, const TField &than) {
    return MaxOkres(TOkres::fromColumn(period.AsInteger()), TOkres::fromColumn(than.AsInteger())) == 2;
}

// An item with odd periods is stored all the same.
void pointOutOddPeriods(const TDataSet &item) {
    // The half-value period matters only to this way of writing off, so for the others the periods
    // aren't compared.
    if (WriteOff(item[u"Rodz_okr_uzytkow"].AsInteger()) != WriteOff::half)
        return;
    if (isShorter(item[u"Okres_uzytkowania"], item[u"Okres_pol_war"]))
        ErrorMsg(u"Okres użytkowania powinien być większy od okresu połowy wartości."_s);
    if (isShorter(item[u"Okres_pol_war"], item[u"Okres_zwrotu"]))
        ErrorMsg(u"Okres połowy wartości powinien być większy od okresu zwrotu."_s);
}

// Half-value write-off is the default, so a new item is subject to the comparison of periods from
// the start.
void beginItem(TDataSet &item) {
    item[u"Nazwa"].SetAsString({});
    item[u"Okres_uzytkowania"].SetAsInteger(0);
    item[u"Przysluguje_po"].SetAsInteger(0);
    item[u"Jedn_miary"].SetAsInteger(pair);
    item[u"Cena"].SetAsCurrency({});
    item[u"Nieruchomosc"].SetAsBoolean(false);
    item[u"Rodz_okr_uzytkow"].SetAsInteger(int(WriteOff::half));
}

} // namespace

EquipmentLibrary::EquipmentLibrary() {
    WyposazT->OnNewRecord = newRow({.usually = beginItem});
    WyposazT->BeforePost = [this](TDataSet &item) {
        // The name is checked first: an exception here stops the post before the period messages
        // appear or the window is told.
        if (item[u"Nazwa"].AsString().isEmpty())
            Lib::RaiseException(u"Nie podano nazwy dla wyposażenia!"_s);
        pointOutOddPeriods(item);
        WyposazT->SendMessage(WyposazT->_LFormHandle, beforePostMessage);
    };
    for (TField *feature : {&WyposazT[u"X_ICechy1"], &WyposazT[u"X_ICechy2"], &WyposazT[u"X_ICechy3"]})
        feature->OnValidate = withEventsOn(refuseRepeatedFeature);
    bindPeriods(*WyposazT);

    WyposPrzyslT->BeforePost = [this](TDataSet &) {
        WyposPrzyslT->SendMessage(StanowiskaT->_LFormHandle, entitlementStoredMessage);
    };
    bindPeriods(*WyposPrzyslT);

    CechyT->OnNewRecord =
        newRow({.usually = [](TDataSet &feature) { feature[u"Cecha_pracownicza"].SetAsBoolean(false); }});
    CechyWarT->BeforeOpen = [this](TDataSet &) { CechyWarT->ForceSetRef = true; };
    // LK_CechyWarT holds rows of its own, and without a new query it would go on showing the
    // values from before the change.
    CechyWarT->AfterPost = CechyWarT->AfterDelete = [this](TDataSet &) { LK_CechyWarT->Requery(); };
}

// Reopens the library first, so the names are those now in the database; FillSkladniki takes the
// table as it stands.
void EquipmentLibrary::FillRodzajWyposazenia(QStringList &Names, bool AddEmpty) {
    WyposazT->ForceReopen();
    Names = choicesFrom(*WyposazT, u"Nazwa", AddEmpty);
}

void EquipmentLibrary::FillSkladniki(QStringList &Names, bool AddEmpty) {
    // The list is asked for without an empty line because the line for all items is put in front
    // here. With it, the first item stands at index 1 instead of 0.
    Names = choicesFrom(*WyposazT, u"Nazwa", false);
    if (AddEmpty)
        Names.prepend(u"<Wszystkie>"_s);
}
