#include "personnel/employments/days_employed.h"

#include "foundation/dates/calendar_dates.h"
#include "personnel/pay_answers/kept_for_position.h"
#include "tables/rows_by_sql.h"

#include <algorithm>

using namespace Qt::StringLiterals;

namespace {

// Those that have gone to his history count as well; other employers' have no name there.
std::vector<ContractSpan> readSpans(int employee) {
    std::vector<ContractSpan> spans;
    const auto employments = selectRows(u"SELECT [Od],[Do] FROM HISTORIA WITH (NOLOCK) WHERE "
                                        u"[X_IPracownik]=:Employee AND [AzNazwa]<>'' AND [Od] IS NOT NULL"_s,
                                        {{u"Employee"_s, employee}});
    for (const TDataSet &row : employments)
        spans.push_back({row[u"Od"].AsDateTime(), row[u"Do"].AsDateTime()});
    return spans;
}

} // namespace

bool DaysEmployed::anyIn(TDateTime from, TDateTime to) {
    static KeptForPosition<int, std::vector<ContractSpan>> kept;
    if (!spans)
        spans = kept.get(employee, [this] { return readSpans(employee); });
    return std::ranges::any_of(
        *spans, [=](const ContractSpan &span) { return CommonPeriods(span.from, span.to, from, to); });
}
