#include "documents/work_certificate/benefit_periods.h"

#include "platform/ado/ado_query.h"
#include "tables/rows_by_sql.h"

using namespace Qt::StringLiterals;

namespace {

void addBenefits(std::vector<CertifiedBenefit> &periods, int employment, int absence,
                 const QString &condition, SqlParameters values = {}) {
    values.push_back({u"Employment"_s, employment});
    values.push_back({u"Absence"_s, absence});
    const auto rows =
        selectRows(u"SELECT [OKRES_OD],[OKRES_DO],[X_I_DZIECKA] FROM KART_ZAS A WITH (NOLOCK) "
                   "WHERE [X_I_HISTORII]=:Employment AND [R_NIEOB]=:Absence AND [X_ZAMIEN_NA_URLOP]=0%1 "
                   "ORDER BY [OKRES_OD]"_s.arg(condition),
                   values);
    for (; !rows->Eof(); rows->Next()) {
        const CertifiedBenefit card = {rows->Fields()[0]->AsDateTime(), rows->Fields()[1]->AsDateTime(),
                                       rows->Fields()[2]->AsInteger()};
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
        addBenefits(periods, employment.ide, absence, {});
    return periods;
}

std::vector<CertifiedBenefit> benefitsWithoutRequest(const CertifiedWork &work, int absence) {
    std::vector<CertifiedBenefit> periods;
    addBenefits(periods, work.employment.ide, absence,
                u" AND [OKRES_OD]<=:Last AND [X_KORZAS]=0 AND NOT EXISTS (SELECT 1 FROM DZIECI_WNIOSKIURL R "
                "WITH (NOLOCK) INNER JOIN DZIECI C WITH (NOLOCK) ON C.[X_I]=R.[X_I_DZIECKA] INNER JOIN "
                "HISTORIA E WITH (NOLOCK) ON E.[X_IPracownik]=C.[X_IPracownik] WHERE "
                "E.[X_I]=A.[X_I_HISTORII] AND R.[DATA_OD]<=A.[OKRES_DO] AND R.[DATA_DO]>=A.[OKRES_OD])"_s,
                {{u"Last"_s, Variant::dateTime(work.lastDay)}});
    return periods;
}
