/*
 * Prints the work schedule held by the grid: a row for each employee, a cell for each day, sums of
 * hours and a legend. Only the plan's name is read from the database; the rest is taken from the
 * administration module. The page object first notes which symbols occur, because that settles the
 * absence columns and the legend before any row is filled. Its methods build HTML from the inside
 * out, and finished parts go into larger ones as markup.
 */
#include "printouts/schedule/schedule_printout.h"

#include "foundation/dates/calendar_dates.h"
#include "foundation/lib_general.h"
#include "foundation/main_var.h"
#include "foundation/my_lib_text.h"
#include "foundation/pictures/pictures_folder.h"
#include "foundation/pictures/print_shades.h"
#include "hr/administration_module.h"
#include "hr/plans/schedule_uses.h"
#include "platform/system/exception.h"
#include "platform/system/format_date.h"
#include "printouts/schedule/schedule_counts.h"
#include "tables/row_by_key.h"
#include "worktime/cards/day_predicates.h"

#include <QScopedValueRollback>

#include <cmath>

using namespace Qt::StringLiterals;

namespace {

// The days, patterns and employees are views of the module's own data, not copies. The grid must
// not be filled anew or released until the page is done.
struct PrintedSchedule {
    QString plan;
    CardMonth month;
    TDateTime closedUpTo;
    // Indexed by day from 1: [1] is the kind of day and [2] its minutes. The row monthTotals holds
    // the sum of the month.
    const decltype(GridRows::arrOkrDniNom) &statutoryDays; // as the grid has them
    std::span<const THarmonogram> patterns;
    std::span<const TPracownik> employees;
};

// Of the plan and month that the grid was filled for, wherever the host has moved the plans or the card month
// since.
PrintedSchedule loadedSchedule() {
    const FilledGrid grid = BDM ? BDM->filledGrid : FilledGrid();
    // A grid of another firm, or one whose plan has no row any more, counts as not loaded and ends
    // in the same exception.
    if (grid.kind == FilledGrid::workSchedule && grid.firm == MainVar::mainFirmaIde)
        if (const auto plan = rowByKey(u"SELECT [Nazwa] FROM GRAFIKPPLANY WITH (NOLOCK)"_s, grid.plan);
            !plan->Eof())
            return {(*plan)[u"Nazwa"].AsString(),
                    grid.month,
                    BDM->DataMod,
                    BDM->arrOkrDniNom,
                    BDM->Harmonogramy,
                    BDM->Pracownik};
    throw Exception(u"Nie wczytano harmonogramu czasu pracy"_s);
}

// For patterns, coloured goes before asText; codes of days follow asText alone. Without
// withAbsences the codes leave the day cells, but their columns and legend stay.
struct Symbols {
    bool coloured, asText, withAbsences;
};

class SchedulePage {
public:
    SchedulePage(const PrintedSchedule &schedule, const Symbols &symbols)
        : schedule(schedule), symbols(symbols), days(schedule.month.days()),
          used(usedSymbols(schedule.employees, days, schedule.patterns)) {}

    QString html() const;

private:
    // Joins the cells from the first day to the last. The result isn't escaped again, so cell must
    // return finished HTML.
    template <typename Cell>
    PageValue forEachDay(Cell &&cell) const {
        QString cells;
        for (int day = 1; day <= days; ++day)
            cells += cell(day);
        return PageValue::markup(cells);
    }

    // Judged by the statutory calendar and not by an employee's pattern, so a day is free for the
    // whole table or for nobody.
    bool isFree(int day) const {
        const int kind = schedule.statutoryDays[day][1];
        return kind == dnNomSwieta || kind == dnNomWolne;
    }
    QString dayHeading(int day, const QString &text) const;
    QString employeeRow(const TPracownik &employee) const;
    QString dayOf(const TPracownik &employee, int day) const;
    QString legend() const;

    QString picture(const QString &kind, int number) const;
    QString symbolOfPattern(int pattern) const;
    QString symbolOfCode(int code) const;

