/*
 * Reads the benefit cards of employments from KART_ZAS and joins those that follow each other into
 * periods. Both public functions collect through addBenefits, which appends to the vector it is
 * given: once for each earlier employment, or once for the certified one with a further condition.
 */
#include "documents/work_certificate/benefit_periods.h"

#include "personnel/employments/last_day.h"
#include "platform/ado/ado_query.h"
#include "tables/rows_by_sql.h"

using namespace Qt::StringLiterals;

namespace {

void addBenefits(std::vector<CertifiedBenefit> &periods, int employment, TDateTime certifiedUntil,
                 int absence, const QString &condition = {}) {
    // The earlier of the two days is the limit: cards that begin after it are not read, and a card
    // that runs past it is cut to it.
    const TDateTime last = std::min(certifiedUntil, lastDayOfEmployment(employment));
    // The condition lands directly behind the name :Last, so it has to begin with a space.
    const auto rows = selectRows(
        u"SELECT [OKRES_OD],[OKRES_DO],[X_I_DZIECKA] FROM KART_ZAS A WITH (NOLOCK) "
        "WHERE [X_I_HISTORII]=:Employment AND [R_NIEOB]=:Absence AND [X_ZAMIEN_NA_URLOP]=0 "
        "AND [OKRES_OD]<=:Last%1 ORDER BY [OKRES_OD]"_s.arg(condition),
        {{u"Employment"_s, employment}, {u"Absence"_s, absence}, {u"Last"_s, Variant::dateTime(last)}});
    for (const TDataSet &row : rows) {
        const CertifiedBenefit card = {row.Fields()[0]->AsDateTime(),
                                       std::min(row.Fields()[1]->AsDateTime(), last),
                                       row.Fields()[2]->AsInteger()};
        // Cards for 1 to 31 January and 1 to 28 February of one child become 1 January to 28
        // February; a day between them or another child begins a new period. This needs the rows
        // ordered by OKRES_OD. As the vector is shared, a period may also go on from one earlier
        // employment into the next.
        if (!periods.empty() && periods.back().child == card.child && periods.back().to + 1 == card.from)
            periods.back().to = card.to;
        else
            periods.push_back(card);
    }
}

} // namespace

std::vector<CertifiedBenefit> earlierBenefits(const CertifiedWork &work, int absence) {
    std::vector<CertifiedBenefit> periods;
    for (const EarlierEmployment &employment : work.earlier)
        addBenefits(periods, employment.ide, work.lastDay, absence);
    return periods;
}

std::vector<CertifiedBenefit> benefitsWithoutRequest(const CertifiedWork &work, int absence) {
    std::vector<CertifiedBenefit> periods;
    // A card is left out whole as soon as a request for any child of the same employee shares a
    // day with it, whichever child the card names.
    addBenefits(periods, work.employment.ide, work.lastDay, absence,
                u" AND [X_KORZAS]=0 AND NOT EXISTS (SELECT 1 FROM DZIECI_WNIOSKIURL R "
                "WITH (NOLOCK) INNER JOIN DZIECI C WITH (NOLOCK) ON C.[X_I]=R.[X_I_DZIECKA] INNER JOIN "
                "HISTORIA E WITH (NOLOCK) ON E.[X_IPracownik]=C.[X_IPracownik] WHERE "
                "E.[X_I]=A.[X_I_HISTORII] AND R.[DATA_OD]<=A.[OKRES_DO] AND R.[DATA_DO]>=A.[OKRES_OD])"_s);
    return periods;
}
