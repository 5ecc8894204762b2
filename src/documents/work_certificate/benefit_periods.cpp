#include "documents/work_certificate/benefit_periods.h"

#include "platform/ado/ado_query.h"
#include "tables/rows_by_sql.h"

using namespace Qt::StringLiterals;

std::vector<EarlierBenefit> earlierBenefits(const CertifiedWork &work, int absence) {
    std::vector<EarlierBenefit> benefits;
    for (const EarlierEmployment &employment : work.earlier) {
        const auto rows =
            selectRows(u"SELECT [OKRES_OD],[OKRES_DO],[X_I_DZIECKA] FROM KART_ZAS WITH (NOLOCK) "
                       "WHERE [X_I_HISTORII]=:Employment AND [R_NIEOB]=:Absence ORDER BY [OKRES_OD]"_s,
                       {{u"Employment"_s, employment.ide}, {u"Absence"_s, absence}});
        for (; !rows->Eof(); rows->Next())
            benefits.push_back({rows->Fields()[0]->AsDateTime(), rows->Fields()[1]->AsDateTime(),
                                rows->Fields()[2]->AsInteger()});
    }
    return benefits;
}
