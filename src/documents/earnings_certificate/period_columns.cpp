/*
 * Lists periods of absence as lines in four parallel cells, where the n-th line of each cell
 * belongs to the same period.
 */
#include "documents/earnings_certificate/period_columns.h"

#include "documents/earnings_certificate/certificate_cells.h"
#include "platform/system/format_date.h"

using namespace Qt::StringLiterals;

namespace {

// The heading comes with the first line alone, so repeated calls with the same columns extend the
// list.
void addLine(QString &column, const QString &heading, const QString &text) {
    column += (column.isEmpty() ? smallHeading(heading) : u"<br>"_s) + highlighted(text);
}

} // namespace

// All periods of a call share one kind; an empty array leaves the columns as they were.
void WierszeOkresow(PeriodColumns &columns, const TKpOkresArray &periods, const QString &KindText) {
    for (const TKpOkresRecord &period : periods) {
        addLine(columns.start, u"od"_s, dateToStr(period.OdDaty));
        addLine(columns.end, u"do"_s, dateToStr(period.DoDaty));
        addLine(columns.days, u"il.dni"_s, QString::number(period.IlDni));
        addLine(columns.kind, u"rodzaj"_s, KindText);
    }
}
