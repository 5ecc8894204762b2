/*
 * Prices the legs and expenses of a business trip and keeps its exchange rates. Field changes
 * start the work: the edited row is copied into a LegRow or ExpenseRow, priced there and written
 * back. A change to the trip's rates goes through PrzeliczKursy, which renews them and the sums.
 * Rows already stored wait: repriceDetails leaves a note on the trip's edit, costOf and
 * costOfExpense then answer with the new prices, and storePrices writes them. Flags that are up
 * during a calculation keep the handlers from starting it again through the fields that it sets.
 */
#include "hr/trips/trip_costs.h"

#include "foundation/main_var.h"
#include "hr/trips_module.h"
#include "payroll/pay_component_module.h"
#include "tables/description/field_rules.h"
#include "tables/notes_of_edit.h"
#include "tables/rows_by_sql.h"
#include "tables/transaction.h"

#include <QScopedValueRollback>

using namespace Qt::StringLiterals;

namespace {

constexpr int perDiemsOfNight = 20; // a bill for a night may cost so many

// Whatever of a leg or an expense decides on its cost.
constexpr QStringView fieldsOfLegCost[] = {u"ILOSC_KM",  u"STAWKA_ZA_KM", u"KWOTA_BILETU", u"KURS",
                                           u"ZAGRANICA", u"ROZL",         u"KOR_KURS"};
constexpr QStringView fieldsOfExpenseCost[] = {u"RODZAJ", u"KWOTA_WYDATKU", u"KURS",
                                               u"ROZL",   u"IL_NOCLEGOW",   u"KOR_KURS"};
// And of a trip, on all its rates.
constexpr QStringView fieldsOfTripRates[] = {u"DATA_RACH",     u"KURSY_WG", u"KURSY_WCZORAJ", u"PODROZ",
                                             u"DATA_ZALICZKI", u"KOR_ZAL",  u"KOR_KURS"};

// What its rows follow of the trip that is being edited.
struct FollowedByRows {
    // Set by repriceDetails and takeCurrencyOfCountry. The currency has an effect only together
    // with the rates, as repriced returns early without them.
    bool rates = false, currency = false;

    // Outside an edit there is no note to read: both flags are false and stored rows keep their
    // prices.
    static FollowedByRows in(const RADOTable &trip) {
        return trip.Editing() ? noteOfEdit<FollowedByRows>(trip) : FollowedByRows();
    }
};

} // namespace

// --- Rows, as they are edited or stored

struct TripCosts::LegRow {
    LegCost cost;
    bool isAbroad, hasOwnRate;
    int currency;
    TDateTime day;
    double rate;

    explicit LegRow(const TDataSet &leg)
        : cost{.SRODEK_LOK = leg[u"SRODEK_LOK"].AsInteger(),
               .ROZL = leg[u"ROZL"].AsBoolean(),
               .STAWKA_ZA_KM = leg[u"STAWKA_ZA_KM"].AsCurrency(),
               .ILOSC_KM = leg[u"ILOSC_KM"].AsCurrency(),
               .KWOTA_BILETU = leg[u"KWOTA_BILETU"].AsCurrency(),
               .KOSZTY_PRZEJAZDU = leg[u"KOSZTY_PRZEJAZDU"].AsCurrency()},
          isAbroad(leg[u"ZAGRANICA"].AsBoolean()), hasOwnRate(leg[u"KOR_KURS"].AsBoolean()),
          currency(leg[u"X_I_WALUTY"].AsInteger()), day(leg[u"DATA_WYJAZDU"].AsDateTime()),
          rate(leg[u"KURS"].AsFloat()) {}

    // What pricing writes back, in a fixed order: storePrices compares two such lists as a whole
    // to find out whether a row has changed.
    SqlParameters columns() const {
        return {{u"KWOTA_BILETU"_s, cost.KWOTA_BILETU},
                {u"KURS"_s, rate},
                {u"KOSZTY_PRZEJAZDU"_s, cost.KOSZTY_PRZEJAZDU}};
    }
};

