/*
 * Builds the HTML rows of the table of journeys in a trip's papers. Each leg becomes one row of
 * cells, and JourneyColumns decides between 8 columns for an order and 12 for a foreign bill.
 * journeyRows writes just the legs, while journeyForm may replace them by a single row for an
 * attachment and then pads the table with empty rows. The three kinds of row must keep the same
 * number of columns, or the table loses its shape.
 */
#include "documents/trips/journey_rows.h"

#include "documents/engine/html.h"
#include "documents/trips/trip_cells.h"
#include "hr/trips/trip_prices.h"
#include "platform/system/format_date.h"
#include "platform/system/format_number.h"

using namespace Qt::StringLiterals;

namespace {

constexpr int rowsOfForm = 5;
const QString blank = u"&nbsp;"_s;

// Plain text is escaped here, while a cell that is markup already, such as a blank one, must not
// be escaped again.
QString written(const TagText &cell) { return cell.isMarkup ? cell.text : html(cell.text); }

// --- Cells

QString leftCell(const QString &markup) { return u"<TD #_bgBiały#>%1</TD>"_s.arg(markup); }
QString rightCell(const QString &markup) { return u"<TD #_bgBiały# ALIGN=RIGHT>%1</TD>"_s.arg(markup); }
QString amountCell(Money amount) { return rightCell(written(FormatKwotaCell(amount))); }
QString row(const QString &cells) { return u"<TR>%1</TR>"_s.arg(cells); }

QString placeAndTime(const QString &place, TDateTime day, TDateTime time) {
    return leftCell(written(FormatTextCell(place))) +
           leftCell(u"<NOBR>%1</NOBR>"_s.arg(written(dateCell(day)))) +
           leftCell(formatDateTime(u"hh:nn", time));
}

// Gives six cells. A single leg is passed as both first and last; for an attachment the start
// comes from the first leg and the end from the last.
QString way(const Journey &first, const Journey &last) {
    return placeAndTime(first.from, first.departureDay, first.departureTime) +
           placeAndTime(last.to, last.arrivalDay, last.arrivalTime);
}

QString meansOfTransport(const Journey &leg) {
    if (leg.means == companyVehicle)
        return u"służbowy"_s;
    // The test needs the vehicle codes from carUpTo900ccm to moped to stay in one unbroken range.
    // The rate is shown for one kilometre: if kilometresOfRate is 100, a rate of 80 becomes 0.8.
    if (leg.means >= carUpTo900ccm && leg.means <= moped)
        return currToStr(leg.kilometres) + u"km*"_s +
               currToStr(leg.rateFor100km / Money::fromInteger(kilometresOfRate));
    return html(leg.ticketKind);
}

// --- Rows

QString journeyRow(const Journey &leg, JourneyColumns columns) {
    const QString cells = way(leg, leg) + leftCell(meansOfTransport(leg));
    if (columns == JourneyColumns::ofOrder)
        return row(cells + amountCell(leg.cost));
    // Six cells of the way and one for the means make 7; kilometres, price, currency, cost and the
    // mark bring them to 12. A leg at home fills price and currency with two blanks to keep that
    // count.
    return row(cells + amountCell(leg.kilometres) +
               (leg.isAbroad ? amountCell(leg.ticketPrice) + leftCell(written(FormatTextCell(leg.currency)))
                             : leftCell(blank).repeated(2)) +
               amountCell(leg.cost) + rightCell(leg.isAttached ? u"X"_s : blank));
}

QString rowOfAttachment(const Journeys &journeys, JourneyColumns columns) {
    const bool isBill = columns == JourneyColumns::ofForeignBill;
    // The three blanks stand in for kilometres, price and currency, so the total falls under the
    // costs.
    return row(way(journeys.legs.front(), journeys.legs.back()) + leftCell(u"rozliczenie wg załącznika"_s) +
               (isBill ? rightCell(blank).repeated(3) : QString()) + amountCell(journeys.total) +
               (isBill ? rightCell(u"X"_s) : QString()));
}

QString emptyRow(JourneyColumns columns) {
    return row(leftCell(blank.repeated(8)).repeated(columns == JourneyColumns::ofOrder ? 8 : 12));
}

} // namespace

QString journeyRows(std::span<const Journey> legs, JourneyColumns columns) {
    QString rows;
    for (const Journey &leg : legs)
        rows += journeyRow(leg, columns);
    return rows;
}

QString journeyForm(const Journeys &journeys, JourneyColumns columns) {
    QString rows;
    int filled = 0;
    if (!journeys.isSettledByAttachment) {
        rows = journeyRows(journeys.legs, columns);
        filled = int(journeys.legs.size());
    } else if (!journeys.legs.empty()) {
        rows = rowOfAttachment(journeys, columns); // which takes no journey's place
    }
    // Seven legs give 5 - 7 = -2, and repeated() returns an empty text for a count below 1, so a
    // long trip gets no padding. With an attachment filled stays 0, and five empty rows follow its
    // row.
    return rows + emptyRow(columns).repeated(rowsOfForm - filled);
}
