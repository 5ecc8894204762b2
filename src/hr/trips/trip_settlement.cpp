/*
 * Reckons a trip from its counts, rates and sums down to the amount that is paid out or given
 * back. settle() converts the advance, lets three steps fill transport, per diems and nights, adds
 * them up and takes the advance off; the steps share the members of the struct, and the later sums
 * dereference what the earlier ones have set. Two tables tie column names to members, so that a
 * caller can fill the input and fetch the results in a loop. An empty input counts as zero in
 * sums, but a lump sum without a count stays empty.
 */
#include "hr/trips/trip_settlement.h"

#include "foundation/rounding.h"

#include <algorithm>

namespace {

using Amount = TripSettlement::Amount;

// A member that is read from the trip needs a row here besides its declaration, or
// TripTotals::SumDeleg leaves it empty.
constexpr TripSettlement::Column givenColumns[] = {
    {u"KWOTA_ZAL", &TripSettlement::KWOTA_ZAL},
    {u"ZALICZKA_KRAJ", &TripSettlement::ZALICZKA_KRAJ},
    {u"DIETA_KRAJU", &TripSettlement::DIETA_KRAJU},
    {u"NOCLEG_KRAJU", &TripSettlement::NOCLEG_KRAJU},
    {u"SUMA_PRZEJAZDOW", &TripSettlement::SUMA_PRZEJAZDOW},
    {u"NOCLEGI_RACH", &TripSettlement::NOCLEGI_RACH},
    {u"INNE_WYD", &TripSettlement::INNE_WYD},
    {u"DYSPOZYCJA_WAL", &TripSettlement::DYSPOZYCJA_WAL},
    {u"IL_RYCZ_DOJAZD", &TripSettlement::IL_RYCZ_DOJAZD},
    {u"STAWKA_RYCZ_DOJAZD", &TripSettlement::STAWKA_RYCZ_DOJAZD},
    {u"IL_RYCZ_DOJAZD_DWORZEC", &TripSettlement::IL_RYCZ_DOJAZD_DWORZEC},
    {u"IL_RYCZ_DOJAZD_KOM", &TripSettlement::IL_RYCZ_DOJAZD_KOM},
    {u"IL_DIETY", &TripSettlement::IL_DIETY},
    {u"STAWKA_DIETY", &TripSettlement::STAWKA_DIETY},
    {u"IL_POTR_S", &TripSettlement::IL_POTR_S},
    {u"IL_POTR_O", &TripSettlement::IL_POTR_O},
    {u"IL_POTR_K", &TripSettlement::IL_POTR_K},
    {u"IL_DIETY_ZAGR", &TripSettlement::IL_DIETY_ZAGR},
    {u"IL_POTR_ZAGR_S", &TripSettlement::IL_POTR_ZAGR_S},
    {u"IL_POTR_ZAGR_O", &TripSettlement::IL_POTR_ZAGR_O},
    {u"IL_POTR_ZAGR_K", &TripSettlement::IL_POTR_ZAGR_K},
    {u"IL_POTR_ZAGR_I", &TripSettlement::IL_POTR_ZAGR_I},
    {u"IL_NOCLEGI_RYCZ", &TripSettlement::IL_NOCLEGI_RYCZ},
    {u"STAWKA_NOCLEGU", &TripSettlement::STAWKA_NOCLEGU},
    {u"IL_NOCLEGI_RYCZ_ZAGR", &TripSettlement::IL_NOCLEGI_RYCZ_ZAGR},
    {u"IL_NOCLEGI_RYCZ_SZPITAL", &TripSettlement::IL_NOCLEGI_RYCZ_SZPITAL},
};
// SumDeleg writes these back, the empty ones too, so an outdated amount disappears from its
// column.
constexpr TripSettlement::Column settledColumns[] = {
    {u"ZALICZKA_ZAGR", &TripSettlement::ZALICZKA_ZAGR},
    {u"ZALICZKA", &TripSettlement::ZALICZKA},
    {u"RYCZ_DOJAZD", &TripSettlement::RYCZ_DOJAZD},
    {u"KWOTA_RYCZ_DOJAZD_DWORZEC", &TripSettlement::KWOTA_RYCZ_DOJAZD_DWORZEC},
    {u"RYCZ_DOJAZD_DWORZEC", &TripSettlement::RYCZ_DOJAZD_DWORZEC},
    {u"KWOTA_RYCZ_DOJAZD_KOM", &TripSettlement::KWOTA_RYCZ_DOJAZD_KOM},
    {u"RYCZ_DOJAZD_KOM", &TripSettlement::RYCZ_DOJAZD_KOM},
    {u"RYCZ_DOJAZD_RAZEM", &TripSettlement::RYCZ_DOJAZD_RAZEM},
    {u"RAZEM_PRZEJAZDY", &TripSettlement::RAZEM_PRZEJAZDY},
    {u"DIETY", &TripSettlement::DIETY},
    {u"KWOTA_DIETY_ZAGR", &TripSettlement::KWOTA_DIETY_ZAGR},
    {u"DIETY_ZAGR", &TripSettlement::DIETY_ZAGR},
    {u"DIETY_RAZEM", &TripSettlement::DIETY_RAZEM},
    {u"NOCLEGI_RYCZ", &TripSettlement::NOCLEGI_RYCZ},
    {u"KWOTA_NOCLEGI_RYCZ_ZAGR", &TripSettlement::KWOTA_NOCLEGI_RYCZ_ZAGR},
    {u"NOCLEGI_RYCZ_ZAGR", &TripSettlement::NOCLEGI_RYCZ_ZAGR},
    {u"KWOTA_NOCLEGI_RYCZ_SZPITAL", &TripSettlement::KWOTA_NOCLEGI_RYCZ_SZPITAL},
    {u"NOCLEGI_RYCZ_SZPITAL", &TripSettlement::NOCLEGI_RYCZ_SZPITAL},
    {u"NOCLEGI_RYCZ_RAZEM", &TripSettlement::NOCLEGI_RYCZ_RAZEM},
    {u"OGOLEM", &TripSettlement::OGOLEM},
    {u"DO_ZAPLATY", &TripSettlement::DO_ZAPLATY},
    {u"KWOTA_ROZLICZENIA", &TripSettlement::KWOTA_ROZLICZENIA},
};

Money orNone(const Amount &amount) { return amount.value_or(Money()); }
double number(const Amount &amount) { return orNone(amount).toDouble(); }

// A lump sum abroad: so many times a part of the country's rate, in its currency and in złoty.
void settleAbroad(const Amount &count, double rate, const Exchange &exchange, Amount &inCurrency,
                  Amount &inZloty) {
    // Emptied first, so that a count that was taken away leaves no old amount behind. A count of 0
    // still gives 0.00.
    inCurrency = inZloty = {};
    if (!count)
        return;
    // The part of the rate is rounded before it is multiplied: a tenth of 49.37 is 4.94, and three
    // of them make 14.82, not 14.81.
    inCurrency = *count * toWholeGrosze(rate);
    inZloty = exchange.toZloty(*inCurrency);
}

struct ProvidedMeal {
    Amount count;
    double share; // of the per diem
};

// A count of 0 is an entry too; only when neither per diems nor meals hold a value does the result
// stay empty.
bool isEmpty(const Amount &perDiems, std::initializer_list<ProvidedMeal> meals) {
    return !perDiems &&
           std::ranges::none_of(meals, [](const ProvidedMeal &each) { return each.count.has_value(); });
}

// No more meals of a kind are taken off than mostMeals.
Money lessMeals(const Amount &perDiems, const Amount &rate, double mostMeals,
                std::initializer_list<ProvidedMeal> meals) {
    // With 1.5 per diems, mostMeals of 2 and three breakfasts at 0.25, two are taken off: 1.5 -
    // 0.5 leaves one whole rate.
    double part = number(perDiems);
    for (const auto &[count, share] : meals)
        part -= share * std::min(number(count), mostMeals);
    // Meals can outweigh the time: half a per diem with all three meals at home comes to 0.5 -
    // 1.0, which is paid as zero rather than charged.
    return std::max(toWholeGrosze(part * number(rate)), Money());
}

} // namespace

