/*
 * Prints the work card as an HTML page. FillKartaECP reads the month with readPrintedCard and
 * hands it to WorkCardPage, which turns the mask into a list of column numbers and builds each
 * part of the table from that list. dayRows counts a day, adds it to the month's minutes and
 * writes its rows; monthTotal prints those minutes and must therefore come after all the days.
 * Planned columns belong to the day as a whole, those from registerColumn on to a single
 * registration, and this split by number decides which method fills a cell.
 */
#include "printouts/work_card/work_card.h"

#include "foundation/main_var.h"
#include "foundation/pictures/print_shades.h"
#include "platform/system/format_date.h"
#include "printouts/work_card/hours_by_code.h"
#include "printouts/work_card/read_printed_card.h"
#include "worktime/worktime_module.h"

using namespace Qt::StringLiterals;

namespace {

const PageValue blank = PageValue::markup(u"&nbsp;"_s);
PageValue textOrBlank(const QString &text) { return text.isEmpty() ? blank : PageValue(text); }

PageValue lengthText(int minutes) {
    // MyTimeToStr takes a part of a day: 480 minutes are 480 / 1440, a third. Without the cast the
    // whole-number division would give 0.
    return PageValue::markup(MyTimeToStr(TimeKind::total, double(minutes) / minutesOfWholeDay));
}

PageValue registeredValue(const CardRegistration &registration, int column) {
    switch (column) {
    case registerColumn:
        // The line break makes this markup, so the note has to be escaped here.
        return PageValue::markup((registration.kind.isEmpty() ? QString() : registration.kind + u"<br>"_s) +
                                 registration.note.toHtmlEscaped());
    case originColumn:
        return textOrBlank(registration.origin);
    case actualEntry:
        return clockText(registration.entry);
    case actualExit:
        return clockText(registration.exit);
    case countedEntry:
        return clockText(registration.countedEntry);
    case countedExit:
        return clockText(registration.countedExit);
    case orderColumn:
        return textOrBlank(registration.order);
    // What remains are lengths, with CardColumn as the index. The planned columns don't get here,
    // as dayRows asks only from registerColumn on.
    default:
        return lengthText(registration.minutes[size_t(column)]);
    }
}

PageValue plannedValue(const PrintedCardDay &day, const CardMinutes &total, int column) {
    if (isFreeKind(day.kind))
        return blank;
    if (column != plannedEntry && column != plannedExit)
        return lengthText(total[size_t(column)]);
    const Stay &stay = day.shift.stay;
    // A stay of no length means that no shift is planned, so no time is given instead of the same
    // hour twice.
    if (stay.length() == 0)
        return clockText({});
    return clockText(column == plannedEntry ? stay.entryTime() : stay.exitTime());
}

class WorkCardPage {
public:
    explicit WorkCardPage(const QString &mask) {
        // "101" shows columns 1 and 3. Beyond the end of the mask mid() gives an empty text, which
        // isn't "1". The numbers end up ascending, and the order of the cells relies on that.
        for (int column = 1; column <= lastCardColumn; ++column)
            if (mask.mid(column - 1, 1) == u"1")
                shown.push_back(column);
    }

    // Takes a card of its own because countDay sorts and changes the days. The rows of the days
    // must be made before monthTotal is called, and a page can fill only one card, since
    // monthMinutes isn't set back to 0.
    QString fill(PrintedCard card) {
        QString days;
        for (PrintedCardDay &day : card.days)
            days += dayRows(day);
        const bool hasDuty = isShown(dutyTime);
        return parts.fill(
            {}, {{u"title_span", hasDuty ? 39 : 38},
                 {u"month", monthHeading(card.month.month, card.month.year)},
                 {u"employment", card.employment.isEmpty() ? QString() : u" (%1)"_s.arg(card.employment)},
                 {u"employee", GetPracName()},
                 {u"place_label", MainVar::mainExDzial ? u"Oddział/Dział/Zespół"_s : u"Dział"_s},
                 {u"place", PageValue::markup(card.place)},
                 {u"card_number", card.cardNumber},
                 {u"calendar", card.calendar},
                 {u"headings", PageValue::markup(headings(hasDuty ? 100 : 200))},
                 {u"days", PageValue::markup(days)},
                 {u"month_total", PageValue::markup(monthTotal())},
                 {u"hours_by_code", PageValue::markup(hoursByCode(minutesByCode(card.days)))}});
    }

private:
    bool isShown(int column) const { return std::ranges::count(shown, column) != 0; }
    int shownAmong(int first, int last) const {
        return int(
            std::ranges::count_if(shown, [=](int column) { return column >= first && column <= last; }));
    }

    QString row(const QString &cells) const {
        return parts.fill(u"row", {{u"cells", PageValue::markup(cells)}});
    }
    QString cell(const PageValue &text, const QString &shade) const {
        return parts.fill(u"cell", {{u"text", text}, {u"shade", shade}});
    }
    QString unbroken(const QString &text) const { return parts.fill(u"unbroken", {{u"text", text}}); }

    QString headings(int widthOfDescription) const {
        const auto heading = [&](QStringView text, int width) {
            return parts.fill(u"heading", {{u"text", PageValue::markup(text.toString())}, {u"width", width}});
        };
        QString cells =
            heading(u"Data", 60) + heading(u"Opis dnia", widthOfDescription) + heading(u"Kod nb.", 30);
        for (const int column : shown)
            cells += heading(cardColumn(column).heading, cardColumn(column).width);
        return cells;
    }