struct TripCosts::ExpenseRow {
    // Must stay declared before isAbroad, which is initialised from cost.RODZAJ. Members are
    // initialised in the order of their declaration.
    ExpenseCost cost;
    bool isAbroad, hasOwnRate;
    int currency;
    TDateTime day;
    double rate;

    explicit ExpenseRow(const TDataSet &expense)
        : cost{.RODZAJ = expense[u"RODZAJ"].AsInteger(),
               .ROZL = expense[u"ROZL"].AsBoolean(),
               .IL_NOCLEGOW = expense[u"IL_NOCLEGOW"].AsInteger(),
               .KWOTA_WYDATKU = expense[u"KWOTA_WYDATKU"].AsCurrency(),
               .KWOTA_PONAD_LIMIT = expense[u"KWOTA_PONAD_LIMIT"].AsCurrency(),
               .KOSZT_WYDATKU = expense[u"KOSZT_WYDATKU"].AsCurrency(),
               .PONAD_LIMIT = expense[u"PONAD_LIMIT"].AsCurrency()},
          isAbroad(isForeignExpense(cost.RODZAJ)), hasOwnRate(expense[u"KOR_KURS"].AsBoolean()),
          currency(expense[u"X_I_WALUTY"].AsInteger()), day(expense[u"DATA"].AsDateTime()),
          rate(expense[u"KURS"].AsFloat()) {}

    SqlParameters columns() const {
        return {{u"IL_NOCLEGOW"_s, cost.IL_NOCLEGOW},     {u"KURS"_s, rate},
                {u"KWOTA_WYDATKU"_s, cost.KWOTA_WYDATKU}, {u"KWOTA_PONAD_LIMIT"_s, cost.KWOTA_PONAD_LIMIT},
                {u"KOSZT_WYDATKU"_s, cost.KOSZT_WYDATKU}, {u"PONAD_LIMIT"_s, cost.PONAD_LIMIT}};
    }
};

// The trip's KURS and KURS_ZAL aren't in the list of rate fields but get handlers of their own,
// since a rate typed in has to be summed up and not simply looked up again. The currencies of rows
// are apart as well, because their number must follow before the row is priced.
TripCosts::TripCosts() {
    for (const QStringView name : fieldsOfLegCost)
        PozDelegacjeT->FieldByName(name).OnChange = handler(this, &TripCosts::PrzeliczPozDelegacji);
    for (const QStringView name : fieldsOfExpenseCost)
        WydDelegacjeT->FieldByName(name).OnChange = handler(this, &TripCosts::PrzeliczWydDelegacji);
    for (const QStringView name : fieldsOfTripRates)
        DelegacjeT->FieldByName(name).OnChange = handler(this, &TripCosts::PrzeliczKursy);
    // The currency of a row: its number stands beside it.
    PozDelegacjeT[u"X_I_WALUTY"].OnChange = [this](const TField &currency) {
        setWhenOther(PozDelegacjeT[u"WALUTA"], JDM->currencyNumber(currency.AsInteger()));
        PrzeliczPozDelegacji();
    };
    WydDelegacjeT[u"X_I_WALUTY"].OnChange = [this](const TField &currency) {
        setWhenOther(WydDelegacjeT[u"WALUTA"], JDM->currencyNumber(currency.AsInteger()));
        PrzeliczWydDelegacji();
    };
    // A rate that somebody enters. That of the advance may be meant for the whole trip.
    DelegacjeT[u"KURS"].OnChange = [this](TField &) {
        // The flag is up while PrzeliczDeleg sets this field itself. Its callers add up
        // afterwards, once both rates are in place.
        if (!przelicza_del)
            JDM->SumDeleg();
    };
    DelegacjeT[u"KURS_ZAL"].OnChange = [this](TField &) {
        if (przelicza_del)
            return;
        // In this mode legs and expenses may take their rate from the advance, so everything is
        // priced again; otherwise new sums are enough.
        DelegacjeT[u"KURSY_WG"].AsInteger() == byAdvance ? PrzeliczKursy() : JDM->SumDeleg();
    };
}

// --- Rates

