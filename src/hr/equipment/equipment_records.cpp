/*
 * Keeps the records card consistent while a row is edited, and sums it up for an employment.
 * Changes of the issue date, the periods or the item lead to a new replacement day, and a
 * liquidation date leads to the loss, the returned quantity and the employee's charge. Before
 * posting, the closed register, the stock and the order of dates are checked. Calculated columns
 * and GetEkwiwalent both take their amounts from EquipmentEntry, filled by entryOf, so that the
 * window and the sums follow the same arithmetic.
 */
#include "hr/equipment/equipment_records.h"

#include "foundation/dates/calendar_dates.h"
#include "foundation/lib_general.h"
#include "foundation/main_var.h"
#include "hr/administration_module.h"
#include "hr/equipment/equipment_amounts.h"
#include "hr/equipment/period_fields.h"
#include "hr/equipment/service_life.h"
#include "personnel/personnel_module.h"
#include "tables/description/field_rules.h"
#include "tables/description/upkeep.h"
#include "tables/row_by_key.h"
#include "worktime/work_context.h"

using namespace Qt::StringLiterals;

// Stays outside the unnamed namespace because the header declares this type for the kept records.
struct DatedEquipment {
    EquipmentEntry entry;
    TDateTime due = 0, liquidated = 0;
    Money charged;
};