std::span<const TripSettlement::Column> TripSettlement::given() { return givenColumns; }
std::span<const TripSettlement::Column> TripSettlement::settled() { return settledColumns; }

void TripSettlement::settleTransport() {
    RYCZ_DOJAZD = {};
    if (IL_RYCZ_DOJAZD)
        RYCZ_DOJAZD = *IL_RYCZ_DOJAZD * orNone(STAWKA_RYCZ_DOJAZD);
    // Each such count is worth a whole per diem of the country, each IL_RYCZ_DOJAZD_KOM below a
    // tenth of one.
    settleAbroad(IL_RYCZ_DOJAZD_DWORZEC, number(DIETA_KRAJU), country, KWOTA_RYCZ_DOJAZD_DWORZEC,
                 RYCZ_DOJAZD_DWORZEC);
    settleAbroad(IL_RYCZ_DOJAZD_KOM, 0.10 * number(DIETA_KRAJU), country, KWOTA_RYCZ_DOJAZD_KOM,
                 RYCZ_DOJAZD_KOM);
    RYCZ_DOJAZD_RAZEM = orNone(RYCZ_DOJAZD) + orNone(RYCZ_DOJAZD_DWORZEC) + orNone(RYCZ_DOJAZD_KOM);
    RAZEM_PRZEJAZDY = orNone(SUMA_PRZEJAZDOW) + *RYCZ_DOJAZD_RAZEM;
}