Money TripCosts::PobierzStawke(TDateTime dat, int srodek_lok) const {
    // The index relies on the vehicle constants running without a gap from carUpTo900ccm to moped,
    // in the order of this table. Any other means of transport gets zero.
    static constexpr QStringView rates[] = {u"Stawka_do_900_ccm", u"Stawka_pow_900_ccm", u"Stawka_motocykl",
                                            u"Stawka_motorower"};
    return srodek_lok >= carUpTo900ccm && srodek_lok <= moped
               ? MmDM->PobierzWartParametru(rates[srodek_lok - carUpTo900ccm], dat)
               : Money();
}

// Goes by the name, whatever its case or surrounding spaces. A key that isn't found, such as 0 for
// no currency, doesn't count as złoty.
bool TripCosts::CzyPLN(int X_I_Waluty) const {
    const auto name = findValue(databaseOf(*WalutyT), u"SELECT [NAZWA] FROM WALUTY WHERE [X_I]=:Currency"_s,
                                {{u"Currency"_s, X_I_Waluty}});
    return name && name->toString().trimmed().compare(u"PLN", Qt::CaseInsensitive) == 0;
}

// The second half of an Exchange, beside the rate. A currency without a number counts as 1.
int TripCosts::unitOf(int currency) const {
    const Variant number = JDM->currencyNumber(currency);
    return number.isNull() ? 1 : MnoznikWaluty(number.toInt());
}

double TripCosts::rateOn(TDateTime day, int currency, const QString &info) const {
    return CzyPLN(currency)
               ? 1
               : JDM->PobierzKursWaluty(day, DelegacjeT[u"KURSY_WCZORAJ"].AsBoolean(), currency, info);
}

// The mode picks the day: byOwnDays that of the row, byAdvance that of the advance, any other that
// of the bill. With a leg on 3 May and a bill on 10 May, byOwnDays looks up the 3rd and
// byDayOfBill the 10th. Under byAdvance a rate entered by hand for the advance replaces the
// lookup, except for złoty, which stays at 1.
double TripCosts::rateFor(TDateTime ownDay, int currency, int kursy, const QString &info) const {
    if (kursy != byAdvance)
        return rateOn(kursy == byOwnDays ? ownDay : DelegacjeT[u"DATA_RACH"].AsDateTime(), currency, info);
    return DelegacjeT[u"KOR_ZAL"].AsBoolean() && !CzyPLN(currency)
               ? DelegacjeT[u"KURS_ZAL"].AsFloat()
               : rateOn(DelegacjeT[u"DATA_ZALICZKI"].AsDateTime(), currency, info);
}

// At home everything is paid in złoty, whatever currency the row took over from the trip.
Exchange TripCosts::exchangeOfTrip() const {
    if (DelegacjeT[u"PODROZ"].AsInteger() != foreignTrip)
        return {};
    const TField &currency = DelegacjeT[u"WALUTA_KRAJU"];
    return {DelegacjeT[u"KURS"].AsFloat(), currency.IsNull() ? 1 : MnoznikWaluty(currency.AsInteger())};
}

// The advance has a currency of its own, so its unit comes from that and not from the country's.
Exchange TripCosts::exchangeOfAdvance() const {
    if (DelegacjeT[u"PODROZ"].AsInteger() != foreignTrip)
        return {};
    return {DelegacjeT[u"KURS_ZAL"].AsFloat(), unitOf(DelegacjeT[u"X_I_WALUTY_ZAL"].AsInteger())};
}

// --- A leg

void TripCosts::price(LegRow &leg, int kursy) const {
    Exchange exchange;
    // A leg without a ticket keeps its stored rate and is priced with a default Exchange.
    if (hasTicket(leg.cost.SRODEK_LOK)) {
        // A leg at home gets 1 even if its rate is marked as entered by hand; the mark counts
        // abroad only.
        if (!leg.isAbroad)
            leg.rate = 1;
        else if (!leg.hasOwnRate)
            leg.rate = rateFor(leg.day, leg.currency, kursy, u"Przejazdy"_s);
        exchange = {leg.rate, leg.isAbroad ? unitOf(leg.currency) : 1};
    }
    priceLeg(leg.cost, exchange);
}

// --- An expense

