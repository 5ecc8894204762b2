/*
 * Fills in currency data as rows are edited: a currency's number suggests its name, and a
 * country's choice of currency brings along that currency's number, read from WALUTY.
 */
#include "hr/trips/trip_libraries.h"

#include "hr/tables/hr_codes.h"
#include "tables/description/field_rules.h"
#include "tables/description/upkeep.h"
#include "tables/row_by_key.h"

using namespace Qt::StringLiterals;

TripLibraries::TripLibraries() {
    WalutyT[u"NAZWA_NUM"].OnChange = [this](const TField &number) {
        TField &name = WalutyT[u"NAZWA"];
        // Only an empty name is filled, so one that was typed stays. A number outside the list of
        // codes is left without a name.
        if (const int place = number.AsInteger(); name.AsString().isEmpty() && !number.IsNull() &&
                                                  place >= 0 && place < int(tables::currencyCodes.size()))
            name.SetAsString(tables::currencyCodes.begin()[place].text.toString());
    };
    KrajedocT->BeforeOpen = [this](TDataSet &) { upkeep::addColumns(*KrajedocT); };
    followCurrency(KrajedocT[u"X_I_WALUTY"], KrajedocT[u"WALUTA"]);
}

Variant TripLibraries::currencyNumber(int X_I_Waluty) const {
    if (X_I_Waluty == 0)
        return {};
    return valueByKey(databaseOf(*WalutyT), u"SELECT [NAZWA_NUM] FROM WALUTY"_s, X_I_Waluty);
}

void TripLibraries::followCurrency(TField &currency, TField &number) const {
    // The handler keeps a reference to the number's field, which must therefore live as long as
    // the currency's.
    currency.OnChange = [this, &number](const TField &changed) {
        setWhenOther(number, currencyNumber(changed.AsInteger()));
    };
}