namespace {

const QString closableRegister = u"Wyposazenie"_s;

TOkres periodIn(const TField &field) { return TOkres::fromColumn(field.AsInteger()); }

// --- Until when an item serves

Season seasonOf(int item) {
    // An item that isn't found, such as key 0 in a new row, gets the default Season.
    const auto row = rowByKey(u"SELECT [S_Mc_od],[S_Mc_do] FROM WYPOSAZ"_s, item);
    return row->IsEmpty() ? Season() : Season{row->Fields()[0]->AsInteger(), row->Fields()[1]->AsInteger()};
}

// The item is a parameter of its own, not read from the row, so that followSeasonOf can ask what
// the day would be for the former item.
Variant replacementDayAs(int item, const TDataSet &row) {
    return dateOrNull(replacementDay(row[u"Data_wydania"].AsDateTime(), periodIn(row[u"Okres_uzytkowania"]),
                                     periodIn(row[u"Okr_przedl_uzytk"]), seasonOf(item)));
}

// Overwrites Termin whatever it holds, so a day entered by hand is lost once the issue date or a
// period changes.
void setReplacementDay(const TField &changed) {
    const TDataSet &row = *changed.DataSet();
    setWhenOther(row[u"Termin"], replacementDayAs(row[u"X_IWyposazenia"].AsInteger(), row));
}

// --- Liquidation

void liquidateRow(const TDataSet &row) {
    const int quantity = row[u"Ilosc"].AsInteger();
    // The value is that of the whole row: 3 pieces at 50 are liquidated as 150, and either all 3
    // are returned or none.
    const Liquidation liquidation = liquidate({.issued = row[u"Data_wydania"].AsDateTime(),
                                               .service = periodIn(row[u"Okres_uzytkowania"]),
                                               .halfValue = periodIn(row[u"Okres_pol_war"]),
                                               .returnable = periodIn(row[u"Okres_zwrotu"]),
                                               .writeOff = WriteOff(row[u"Rodz_okr_uzytkow"].AsInteger()),
                                               .value = row[u"Cena"].AsCurrency() * quantity},
                                              row[u"Data_likwidacji"].AsDateTime());
    SetCurrencyField(row[u"Wartosc_likw"], liquidation.loss);
    SetIntegerField(row[u"Ilosc_dost"], liquidation.returned ? quantity : 0);
}

// Reads the loss from the row, so liquidateRow must have run before. If the employee isn't at
// fault, he is charged zero.
void chargeEmployee(const TDataSet &row) {
    SetCurrencyField(row[u"Koszt_pracownika"],
                     row[u"Nie_wina_pracownika"].AsBoolean() ? Money() : row[u"Wartosc_likw"].AsCurrency());
}

// Without a date nothing was liquidated: the item is not in the warehouse, and costs nobody anything.
void setLiquidation(const TField &date) {
    const TDataSet &row = *date.DataSet();
    if (date.IsNull()) {
        for (TField *result : {&row[u"Wartosc_likw"], &row[u"Koszt_pracownika"], &row[u"Ilosc_dost"]})
            setWhenOther(*result, {});
        return;
    }
    liquidateRow(row);
    chargeEmployee(row);
}

// --- The stock

// "Rozmiar 42, Kolor szary"
QString describeValues(const TDataSet &stock) {
    QStringList keys;
    // The features are found by the start of their column names, so any row with X_IWarCechy
    // columns will do.
    for (const TField *field : stock.Fields())
        if (field->FieldName.startsWith(u"X_IWarCechy"_s) && field->AsInteger() > 0)
            keys += QString::number(field->AsInteger());
    // Without keys the condition would read IN (), which is not valid SQL.
    if (keys.isEmpty())
        return {};
    QStringList values;
    for (const TDataSet &row :
         selectRows(u"SELECT A.[Nazwa],B.[Wartosc] FROM Cechy A, CechyWar B "
                    u"WHERE (A.[X_I]=B.[X_I_Cechy]) AND (B.[X_I] IN (%1))"_s.arg(keys.join(u','))))
        values += row.Fields()[0]->AsString() + u' ' + row.Fields()[1]->AsString();
    return values.join(u", "_s);
}

// What there is instead: as far as it fits the employee.
QString describeStock(const TDataSet &row) {
    const int item = row[u"X_IWyposazenia"].AsInteger();
    const Variant name = valueByKey(u"SELECT [Nazwa] FROM WYPOSAZ"_s, item);
    QString text = u"Dostępne wyposazenie (%1):\r\n"_s.arg(name.toString());
    for (const TDataSet &stock :
         Warehouse::Magazyn_ListaDostSkladnikow(item, Warehouse::ZnajdzCechyPrac(item)))
        text += u"%1 (%2) \r\n"_s.arg(describeValues(stock), stock.FieldByName(u"Razem").AsString());
    return text;
}

// The row itself has taken nothing yet, whatever is stored of it.
void refuseWithoutStock(const TDataSet &row) {
    // Money instead of the item, or a longer use of the old one, takes nothing out of the
    // warehouse.
    if (row[u"Ekwiwalent"].AsBoolean() || row[u"Okr_przedl_uzytk"].AsInteger() != 0)
        return;
    // When a stored row is edited its key is passed on, so that its own quantity isn't counted
    // against it. A new row passes 0.
    const int own = row.State() == TDataSetState::Edit ? row[u"X_I"].AsInteger() : 0;
    if (Warehouse::Magazyn_DostepnaIlosc(row[u"X_IWyposazenia"].AsInteger(), row[u"X_IWarCechy1"].AsInteger(),
                                         row[u"X_IWarCechy2"].AsInteger(), row[u"X_IWarCechy3"].AsInteger(),
                                         own) >= row[u"Ilosc"].AsInteger())
        return;
    worktime::refuse(u"W magazynie brak określonego składnika wyposażenia! \r\n"_s + describeStock(row));
}

void checkBeforePost(TDataSet &row) {
    BDM->abortWhenClosed(closableRegister, *BDM->KartotekaT, u"Data_wydania");
    // A liquidated row skips the stock check; what it needs is a liquidation day no earlier than
    // the issue. The same day is allowed.
    if (row[u"Data_likwidacji"].IsNull()) {
        if (MainVar::mainKontrWyposaz)
            refuseWithoutStock(row);
        return;
    }
    if (row[u"Data_likwidacji"].AsDateTime() < row[u"Data_wydania"].AsDateTime())
        Lib::RaiseException(u"Data likwidacji jest wcześniejsza od daty wydania."_s);
    // The price, quantity or periods may have changed since the date was entered, and they have no
    // handler that recomputes the loss.
    liquidateRow(row);
}

// --- Amounts

EquipmentEntry entryOf(const TDataSet &row) {
    return {.quantity = row[u"Ilosc"].AsInteger(),
            .price = row[u"Cena"].AsCurrency(),
            .service = periodIn(row[u"Okres_uzytkowania"]),
            .extension = periodIn(row[u"Okr_przedl_uzytk"]),
            .isEquivalent = row[u"Ekwiwalent"].AsBoolean(),
            .equivalentQuantity = row[u"Ilosc_ekw"].AsInteger(),
            .equivalentMonths = row[u"Ilosc_mies_ekw"].AsInteger(),
            .monthsAbsent = row[u"Mce_nieobecnosci"].AsInteger()};
}

// For 2 pieces at 120 that serve 12 months, the value is 240 and the monthly equivalent 20. With
// an extension, 3 equivalent months and 1 month absent, the equivalent is 60 and the total 40.
void computeAmounts(TDataSet &row) {
    const EquipmentEntry entry = entryOf(row);
    row[u"Okres_uzytkowania_mce"].SetAsInteger(entry.monthsOfService());
    row[u"Uzytkow_rzeczywiste_mce"].SetAsInteger(entry.monthsOfService() + entry.equivalentMonths);
    row[u"Ekwiwalent_miesieczny"].SetAsCurrency(entry.monthlyEquivalent());
    row[u"Wartosc"].SetAsCurrency(entry.value());
    // Without an equivalent the column is left unset, so the row shows no amount instead of a
    // zero.
    if (const std::optional<Money> equivalent = entry.equivalent())
        row[u"Wartosc_ekw"].SetAsCurrency(*equivalent);
    row[u"Wartosc_razem"].SetAsCurrency(entry.equivalentWithoutAbsence());
    const int returned = row[u"Ilosc_dost"].AsInteger();
    if (row[u"Wartosc_likw"].AsCurrency() == Money())
        row[u"Wartosc_dost"].SetAsCurrency(entry.price * returned);
    // The effect on the stock: 3 issued and none returned give -3, and a full return brings it
    // back to 0.
    row[u"_Ilosc"].SetAsInteger(returned - entry.quantity);
    row[u"_Wartosc"].SetAsCurrency(entry.price * (returned - entry.quantity));
}

std::vector<DatedEquipment> recordsOf(int employment) {
    std::vector<DatedEquipment> records;
    for (const TDataSet &row : selectRows(u"SELECT * FROM KART_WYP WHERE [X_IZatrudnienia]=:Employment"_s,
                                          {{u"Employment"_s, employment}}))
        records.push_back({.entry = entryOf(row),
                           .due = row[u"Termin"].AsDateTime(),
                           .liquidated = row[u"Data_likwidacji"].AsDateTime(),
                           .charged = row[u"Koszt_pracownika"].AsCurrency()});
    return records;
}

} // namespace

