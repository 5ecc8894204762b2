/*
 * Sorts the rates of a trip, drops repeated ones and writes them as an HTML table with a row of
 * titles.
 */
#include "hr/trips/rate_list.h"

#include <algorithm>
#include <tuple>

using namespace Qt::StringLiterals;

QString rateListAsHtml(std::vector<ListedRate> rates) {
    const auto codeAndDay = [](const ListedRate &rate) { return std::tie(rate.code, rate.day); };
    // Sorting brings equal pairs of code and day together, as unique compares only neighbours.
    // Being stable, it lets the rate listed first survive.
    std::ranges::stable_sort(rates, {}, codeAndDay);
    const auto repeated = std::ranges::unique(rates, {}, codeAndDay);
    rates.erase(repeated.begin(), repeated.end());

    QString html = u"<TABLE #bgCiemny# cellspacing=1 cellpadding=2><TR>"_s;
    for (const QStringView title : {u"Waluta", u"Kurs", u"Data", u"Nr tabeli"})
        html += u"<TD #bgJasny#>%1</TD>"_s.arg(title);
    html += u"</TR>"_s;
    for (const ListedRate &rate : rates) {
        html += u"<TR>"_s;
        // The texts are escaped, so a character such as < in a table number can't break the
        // markup.
        for (const QString &cell : {rate.code, rate.rate, rate.day, rate.table})
            html += u"<TD #_bgBiały#>%1</TD>"_s.arg(cell.toHtmlEscaped());
        html += u"</TR>"_s;
    }
    return html + u"</table>"_s;
}
