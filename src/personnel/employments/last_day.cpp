#include "personnel/employments/last_day.h"

#include "tables/row_by_key.h"

using namespace Qt::StringLiterals;

TDateTime lastDayOfEmployment(int employment) {
    const Variant end = valueByKey(u"SELECT [Do] FROM HISTORIA WITH (NOLOCK)"_s, employment);
    return end.isNull() ? MAX_DATE : end.toDateTime();
}

TDateTime lastDayOfBenefits(int employment) {
    const auto ended =
        selectRows(u"SELECT [Do], [ZDo] FROM HISTORIA WITH (NOLOCK) WHERE [X_I]=:Employment AND "
                   u"[Od] IS NOT NULL AND [Do] IS NOT NULL AND "
                   u"([ZOd] IS NULL OR [ZDo] IS NOT NULL)"_s,
                   {{u"Employment"_s, employment}});
    return ended->Eof() ? MAX_DATE : std::max((*ended)[u"Do"].AsDateTime(), (*ended)[u"ZDo"].AsDateTime());
}