EquipmentRecords::EquipmentRecords() {
    KartotekaT->BeforeOpen = [this](TDataSet &) { upkeep::addIndexes(*KartotekaT); };
    KartotekaT->OnNewRecord = [this](TDataSet &row) {
        // Cleared before the date is set, so that the new row doesn't inherit the item of a row
        // edited earlier.
        formerItem = 0;
        row[u"Data_wydania"].SetAsDateTime(MainVar::mainCurDate);
    };
    // Must be noted before the edit begins, as by the time of OnChange the field already holds the
    // new item.
    KartotekaT->BeforeEdit = [this](TDataSet &row) { formerItem = row[u"X_IWyposazenia"].AsInteger(); };
    KartotekaT->OnCalcFields = computeAmounts;
    KartotekaT->BeforePost = checkBeforePost;
    KartotekaT->BeforeDelete = [](TDataSet &row) {
        BDM->abortWhenClosed(closableRegister, row[u"Data_wydania"].AsDateTime());
    };
    for (TField *term :
         {&KartotekaT[u"Data_wydania"], &KartotekaT[u"Okres_uzytkowania"], &KartotekaT[u"Okr_przedl_uzytk"]})
        term->OnChange = setReplacementDay;
    KartotekaT[u"X_IWyposazenia"].OnChange = [this](TField &item) { followSeasonOf(item); };
    KartotekaT[u"Data_likwidacji"].OnChange = setLiquidation;
    // The mark of no fault can be set before there is a liquidation; the charge is then left until
    // the date is entered.
    KartotekaT[u"Nie_wina_pracownika"].OnChange = [](const TField &withoutFault) {
        if (const TDataSet &row = *withoutFault.DataSet(); !row[u"Data_likwidacji"].IsNull())
            chargeEmployee(row);
    };
    bindPeriods(*KartotekaT);
}

// Defined here because the header only declares DatedEquipment, and destroying the vector of them
// needs the full type.
EquipmentRecords::~EquipmentRecords() = default;

// Another item may have another season. A day that somebody has entered himself stays.
void EquipmentRecords::followSeasonOf(const TField &item) {
    const TDataSet &row = *item.DataSet();
    // If Termin equals the day computed for the former item, nobody has altered it and it is
    // computed anew. The exchange happens in either case, so a second change of item is compared
    // with the one just left.
    if (row[u"Termin"].Value() == replacementDayAs(std::exchange(formerItem, item.AsInteger()), row))
        setReplacementDay(item);
}

// An empty date is in every period.
Money EquipmentRecords::GetEkwiwalent(int Mode, TDateTime DataOd, TDateTime DataDo) {
    enum { equivalents = 1, otherItems, chargedItems };
    // An unknown Mode yields zero before anything is read.
    if (Mode < equivalents || Mode > chargedItems)
        return {};
    const bool ofEquivalents = Mode == equivalents, charges = Mode == chargedItems;
    const int employment = PDM->ZatrT[u"X_I"].AsInteger();
    Money sum;
    // Rows are read once for an employment and then kept, so calls with another Mode or period
    // need no new query as long as they are kept.
    const auto issued = records.get(employment, [=] { return recordsOf(employment); });
    for (const DatedEquipment &record : *issued) {
        const TDateTime day = charges ? record.liquidated : record.due;
        // For Mode 3 ofEquivalents is false, so charges are summed only over rows that stand for
        // real items.
        if (record.entry.isEquivalent == ofEquivalents && CommonPeriods(day, day, DataOd, DataDo))
            sum += charges ? record.charged : record.entry.equivalentWithoutAbsence();
    }
    return sum;
}