// A country or day for which none is known has no limit.
std::optional<Money> TripCosts::limitOfNight(const ExpenseRow &expense) const {
    // At home the limit is the per diem of the day the trip starts, times twenty: a per diem of 45
    // allows 900. Abroad it is the country's amount, and only for a bill in the trip's own
    // currency, as nothing is converted here. Zero means that no limit is known; passed on as a
    // limit it would put the whole bill above it.
    Money limit;
    if (expense.cost.RODZAJ == domesticAccommodation)
        limit = MmDM->PobierzWartParametru(u"Dieta", DelegacjeT[u"CZAS_OD"].AsDateTime()) * perDiemsOfNight;
    else if (expense.cost.RODZAJ == foreignAccommodation &&
             expense.currency == DelegacjeT[u"X_I_WALUTY"].AsInteger())
        limit = DelegacjeT[u"NOCLEG_KRAJU"].AsCurrency();
    return limit == Money() ? std::nullopt : std::optional(limit);
}

void TripCosts::price(ExpenseRow &expense, int kursy) const {
    // The kind of expense decides whether it is abroad. As with legs, a rate entered by hand
    // survives abroad but not at home.
    if (!expense.isAbroad)
        expense.rate = 1;
    else if (!expense.hasOwnRate)
        expense.rate = rateFor(expense.day, expense.currency, kursy, u"Wydatki"_s);
    priceExpense(expense.cost, {expense.rate, expense.isAbroad ? unitOf(expense.currency) : 1},
                 limitOfNight(expense), MainVar::mainPonadLimit);
}

// --- The row that is being edited

template <typename Row>
void TripCosts::priceEdited(RADOTable &table, bool &isPricing) {
    // Writing KURS or an amount below fires the handler that led here, so a second entry has to
    // end at once.
    if (!table.Editing() || isPricing)
        return;
    // Puts the flag back even when a lookup throws; otherwise the table would not be priced again.
    const QScopedValueRollback busy(isPricing, true);
    // Works on a copy, so the fields are still untouched if pricing fails.
    Row row(table);
    price(row, DelegacjeT[u"KURSY_WG"].AsInteger());
    for (const auto &[name, value] : row.columns())
        setWhenOther(table.FieldByName(name), value);
}

void TripCosts::PrzeliczPozDelegacji() { priceEdited<LegRow>(*PozDelegacjeT, przelicza_poz); }

void TripCosts::PrzeliczWydDelegacji() { priceEdited<ExpenseRow>(*WydDelegacjeT, przelicza_wyd); }

// --- A trip

void TripCosts::PrzeliczDeleg(int kursy) {
    // Sets the two rates of the trip and doesn't add up; that is left to the caller. A negative
    // mode stands for the one stored in the trip.
    if (disable_przelicz_deleg || przelicza_del)
        return;
    const QScopedValueRollback busy(przelicza_del, true);
    TField &rate = DelegacjeT[u"KURS"], &advanceRate = DelegacjeT[u"KURS_ZAL"];
    // A trip at home gets 1 for both rates, even where one was entered by hand.
    if (DelegacjeT[u"PODROZ"].AsInteger() != foreignTrip) {
        setWhenOther(advanceRate, 1.);
        setWhenOther(rate, 1.);
        return;
    }
    if (kursy < 0)
        kursy = DelegacjeT[u"KURSY_WG"].AsInteger();
    const TDateTime dayOfBill = DelegacjeT[u"DATA_RACH"].AsDateTime();
    // The advance follows the day of the bill in that mode alone; otherwise it takes the rate of
    // its own day.
    if (!DelegacjeT[u"KOR_ZAL"].AsBoolean())
        setWhenOther(advanceRate,
                     rateOn(kursy == byDayOfBill ? dayOfBill : DelegacjeT[u"DATA_ZALICZKI"].AsDateTime(),
                            DelegacjeT[u"X_I_WALUTY_ZAL"].AsInteger(), u"Zaliczka"_s));
    // Per diems have no day of their own, so the day of the bill stands in: byOwnDays and
    // byDayOfBill give the same rate here.
    if (!DelegacjeT[u"KOR_KURS"].AsBoolean())
        setWhenOther(rate,
                     rateFor(dayOfBill, DelegacjeT[u"X_I_WALUTY"].AsInteger(), kursy, u"Diety i ryczałty"_s));
}

