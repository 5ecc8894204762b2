// The bill for a trip abroad. It computes nothing: all sums are columns of the trip.

#include "documents/trips/current_trip.h"
#include "documents/trips/deducted_meals.h"
#include "documents/trips/expense_columns.h"
#include "documents/trips/trip_cells.h"
#include "documents/trips/trip_tags.h"
#include "hr/trips_module.h"

using namespace Qt::StringLiterals;

namespace {

using namespace tripValue;

// Counts go through FormatCurrCell and sums through FormatKwotaCell, so half a day reads "2,5"
// here, where amount would write it like a sum. A count of 0 leaves a blank cell, because the mode
// stays at blankCell.
TagText count(const TField &value) { return FormatCurrCell(value.AsCurrency()); }

// setTripTags walks these rows in order and shows each column of the current trip with the
// function in the third place. One column may serve several tags: ZALICZKA gives a sum, the same
// in words, and a plain amount further down. For a sum of 0 the OrDots functions leave dots to
// write on, while amount leaves a blank cell.
constexpr TripTag ownTags[] = {
    {u"#Zaliczka#", u"ZALICZKA", amountOrDots},
    {u"#Zaliczka_slownie#", u"ZALICZKA", inWordsOrDots},
    {u"#Ogolem#", u"OGOLEM", amountOrDots},
    {u"#Ogolem_slownie#", u"OGOLEM", inWordsOrDots},
    // Travel
    {u"#PrzejazdyPLN#", u"SUMA_PRZEJAZDOW", amount},
    {u"#Ryczałt_dojazd_kraj_ilosc#", u"IL_RYCZ_DOJAZD", amount},
    {u"#Ryczałt_dojazd_krajPLN#", u"RYCZ_DOJAZD", amount},
    {u"#Dojazd_dworzec_zagr#", u"KWOTA_RYCZ_DOJAZD_DWORZEC", amount},
    {u"#Dojazd_dworzec_zagr_ilosc#", u"IL_RYCZ_DOJAZD_DWORZEC", amount},
    {u"#Dojazd_dworzec_zagrPLN#", u"RYCZ_DOJAZD_DWORZEC", amount},
    {u"#Komunikacja_miejska_zagr#", u"KWOTA_RYCZ_DOJAZD_KOM", amount},
    {u"#Komunikacja_miejska_zagr_ilosc#", u"IL_RYCZ_DOJAZD_KOM", amount},
    {u"#Komunikacja_miejska_zagrPLN#", u"RYCZ_DOJAZD_KOM", amount},
    {u"#Ryczałt_dojazd_PLN#", u"RYCZ_DOJAZD_RAZEM", amount},
    // Per diems
    {u"#Il.diet#", u"IL_DIETY", count},
    {u"#Diety_krajPLN#", u"DIETY", amount},
    {u"#Il.diet_zagranicznych#", u"IL_DIETY_ZAGR", count},
    {u"#Dieta_dzienna_zagr#", u"KWOTA_DIETY_ZAGR", amount},
    {u"#Dieta_dzienna_zagrPLN#", u"DIETY_ZAGR", amount},
    {u"#DietyPLN#", u"DIETY_RAZEM", amount},
    // Accommodation
    {u"#Noclegi_ryczalt_kraj_ilosc#", u"IL_NOCLEGI_RYCZ", amount},
    {u"#Noclegi_ryczalt_krajPLN#", u"NOCLEGI_RYCZ", amount},
    {u"#Noclegi_ryczalt_zagranica_ilosc#", u"IL_NOCLEGI_RYCZ_ZAGR", amount},
    {u"#Noclegi_ryczalt_zagranica#", u"KWOTA_NOCLEGI_RYCZ_ZAGR", amount},
    {u"#Noclegi_ryczalt_zagranicaPLN#", u"NOCLEGI_RYCZ_ZAGR", amount},
    {u"#Pobyt_w_szpitalach_ilosc#", u"IL_NOCLEGI_RYCZ_SZPITAL", amount},
    {u"#Pobyt_w_szpitalach#", u"KWOTA_NOCLEGI_RYCZ_SZPITAL", amount},
    {u"#Pobyt_w_szpitalachPLN#", u"NOCLEGI_RYCZ_SZPITAL", amount},
    {u"#Noclegi_ryczaltPLN#", u"NOCLEGI_RYCZ_RAZEM", amount},
    {u"#Noclegi_rachunekPLN#", u"NOCLEGI_RACH", amount},
    // Totals
    {u"#Inne_wydatki_rachunekPLN#", u"INNE_WYD", amount},
    {u"#Koszt_ogolemPLN#", u"OGOLEM", amount},
    {u"#ZaliczkaPLN#", u"ZALICZKA_KRAJ", amount},
    {u"#Zaliczka_w_walucie#", u"KWOTA_ZAL", amount},
    {u"#Zaliczka_w_waluciePLN#", u"ZALICZKA_ZAGR", amount},
    {u"#ZaliczkiPLN#", u"ZALICZKA", amount},
    {u"#Rozliczenie_koncowePLN#", u"DO_ZAPLATY", amount},
};
// Both allTags, which declares the tags, and the fill function, which sets them, read this one
// list, so a row added to ownTags is declared and filled together. It must stand above
// foreignBill: objects of one file are initialised from top to bottom, and allTags reads the list
// while foreignBill is being built.
const TripTags tagsOfBill = {tagsOfTripPapers(), ownTags};

// --- Per diems

// Of the counts of meals, which older versions kept.
Money largest(std::initializer_list<QStringView> counts) {
    // Starting from 0 means the result is never negative, and columns that are all 0 give 0, which
    // the callers show as a blank cell. The columns are compared, not added: 0, 2.5 and 1 give
    // 2.5.
    Money result;
    for (const QStringView column : counts)
        result = std::max(result, Money::fromDouble(JDM->DelegacjeT->FieldByName(column).AsFloat()));
    return result;
}

void setPerDiems(BuiltInDocument &document) {
    // Without deducted meals the tag gets an empty text, and text() is not asked at all.
    const auto textOf = [](const DeductedMeals &meals) { return meals.any() ? meals.text() : QString(); };
    document.set(u"#Potr_diety#", textOf(DeductedMeals::atHome(*JDM->DelegacjeT)));
    document.set(u"#Potr_diety_zagr#", textOf(DeductedMeals::abroad(*JDM->DelegacjeT)));
    document.set(u"#Diety_kraj_ilosc#",
                 FormatKwotaCell(largest({u"IL_DIETY_S", u"IL_DIETY_O", u"IL_DIETY_K"})));
    // Takes the format of a count, unlike the days at home above, which take that of a sum. It
    // also compares four columns instead of three.
    document.set(u"#Dieta_dzienna_zagr_ilosc#",
                 FormatCurrCell(largest(
                     {u"IL_DIETY_ZAGR_S", u"IL_DIETY_ZAGR_O", u"IL_DIETY_ZAGR_K", u"IL_DIETY_ZAGR_I"})));
}

// --- Expenses with a bill

constexpr struct {
    // Picks the expenses that ExpenseColumns::of gathers for this row and decides, through
    // isForeignExpense, whether setExpenses also sets prices and currencies. A row of a foreign
    // kind therefore has to name both of those tags.
    int kind;
    QStringView costs, nights, marks, prices = {}, currencies = {}; // the last two abroad only
} expenseTags[] = {
    {domesticAccommodation, u"#Noclegi_rachunek_krajPLN#", u"#Noclegi_rachunek_kraj_ilosc#",
     u"#Noclegi_rachunek_kraj_zal#"},
    {otherDomesticExpense, u"#Inne_wydatki_rachunek_krajPLN#", u"#Inne_wydatki_rachunek_kraj_ilosc#",
     u"#Inne_wydatki_rachunek_kraj_zal#"},
    {foreignAccommodation, u"#Noclegi_rachunek_zagrPLN#", u"#Noclegi_rachunek_zagr_ilosc#",
     u"#Noclegi_rachunek_zagr_zal#", u"#Noclegi_rachunek_zagr#", u"#Noclegi_rachunek_zagr_waluta#"},
    {otherForeignExpense, u"#Inne_wydatki_rachunek_zagrPLN#", u"#Inne_wydatki_rachunek_zagr_ilosc#",
     u"#Inne_wydatki_rachunek_zagr_zal#", u"#Inne_wydatki_rachunek_zagr#",
     u"#Inne_wydatki_rachunek_zagr_waluta#"},
};

void setExpenses(BuiltInDocument &document) {
    // Read once and then split by kind, so all rows of expenseTags show the same state of the
    // trip.
    const std::vector<BilledExpense> expenses = expensesOfTrip();
    // A column without lines becomes a non-breaking space, so that its cell still has content. The
    // lines pass as markup, so nothing escapes them after this point.
    const auto cell = [](const QString &lines) {
        return TagText::markup(lines.isEmpty() ? u"&nbsp;"_s : lines);
    };
    for (const auto &tags : expenseTags) {
        const ExpenseColumns columns = ExpenseColumns::of(expenses, tags.kind);
        document.set(tags.costs, cell(columns.costs));
        document.set(tags.marks, cell(columns.marks));
        // Templates ask for these nights at home by "".
        document.set(tags.nights, tags.kind == domesticAccommodation ? TagText::markup(columns.nights)
                                                                     : cell(columns.nights));
        if (!isForeignExpense(tags.kind))
            continue;
        document.set(tags.prices, cell(columns.prices));
        document.set(tags.currencies, cell(columns.currencies));
    }
}

// --- What is paid out or given back: in złoty, or in the currency of the country

void settle(BuiltInDocument &document) {
    const TDataSet &trip = *JDM->DelegacjeT;
    const TField &rest = trip[u"KWOTA_ROZLICZENIA"];
    // The pair that is not chosen gets an empty text, with neither a blank cell nor dots. With
    // ROZLICZENIE at 0 and a rest of 120, the two PLN tags show 120 and its words, and the other
    // two are empty.
    const auto fill = [&](QStringView amountTag, QStringView wordsTag, bool isChosen) {
        document.set(amountTag, isChosen ? shownToUser(rest, amount) : TagText());
        document.set(wordsTag, isChosen ? shownToUser(rest, inWordsOrDots) : TagText());
    };
    const bool isInZloty = trip[u"ROZLICZENIE"].AsInteger() == 0;
    fill(u"#Do_zwrotuPLN#", u"#Do_zwrotu_slowniePLN#", isInZloty);
    fill(u"#Do_zwrotu#", u"#Do_zwrotu_slownie#", !isInZloty);
}

// Called while foreignBill is being built, so it uses only the tables of tags and reads no trip.
// Tags that the fill function sets outside those tables have to be listed here by hand.
std::vector<DocumentContent::Tag> allTags() {
    std::vector<DocumentContent::Tag> tags =
        tripTags(tagsOfBill,
                 {u"#Potr_diety#", u"#Potr_diety_zagr#", u"#Diety_kraj_ilosc#", u"#Dieta_dzienna_zagr_ilosc#",
                  u"#Do_zwrotuPLN#", u"#Do_zwrotu_slowniePLN#", u"#Do_zwrotu#", u"#Do_zwrotu_slownie#",
                  u"#Waluta_kraju_docelowego#", u"#Waluta_zaliczki#", u"#Zestawienie_walut#",
                  // Always empty, but users' templates may name them as those of the order do.
                  u"#D_Od#", u"#D_Do#", u"#D_Cel#", u"#D_Gdzie#"});
    // The rows for expenses at home have no tags for prices and currencies. Their empty names are
    // skipped, so that no nameless tag is declared.
    for (const auto &expense : expenseTags)
        for (const QStringView tag :
             {expense.costs, expense.nights, expense.marks, expense.prices, expense.currencies})
            if (!tag.isEmpty())
                tags.push_back({tag});
    return tags;
}

// The fill function reads the current rows of DelegacjeT and ZatrT, so both must be in place
// before it runs; withTraveller is the wrapper given for that call.
const DocumentContent::Registration foreignBill{{
    .document = 122,
    .tags = allTags(),
    .fill =
        [](BuiltInDocument &document) {
            setTripTags(document, tagsOfBill);
            // setTripTags leaves this tag out, since the papers differ in their journeys: this one
            // takes the wide table, padded to at least five rows.
            document.set(u"#Przejazdy#",
                         TagText::markup(journeyForm(journeysOfTrip(), JourneyColumns::ofForeignBill)));
            setPerDiems(document);
            setExpenses(document);
            settle(document);
            document.set(
                u"#Waluta_kraju_docelowego#",
                codeOfCurrency(valueOfCountry(u"X_I_WALUTY"), JDM->DelegacjeT[u"WALUTA_KRAJU"].Value()));
            document.set(u"#Waluta_zaliczki#", currencyOfAdvance());
            document.set(u"#Zestawienie_walut#", TagText::markup(JDM->ListaWalut()));
        },
    .around = withTraveller,
}};

// Has a number only: it declares no tags of its own and no fill function, so this registration
// reads no trip.
const DocumentContent::Registration emptyForeignBill{{.document = 123}};

} // namespace
