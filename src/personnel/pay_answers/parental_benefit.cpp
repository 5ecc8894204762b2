#include "personnel/pay_answers/parental_benefit.h"

#include "personnel/pay_answers/kept_for_position.h"
#include "personnel/seniority/absence_rows.h"
#include "platform/ado/ado_query.h"
#include "tables/rows_by_sql.h"

using namespace Qt::StringLiterals;

Money parentalBenefit(int employment, TDateTime from, TDateTime to) {
    static KeptForPosition<std::tuple<int, TDateTime, TDateTime>, Money> kept;
    return *kept.get({employment, from, to}, [&] {
        const auto sum = selectRows(
            u"SELECT SUM([Zasilek_wychowawczy]) FROM OkresHis WITH (NOLOCK) WHERE [X_IHistoria]=:Employment "
            u"AND [Rodzaj_nieobecnosci]=:Kind AND [Od]<:After AND ([Do]>=:First OR [Do] IS NULL) AND %1"_s
                .arg(absenceInForce),
            {{u"Employment"_s, employment},
             {u"Kind"_s, int(AbsenceKind::parentalLeave)},
             {u"First"_s, Variant::dateTime(from)},
             {u"After"_s, Variant::dateTime(to + 1)}});
        return sum->Fields()[0]->AsCurrency();
    });
}