// Prices the rows under edit now and leaves the stored ones to the note, so giving up the trip's
// edit leaves them as they were.
void TripCosts::repriceDetails() {
    noteOfEdit<FollowedByRows>(*DelegacjeT).rates = true;
    PrzeliczPozDelegacji();
    PrzeliczWydDelegacji();
}

void TripCosts::takeCurrencyOfCountry() { noteOfEdit<FollowedByRows>(*DelegacjeT).currency = true; }

template <typename Row>
Row TripCosts::repriced(const TDataSet &stored) const {
    Row row(stored);
    const FollowedByRows followed = FollowedByRows::in(*DelegacjeT);
    if (!followed.rates)
        return row;
    // A currency that was chosen stays; only an empty one (0) takes the trip's. This must come
    // before pricing, which looks up the rate by it.
    if (row.isAbroad && row.currency == 0 && followed.currency)
        row.currency = DelegacjeT[u"X_I_WALUTY"].AsInteger();
    price(row, DelegacjeT[u"KURSY_WG"].AsInteger());
    return row;
}

// Writes nothing: sums made during the edit can count with the new price while the database still
// holds the old one.
Money TripCosts::costOf(const TDataSet &leg) const { return repriced<LegRow>(leg).cost.KOSZTY_PRZEJAZDU; }

TripCosts::CostOfExpense TripCosts::costOfExpense(const TDataSet &expense) const {
    const ExpenseCost cost = repriced<ExpenseRow>(expense).cost;
    return {cost.KOSZT_WYDATKU, cost.PONAD_LIMIT};
}

// By statements: the rules of the rows are for what somebody enters. The row that is being edited follows by
// itself.
template <typename Row>
void TripCosts::storePrices(RADOTable &table) const {
    // With 0 no row is left out of the select.
    const int edited = table.Editing() ? table[u"X_I"].AsInteger() : 0;
    std::vector<std::pair<int, SqlParameters>> changed;
    for (const TDataSet &row :
         selectRows(u"SELECT * FROM %1 WHERE [X_I_DELEGACJE]=:Trip AND [X_I]<>:Edited"_s.arg(table.TableName),
                    {{u"Trip"_s, DelegacjeT[u"X_I"].AsInteger()}, {u"Edited"_s, edited}})) {
        const Row before(row), now = repriced<Row>(row);
        SqlParameters columns = now.columns();
        // A currency can only have changed to the trip's, so its number is the trip's too. These
        // extra columns also make the lists differ, and the row is stored even if its price came
        // out the same.
        if (now.currency != before.currency) {
            columns.emplace_back(u"X_I_WALUTY"_s, now.currency);
            columns.emplace_back(u"WALUTA"_s, DelegacjeT[u"WALUTA_KRAJU"].Value());
        }
        if (columns != before.columns())
            changed.emplace_back(row.FieldByName(u"X_I").AsInteger(), std::move(columns));
    }
    if (changed.empty())
        return;
    // Collected first and written together: if one update fails, none of the rows keeps a new
    // price.
    allOrNothing([&] {
        for (const auto &[key, columns] : changed)
            updateRow(table, key, columns);
    });
    if (edited == 0)
        showChanges(table);
}

// Has to be called while the trip is still being edited. After the post the note can't be read,
// and nothing would be stored.
void TripCosts::storePrices() {
    if (!FollowedByRows::in(*DelegacjeT).rates)
        return;
    storePrices<LegRow>(*PozDelegacjeT);
    storePrices<ExpenseRow>(*WydDelegacjeT);
}

// The order counts: details first, then the trip's rates, and the sums last, because the rate
// handlers are silent while PrzeliczDeleg sets their fields.
void TripCosts::PrzeliczKursy() {
    if (disable_przelicz_kursy || przelicza_kursy || !DelegacjeT->Editing())
        return;
    const QScopedValueRollback busy(przelicza_kursy, true);
    const int kursy = DelegacjeT[u"KURSY_WG"].AsInteger();
    JDM->SumPozDelegacji(kursy);
    PrzeliczDeleg(kursy);
    JDM->SumDeleg();
}
