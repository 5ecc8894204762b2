/*
 * Reads the numbers of meals deducted from a trip's per diems and writes them as one short text.
 */
#include "documents/trips/deducted_meals.h"

#include "platform/dataset/dataset.h"

#include <algorithm>

using namespace Qt::StringLiterals;

bool DeductedMeals::any() const {
    return std::ranges::any_of(counts, [](int count) { return count > 0; });
}

QString DeductedMeals::text() const {
    static constexpr QStringView names[] = {u"śn.x", u"ob.x", u"kol.x", u"in.x"};
    QStringList meals;
    // The names are matched by position, so there may be at most four counts. Abroad, 0, 2, 0 and
    // 1 give "(potr.śn.x 0 ob.x 2 kol.x 0 in.x 1)"; at home the fourth is left out.
    for (size_t meal = 0; meal < counts.size(); ++meal)
        meals += u"%1 %2"_s.arg(names[meal]).arg(counts[meal]);
    return u"(potr.%1)"_s.arg(meals.join(u' '));
}

DeductedMeals DeductedMeals::atHome(const TDataSet &trip) {
    return {{trip[u"IL_POTR_S"].AsInteger(), trip[u"IL_POTR_O"].AsInteger(), trip[u"IL_POTR_K"].AsInteger()}};
}

DeductedMeals DeductedMeals::abroad(const TDataSet &trip) {
    return {{trip[u"IL_POTR_ZAGR_S"].AsInteger(), trip[u"IL_POTR_ZAGR_O"].AsInteger(),
             trip[u"IL_POTR_ZAGR_K"].AsInteger(), trip[u"IL_POTR_ZAGR_I"].AsInteger()}};
}
