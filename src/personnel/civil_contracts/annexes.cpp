#include "personnel/civil_contracts/annexes.h"

#include "foundation/dates/calendar_dates.h"

namespace {

TDateTime firstDayOf(const DetailRows &mandates, const DetailRows::Row &mandate) {
    const TDateTime start = mandate[u"Data_rozpoczecia_pracy"].toDateTime();
    const int amended = mandate[u"X_IUmowy"].toInt();
    const bool bringsTermsByHours = amended != 0 && mandates.first([amended](const auto &other) {
        return other[u"X_I"].toInt() == amended && !other[u"Wg_kwoty"].toBool();
    });
    return bringsTermsByHours ? std::max(start, mandate[u"Data_aneksu"].toDateTime()) : start;
}

} // namespace

bool TermsInForce::applyWithin(TDateTime first, TDateTime last) const {
    return (to == 0 || from <= to) && CommonPeriods(from, to, first, last);
}

TermsInForce termsInForce(const DetailRows &mandates, const DetailRows::Row &mandate) {
    const int id = mandate[u"X_I"].toInt();
    const bool byAmount = mandate[u"Wg_kwoty"].toBool();
    TermsInForce terms = {.from = firstDayOf(mandates, mandate),
                          .to = mandate[u"Data_zakonczenia_pracy"].toDateTime()};
    for (const DetailRows::Row &annex : mandates) {
        if (annex[u"X_IUmowy"].toInt() != id)
            continue;
        const TDateTime lastDay = (byAmount ? terms.from : firstDayOf(mandates, annex)) - 1;
        if (terms.to != 0 && terms.to <= lastDay)
            continue;
        terms.to = lastDay;
        terms.endWithAnnex = true;
    }
    return terms;
}
