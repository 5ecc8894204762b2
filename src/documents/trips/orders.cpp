// Orders for a business trip. The one for a trip at home is its bill, too.

#include "documents/trips/current_trip.h"
#include "documents/trips/deducted_meals.h"
#include "documents/trips/trip_cells.h"
#include "documents/trips/trip_tags.h"
#include "hr/trips_module.h"
#include "platform/system/format_number.h"

using namespace Qt::StringLiterals;

namespace {

// --- At home

constexpr TripTag ownOfDomesticOrder[] = {
    {u"#Zaliczka#", u"ZALICZKA", tripValue::amount},
    {u"#Zaliczka_slownie#", u"ZALICZKA", tripValue::inWordsOrDots},
};
// Used both to declare the tags and to fill them. It has to be defined before domesticOrder, whose
// initialisation reads it.
const TripTags tagsOfDomesticOrder = {tagsOfTripPapers(), tagsOfTripOrders(), ownOfDomesticOrder};

// Returns an empty text only when there are neither days nor deducted meals. For 2.5 days it gives
// "(x 2,5) " followed by the text of the meals; meals alone are enough to show the count, even one
// of 0.
QString perDiems(const TDataSet &trip) {
    const Money days = trip[u"IL_DIETY"].AsCurrency();
    const DeductedMeals meals = DeductedMeals::atHome(trip);
    return days > Money() || meals.any() ? u"(x %1) %2"_s.arg(currToStr(days), meals.text()) : QString();
}

const DocumentContent::Registration domesticOrder{{
    .document = 44,
    .tags = tripTags(tagsOfDomesticOrder, {u"#Ilosc_diety#"}),
    .fill =
        [](BuiltInDocument &document) {
            setTripTags(document, tagsOfDomesticOrder);
            // The form is padded to five rows and honours a settlement by attachment, as this
            // paper also serves as the bill.
            document.set(u"#Przejazdy#",
                         TagText::markup(journeyForm(journeysOfTrip(), JourneyColumns::ofOrder)));
            document.set(u"#Ilosc_diety#", perDiems(*JDM->DelegacjeT));
        },
    .around = withTraveller,
}};

// --- Abroad

constexpr TripTag ownOfForeignOrder[] = {
    {u"#Zaliczka#", u"KWOTA_ZAL", tripValue::amount},
    {u"#Zaliczka_slownie#", u"KWOTA_ZAL", tripValue::inWordsOrDots},
    {u"#ZaliczkaZl#", u"ZALICZKA_KRAJ", tripValue::amount},
    {u"#ZaliczkaZl_slownie#", u"ZALICZKA_KRAJ", tripValue::inWordsOrDots},
};
// The tables at home and abroad share the names #Zaliczka# and #Zaliczka_slownie# but read
// different columns: ZALICZKA there, KWOTA_ZAL here. The two must not be swapped or merged.
const TripTags tagsOfForeignOrder = {tagsOfTripPapers(), tagsOfTripOrders(), ownOfForeignOrder};

const DocumentContent::Registration foreignOrder{{
    .document = 120,
    .tags = tripTags(tagsOfForeignOrder, {u"#Waluta_zaliczki#", u"#Kraj_docelowy#"}),
    .fill =
        [](BuiltInDocument &document) {
            setTripTags(document, tagsOfForeignOrder);
            // Uses journeyRows, not journeyForm: there are no empty rows, and each leg is listed
            // even when the trip is settled by attachment.
            document.set(u"#Przejazdy#",
                         TagText::markup(journeyRows(journeysOfTrip().legs, JourneyColumns::ofOrder)));
            document.set(u"#Waluta_zaliczki#", currencyOfAdvance());
            document.set(u"#Kraj_docelowy#", FormatTextCell(valueOfCountry(u"PANSTWO").toString()));
        },
    .around = withTraveller,
}};

// --- To be filled in by hand

const DocumentContent::Registration emptyDomesticOrder{{.document = 119}};
// Like the empty order above, it has no fill function, so no values of a trip are set by it.
const DocumentContent::Registration emptyForeignOrder{{.document = 121}};

} // namespace
