/*
 * Works out in złoty what a single leg or expense costs, from its own input and an Exchange. Both
 * pricing functions overwrite the derived members of the struct they get, so they can run again
 * after a change, even one that switches the kind of transport or expense. Amounts pass through
 * double and are rounded to the grosz at the end.
 */
#include "hr/trips/trip_prices.h"

#include "foundation/rounding.h"
#include "hr/tables/hr_codes.h"

namespace {

struct CurrencyUnit {
    int unit;
    tables::List<QStringView> codes;
};
// All others are quoted for one unit.
constexpr CurrencyUnit currencyUnits[] = {
    {100, {u"HUF", u"JPY", u"ISK", u"KRW", u"ALL", u"DZD", u"AMD", u"BDT", u"XOF", u"BIF", u"CLP",
           u"XAF", u"DJF", u"GYD", u"GNF", u"INR", u"IQD", u"IRR", u"YER", u"KHR", u"KZT", u"KES",
           u"COP", u"KMF", u"CDF", u"CRC", u"LAK", u"LBP", u"MKD", u"MWK", u"MRO"}},
    {10000, {u"IDR", u"VND", u"STD"}},
};

} // namespace

Money toWholeGrosze(double amount) { return Money::fromDouble(MyRound(amount, -2)); }

// A place outside the list and a code in neither group give 1, so the result is never zero and can
// be divided by.
int MnoznikWaluty(int nazwa_num) {
    if (nazwa_num < 0 || nazwa_num >= int(tables::currencyCodes.size()))
        return 1;
    const QStringView code = tables::currencyCodes.begin()[nazwa_num].text;
    for (const auto &[unit, codes] : currencyUnits)
        if (std::ranges::find(codes, code) != codes.end())
            return unit;
    return 1;
}

// At a rate of 1.10 for 100 units, 2500 units give 27.50.
Money Exchange::toZloty(Money amount) const { return toWholeGrosze(rate * amount.toDouble() / unit); }

void priceLeg(LegCost &leg, const Exchange &exchange) {
    if (!hasTicket(leg.SRODEK_LOK))
        leg.KWOTA_BILETU = {};
    if (!leg.ROZL || leg.SRODEK_LOK == companyVehicle)
        leg.KOSZTY_PRZEJAZDU = {};
    else if (hasTicket(leg.SRODEK_LOK))
        leg.KOSZTY_PRZEJAZDU = exchange.toZloty(leg.KWOTA_BILETU);
    else
        leg.KOSZTY_PRZEJAZDU =
            toWholeGrosze(leg.STAWKA_ZA_KM.toDouble() * leg.ILOSC_KM.toDouble() / kilometresOfRate);
}

void priceExpense(ExpenseCost &expense, const Exchange &exchange, std::optional<Money> limitOfNight,
                  bool keepsExcess) {
    if (!isAccommodation(expense.RODZAJ)) {
        expense.IL_NOCLEGOW = 0;
        expense.KWOTA_PONAD_LIMIT = {}; // it may have been a bill for accommodation before
    } else if (limitOfNight) {
        // Two nights at a limit of 300 cover 600, so a bill of 700 has an excess of 100 and a
        // cheaper one none.
        const Money excess = std::max(expense.KWOTA_WYDATKU - *limitOfNight * expense.IL_NOCLEGOW, Money());
        expense.KWOTA_PONAD_LIMIT = keepsExcess ? excess : Money();
        // Nobody has entered the nights yet, and no bill is stored without them.
        if (!keepsExcess && expense.IL_NOCLEGOW != 0)
            expense.KWOTA_WYDATKU -= excess;
    }
    // Has to follow the cut: without keepsExcess the bill of 700 is converted as 600.
    expense.KOSZT_WYDATKU = expense.ROZL ? exchange.toZloty(expense.KWOTA_WYDATKU) : Money();
    expense.PONAD_LIMIT = expense.ROZL ? exchange.toZloty(expense.KWOTA_PONAD_LIMIT) : Money();
}
