#include "benefits/sickness/overlaps.h"

#include "tables/rows_by_sql.h"
#include "worktime/work_context.h"

using namespace Qt::StringLiterals;

namespace {

bool anyMeets(const QString &select, int employment, TDateTime first, TDateTime last) {
    return !selectValue(select + u" AND [STATUS]<>2 AND [OD]<:After AND ([DO]>=:First OR [DO] IS NULL)"_s,
                        {{u"Employment"_s, employment},
                         {u"First"_s, Variant::dateTime(dateOf(first))},
                         {u"After"_s, Variant::dateTime(dateOf(last) + 1)}})
                .isNull();
}

} // namespace

bool SprawdzNieobecnosci(int employment, TDateTime DataOd, TDateTime DataDo) {
    return anyMeets(u"SELECT TOP 1 [X_I] FROM OkresHis WITH (NOLOCK) WHERE [X_IHISTORIA]=:Employment AND "
                    u"[RODZAJ_NIEOBECNOSCI]<>1"_s,
                    employment, DataOd, DataDo);
}

// Cash that was paid instead of leave takes none.
bool SprawdzKarteUrlopowa(int employment, TDateTime DataOd, TDateTime DataDo) {
    return anyMeets(u"SELECT TOP 1 [X_I] FROM KART_URL WITH (NOLOCK) WHERE [X_I_HISTORII]=:Employment AND "
                    u"[L]=0 AND [R_DNIA]<>6 AND [R_DNIA]<>8"_s,
                    employment, DataOd, DataDo);
}
