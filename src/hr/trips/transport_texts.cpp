/*
 * Shows the means of transport in SRODEK_LOK as words, chosen by RODZ_SRODKA_LOK of the same row.
 * Public means have a list of their own, mixed means have no words, and the rest use the list that
 * the caller gives.
 */
#include "hr/trips/transport_texts.h"

#include "hr/trips/trip_prices.h"
#include "tables/description/declared_fields.h"
#include "tables/rado_table.h"

using namespace Qt::StringLiterals;

const TSI SrodekLokValSkr = {u"SRODEK_LOK"_s,
                             {u"służbowy"_s, u"pon.900 "_s, u"pow.900 "_s, u"motocykl"_s, u"motorow."_s,
                              u"pociąg  "_s, u"samolot "_s, u"autobus "_s, u"inny"_s, u"brak poj."_s},
                             {}};

namespace {

void showMeans(RADOTable &table, const std::function<const TSI *()> &vehicles) {
    TField &means = table[u"SRODEK_LOK"];
    const auto kind = [&table] { return table[u"RODZ_SRODKA_LOK"].AsInteger(); };
    // The list is chosen at each call, since the kind can differ from row to row.
    showAsWords(means, [=, &table] {
        return kind() == byPublicMeans ? table.CodeTexts(u"SRODEK_LOK_2"_s) : vehicles();
    });
    // The handlers that showAsWords has just set are kept inside the new ones, so it has to run
    // first. For mixed means the text stays as it was handed in.
    means.OnGetText = [=, words = means.OnGetText](TField &field, QString &text, bool display) {
        if (kind() != byMixedMeans)
            words(field, text, display);
    };
    means.OnSetText = [=, words = means.OnSetText](TField &field, const QString &text) {
        // With mixed means any entered text stores 0.
        kind() == byMixedMeans ? field.SetAsInteger(0) : words(field, text);
    };
}

} // namespace

void showMeansOfTrip(RADOTable &trips) {
    showMeans(trips, [&trips] { return trips.CodeTexts(u"SRODEK_LOK"_s); });
}

void showMeansOfLeg(RADOTable &legs) {
    showMeans(legs, [] { return &SrodekLokValSkr; });
}