    // A reference, so the caller's record must outlive the page.
    const PrintedSchedule &schedule;
    const Symbols symbols;
    // Members are initialised in the order of their declaration: days needs the schedule, and the
    // symbols used need both.
    const int days;
    const ScheduleSymbols used;
    const PageParts page{u"schedule"_s, shades()};
    const QString pictures = picturesFolder();
};

QString hoursOf(int minutes) { return Lib::IntToHoursStr(minutes, 60); }

QString SchedulePage::html() const {
    // The 2 are the name and the sum of all hours. With three absences there are 5 columns beside
    // the days: the sums span 4 of them, and in a month of 31 days the separator spans 36.
    const int columnsBesideDays = 2 + int(used.absences.size());
    // The headings, the blank cells and the hours in employeeRow follow the same list in the same
    // order, which keeps the columns in line.
    const auto forEachAbsence = [&](auto &&cell) {
        QString cells;
        for (const int code : used.absences)
            cells += cell(code);
        return PageValue::markup(cells);
    };
    QString employees;
    for (const TPracownik &employee : schedule.employees)
        employees += employeeRow(employee);
    return page.fill(
        {},
        {{u"plan", schedule.plan},
         {u"month", monthHeading(schedule.month.month, schedule.month.year)},
         {u"weekdays", forEachDay([&](int day) {
              constexpr int shortName = 2;
              return dayHeading(day, DayOfWeekToStr(shortName, schedule.month.day(day)));
          })},
         {u"sums", columnsBesideDays - 1},
         {u"days", forEachDay([&](int day) { return dayHeading(day, QString::number(day)); })},
         {u"absences", forEachAbsence([&](int code) {
              return page.fill(u"absence_heading", {{u"symbol", PageValue::markup(symbolOfCode(code))}});
          })},
         {u"closed_days", forEachDay([&](int day) {
              // The closing day itself is closed: if that is the 10th, days 1 to 10 are dark and
              // the 11th is light.
              const bool isOpen = schedule.month.day(day) > schedule.closedUpTo;
              return page.fill(u"empty_day",
                               {{u"shade", isOpen ? MainVar::HBkLightCell : MainVar::HBkDarkCell}});
          })},
         {u"nominal", hoursOf(schedule.statutoryDays[monthTotals][2])},
         {u"no_absences", forEachAbsence([&](int) { return page.fill(u"no_absence"); })},
         {u"separator", PageValue::markup(page.fill(u"separator", {{u"columns", days + columnsBesideDays}}))},
         {u"employees", PageValue::markup(employees)},
         {u"legend", PageValue::markup(legend())}});
}

QString SchedulePage::dayHeading(int day, const QString &text) const {
    return page.fill(u"day_heading", {{u"shade", isFree(day) ? MainVar::HBkDarkCell : MainVar::HBkNormalCell},
                                      {u"text", text}});
}

QString SchedulePage::employeeRow(const TPracownik &employee) const {
    const PlannedHours planned = plannedHours(employee, days, schedule.patterns);
    const auto cell = [&](int minutes) { return page.fill(u"hours", {{u"hours", hoursOf(minutes)}}); };
    QString hours = cell(planned.all);
    for (const int code : used.absences) {
        // An absence that this employee doesn't have still gets a cell, of 0 minutes; without it
        // the later columns would move to the left.
        const auto missed = planned.ofAbsences.find(code);
        hours += cell(missed == planned.ofAbsences.end() ? 0 : missed->second);
    }
    return page.fill(u"employee", {{u"name", employee.Nazwisko},
                                   {u"days", forEachDay([&](int day) { return dayOf(employee, day); })},
                                   {u"hours", PageValue::markup(hours)}});
}

// A cell shows a code, a pattern, or the code above the pattern. A day with neither keeps its
// shade and takes the empty part, so that the row has its full number of cells.
QString SchedulePage::dayOf(const TPracownik &employee, int day) const {
    const QString shade = isFree(day) ? MainVar::HBkNormalCell : MainVar::HBkLightCell;
    const int code = symbols.withAbsences ? shownDayCode(employee, day) : 0;
    const bool hasPattern = patternOn(schedule.patterns, employee, day);
    if (!hasPattern && code == 0)
        return page.fill(u"empty_day", {{u"shade", shade}});

    QString content = code != 0 ? symbolOfCode(code) : QString();
    if (hasPattern) {
        if (code != 0)
            content = page.fill(u"absence_above_pattern", {{u"symbol", PageValue::markup(content)}});
        // The number is used as an index into the patterns, which is allowed here because
        // patternOn has found one for this day.
        content += symbolOfPattern(employee.Harmonogram[day]);
        // The break follows a pattern's plain number, whether or not own times come after it;
        // swatches and pictures go without.
        if (symbols.asText && !symbols.coloured)
            content += u"<br>"_s;
        if (employee.Korekta[day])
            content += page.fill(u"own_times", {{u"hours", hoursOf(ownMinutes(employee, day))},
                                                {u"from", formatDateTime(u"hh:nn", employee.GodzWe[day])},
                                                {u"to", formatDateTime(u"hh:nn", employee.GodzWy[day])}});
    }
    return page.fill(u"day", {{u"shade", shade}, {u"content", PageValue::markup(content)}});
}

QString SchedulePage::legend() const {
    constexpr int minutesOfDay = 24 * 60;
    QString rows;
    for (const int number : used.patterns) {
        // The number is in range, as usedSymbols notes it only for days on which patternOn finds a
        // pattern.
        const THarmonogram &pattern = schedule.patterns[size_t(number)];
        // From 00:00 to 23:59 is 1439 minutes, one less than a day, and is shown as 24 hours.
        // Times are fractions of a day, so the product is rounded before it is compared.
        const bool isWholeDay =
            std::lrint((pattern.GodzWy - pattern.GodzWe) * minutesOfDay) == minutesOfDay - 1;
        // Equal ends mean that the pattern has no times, and both print as dashes. From 00:00 to
        // 08:00 the ends differ, so midnight is printed as a time.
        const auto clock = [hasTimes = pattern.GodzWe != pattern.GodzWy](TDateTime time) {
            return clockText(hasTimes ? std::optional(time) : std::nullopt);
        };
        rows += page.fill(u"legend_of_pattern",
                          {{u"symbol", PageValue::markup(symbolOfPattern(number))},
                           {u"name", pattern.Nazwa},
                           {u"from", clock(pattern.GodzWe)},
                           {u"to", clock(pattern.GodzWy)},
                           {u"hours", isWholeDay ? u"24:00:00"_s : hoursOf(pattern.IloscGodz)}});
    }
    // It explains the codes of all employees, not of the man whose card was printed before.
    const QScopedValueRollback ofNobody(maternityDaysAreAFathers, false);
    // The names must be read while the rollback is in scope; the flag gets its former value when
    // the method returns.
    for (const int code : used.codes)
        rows += page.fill(u"legend_of_code", {{u"symbol", PageValue::markup(symbolOfCode(code))},
                                              {u"name", rodzaj_dnia(code).name}});
    return rows;
}

// Kind "hr00" and number 7 give "hr0007.gif". Nothing is put between folder and name, so the
// folder's path must bring its own separator.
QString SchedulePage::picture(const QString &kind, int number) const {
    return page.fill(u"picture",
                     {{u"file", u"%1%2%3.gif"_s.arg(pictures, kind, FillZero(QString::number(number), 2))}});
}

QString SchedulePage::symbolOfPattern(int pattern) const {
    if (symbols.coloured) {
        // Red is in the lowest byte and blue in the third, the reverse of HTML: 0x0080FF becomes
        // "#FF8000".
        const int colour = schedule.patterns[size_t(pattern)].Kolor;
        return page.fill(u"swatch",
                         {{u"colour", QString::asprintf("#%02X%02X%02X", colour & 0xFF, colour >> 8 & 0xFF,
                                                        colour >> 16 & 0xFF)}});
    }
    return symbols.asText ? QString::number(pattern) : picture(u"hr00"_s, pattern);
}

QString SchedulePage::symbolOfCode(int code) const {
    // Codes count from 1 but their pictures from 0: code 12 has "kp0011.gif".
    return symbols.asText ? rodzaj_dnia(code).abbreviation : picture(u"kp00"_s, code - 1);
}

} // namespace

void FillGrafik(const QString &new_URL, bool drukKolorowy, bool DontUseImages, bool cbNieobecnosci,
                const PageEncoding &encoding) {
    // This throws before anything is written, so without a loaded schedule no page is written. It
    // is kept in a local because the page refers to it.
    const PrintedSchedule schedule = loadedSchedule();
    // The three flags go in by position, as coloured, asText and withAbsences; being of one type,
    // they would compile in a wrong order too.
    const SchedulePage page(schedule, {drukKolorowy, DontUseImages, cbNieobecnosci});
    writePage(new_URL, u"Harmonogram"_s, page.html(), encoding);
}