    // One registration gives one row. Several give a row each and a total below: with 2 of them
    // the cells of the day span 3 rows. Those cells are written only into the first row.
    QString dayRows(PrintedCardDay &day) {
        // Has to run before the registrations are used, because it also sorts them and fills in
        // their minutes.
        const CardMinutes total = countDay(day);
        monthMinutes += total;
        const auto &registrations = day.registrations;
        const bool hasTotal = registrations.size() > 1;
        const QString first = ofDay(day, total, hasTotal ? int(registrations.size()) + 1 : 1);
        if (registrations.empty())
            return row(first + emptyCells(isFreeKind(day.kind)));
        QString rows;
        for (const CardRegistration &registration : registrations) {
            QString cells = rows.isEmpty() ? first : QString();
            for (const int column : shown)
                if (column >= registerColumn)
                    cells += cell(registeredValue(registration, column),
                                  hasTotal ? MainVar::HBkNormalCell : MainVar::HBkLightCell);
            rows += row(cells);
        }
        return hasTotal ? rows + dayTotal(registrations, total) : rows;
    }

    // The cells that stand once for the whole day: date, description, code and the planned
    // columns. They come first in the row, as the planned columns have the lowest numbers.
    QString ofDay(const PrintedCardDay &day, const CardMinutes &total, int rowCount) const {
        const QString rows = rowCount > 1 ? u" rowspan=%1"_s.arg(rowCount) : QString();
        const auto cellOfDay = [&](QStringView part, const PageValue &text) {
            return parts.fill(part, {{u"rows", rows}, {u"text", text}});
        };
        QString cells =
            cellOfDay(u"of_day", PageValue::markup(unbroken(dateToStr(day.date)))) +
            cellOfDay(u"description", day.description) +
            cellOfDay(u"of_day", day.codeText.isEmpty() ? blank : PageValue::markup(unbroken(day.codeText)));
        for (const int column : shown)
            if (column <= plannedOvertime)
                cells += cellOfDay(u"of_day", plannedValue(day, total, column));
        return cells;
    }

    // Fills up the row of a day without registrations. A working day shows lengths of 0, even
    // under clock times, while a free day and text columns stay blank.
    QString emptyCells(bool isFree) const {
        QString cells;
        for (const int column : shown)
            if (column >= registerColumn)
                cells +=
                    cell(isFree || cardColumn(column).content == CardColumnRow::text ? blank : lengthText(0),
                         MainVar::HBkLightCell);
        return cells;
    }

    // The row has no cells for the day itself, since those of the first row reach down to it.
    QString dayTotal(const std::vector<CardRegistration> &registrations, const CardMinutes &total) const {
        QString cells;
        // The label takes the place of the shown columns from registerColumn to actualExit, 4 at
        // most. When none is shown it is left out, as a span of 0 would not fit the table.
        if (const int labelled = shownAmong(registerColumn, actualExit); labelled > 0)
            cells = parts.fill(u"total_label", {{u"span", labelled}, {u"shade", MainVar::HBkLightCell}});
        // The day runs from the first counted entry to the last counted exit, which relies on the
        // order made by countDay. The other columns, except the order, show sums.
        for (const int column : shown)
            if (column > actualExit)
                cells += cell(column == countedEntry  ? clockText(registrations.front().countedEntry)
                              : column == countedExit ? clockText(registrations.back().countedExit)
                              : column == orderColumn ? blank
                                                      : lengthText(total[size_t(column)]),
                              MainVar::HBkLightCell);
        return row(cells);
    }

    // Goes through the columns in three stretches so that the row is as wide as the others. The
    // label covers date, description and code and the planned times: 5 columns when both times are
    // shown, 3 when neither is.
    QString monthTotal() const {
        constexpr int columnsOfDay = 3;
        QString cells =
            parts.fill(u"total_label", {{u"span", columnsOfDay + shownAmong(plannedEntry, plannedExit)},
                                        {u"shade", MainVar::HBkNormalCell}});
        const auto add = [&](int first, int last) {
            // Only lengths have a sum; clock times and texts get a blank cell to keep their place.
            for (const int column : shown)
                if (column >= first && column <= last)
                    cells += cell(cardColumn(column).content == CardColumnRow::length
                                      ? lengthText(monthMinutes[size_t(column)])
                                      : blank,
                                  MainVar::HBkNormalCell);
        };
        add(nominalTime, plannedOvertime);
        if (const int blanks = shownAmong(registerColumn, actualExit); blanks > 0)
            cells += parts.fill(u"blank", {{u"span", blanks}});
        add(actualTime, lastCardColumn);
        return row(cells);
    }

    const PageParts parts{u"work_card"_s, shades()};
    // Numbers of the columns to print, ascending; every row and the headings follow it.
    std::vector<int> shown;
    // Grows with each call of dayRows.
    CardMinutes monthMinutes;
};

} // namespace

void FillKartaECP(const QString &new_URL, const QString &Kolumny, const PageEncoding &encoding) {
    dtmTabele->SetOjcowski(false);
    writePage(new_URL, u"Karty pracy"_s, WorkCardPage(Kolumny).fill(readPrintedCard()), encoding);
}