// At home half a per diem still loses a whole breakfast, abroad a third loses a third of one.
void TripSettlement::settlePerDiems() {
    const std::initializer_list<ProvidedMeal> atHome = {
        {IL_POTR_S, 0.25}, {IL_POTR_O, 0.50}, {IL_POTR_K, 0.25}};
    const std::initializer_list<ProvidedMeal> abroad = {
        {IL_POTR_ZAGR_S, 0.15}, {IL_POTR_ZAGR_O, 0.30}, {IL_POTR_ZAGR_K, 0.30}, {IL_POTR_ZAGR_I, 0.25}};
    DIETY = KWOTA_DIETY_ZAGR = DIETY_ZAGR = {};
    // Rounding up lets 0.5 per diems lose one meal of each kind and 1.5 lose two. Abroad the count
    // itself is the limit, so 0.33 loses at most 0.33 of a meal.
    if (!isEmpty(IL_DIETY, atHome))
        DIETY = lessMeals(IL_DIETY, STAWKA_DIETY, MyCeil(number(IL_DIETY), 0), atHome);
    if (!isEmpty(IL_DIETY_ZAGR, abroad)) {
        KWOTA_DIETY_ZAGR = lessMeals(IL_DIETY_ZAGR, DIETA_KRAJU, number(IL_DIETY_ZAGR), abroad);
        DIETY_ZAGR = country.toZloty(*KWOTA_DIETY_ZAGR);
    }
    DIETY_RAZEM = orNone(DIETY) + orNone(DIETY_ZAGR);
}

void TripSettlement::settleNights() {
    NOCLEGI_RYCZ = {};
    if (IL_NOCLEGI_RYCZ)
        NOCLEGI_RYCZ = orNone(STAWKA_NOCLEGU) * *IL_NOCLEGI_RYCZ;
    // A night abroad is worth a quarter of the country's limit for nights, one in
    // IL_NOCLEGI_RYCZ_SZPITAL a quarter of its per diem.
    settleAbroad(IL_NOCLEGI_RYCZ_ZAGR, 0.25 * number(NOCLEG_KRAJU), country, KWOTA_NOCLEGI_RYCZ_ZAGR,
                 NOCLEGI_RYCZ_ZAGR);
    settleAbroad(IL_NOCLEGI_RYCZ_SZPITAL, 0.25 * number(DIETA_KRAJU), country, KWOTA_NOCLEGI_RYCZ_SZPITAL,
                 NOCLEGI_RYCZ_SZPITAL);
    NOCLEGI_RYCZ_RAZEM = orNone(NOCLEGI_RYCZ) + orNone(NOCLEGI_RYCZ_ZAGR) + orNone(NOCLEGI_RYCZ_SZPITAL);
}

// DO_ZAPLATY must be set already. It is in złoty and DYSPOZYCJA_WAL in the country's currency, so
// one of them is converted before they are subtracted.
Money TripSettlement::amountToSettle() const {
    const Money disposedOf = orNone(DYSPOZYCJA_WAL);
    if (!inForeignCurrency)
        return *DO_ZAPLATY - country.toZloty(disposedOf);
    // Without a rate there is nothing to divide by, and the result is zero, not empty.
    if (country.rate == 0)
        return {};
    // The reverse of Exchange::toZloty: 27.50 zł at 1.10 for 100 units are 2500 units.
    return toWholeGrosze(country.unit * number(DO_ZAPLATY) / country.rate) - disposedOf;
}

void TripSettlement::settle() {
    ZALICZKA_ZAGR = advance.toZloty(orNone(KWOTA_ZAL));
    ZALICZKA = orNone(ZALICZKA_KRAJ) + *ZALICZKA_ZAGR;
    settleTransport();
    settlePerDiems();
    settleNights();
    OGOLEM = *RAZEM_PRZEJAZDY + *DIETY_RAZEM + orNone(NOCLEGI_RACH) + *NOCLEGI_RYCZ_RAZEM + orNone(INNE_WYD);
    // Emptied before the early return, so that it leaves no amount from an earlier run.
    DO_ZAPLATY = KWOTA_ROZLICZENIA = {};
    // At a rate of 0 the advance converts to nothing, and the whole cost would seem still unpaid.
    if (advance.rate == 0 && orNone(KWOTA_ZAL) != Money())
        return; // nobody knows yet what was paid already
    // Negative when the advance was larger than the cost: 500 less 620 is -120, to be given back.
    DO_ZAPLATY = *OGOLEM - *ZALICZKA;
    KWOTA_ROZLICZENIA = amountToSettle();
}
