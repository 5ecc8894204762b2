/*
 * Writes the table rows of a certificate of work about periods of employment, positions held and
 * temporary work, and sets them as tags of the document. setEmploymentSections is the way in; the
 * sections it fills take the earlier employments first and the certified one last. The contracts
 * are divided into periods elsewhere, and the code here turns the periods into cells, with small
 * templates that are told how to get the text of a period.
 */
#include "documents/work_certificate/employment_sections.h"

#include "documents/catalogue/built_in_document.h"
#include "documents/earnings_certificate/certificate_cells.h"
#include "documents/engine/tag_modifiers.h"
#include "documents/work_certificate/certificate_words.h"
#include "foundation/lib_text.h"

using namespace Qt::StringLiterals;

namespace {

// The attributes follow the name of the element directly, so they have to begin with a space. Both
// texts go in with one call of arg, which keeps a percent sign with a digit in the content from
// being taken for a place to fill. The content is markup already: plain text has to be escaped by
// the caller.
QString valueCell(const QString &content, QStringView attributes = {}) {
    return u"<td%1 valign=top #_bgBiały#>%2</td>"_s.arg(attributes, content);
}
QString headingRow(const QString &heading) {
    return u"<tr><td colspan=3 #bgCiemny#>%1</td></tr>"_s.arg(Lib::PLUpperCase(heading));
}

// A cell with a line for each of the periods.
template <typename Periods, typename Text>
QString column(QStringView heading, const Periods &periods, Text textOf, QStringView attributes = {}) {
    // All periods share one cell, so cells that stand side by side must be made from the same
    // periods in the same order to match line by line. std::invoke lets textOf be a function or a
    // pointer to a member.
    QStringList lines;
    for (const auto &period : periods)
        lines += highlighted(std::invoke(textOf, period));
    return valueCell(smallHeading(heading.toString()) + lines.join(u"<br>"_s), attributes);
}
// Generic, as employment periods, held positions and temporary work all have from and to but share
// no base.
constexpr auto startText = [](const auto &period) { return dateText(period.from); };
constexpr auto endText = [](const auto &period) { return dateText(period.to); };

constexpr QStringView employerColumn = u" colspan=2", dateColumn = u" width=20%";

// --- Positions

template <typename Period>
void append(std::vector<Period> &all, const std::vector<Period> &more) {
    all.insert(all.end(), more.begin(), more.end());
}

struct PositionLists {
    std::vector<HeldPosition> byKindOfWork, byPosition;
};

PositionLists allPositions(const CertifiedWork &work) {
    PositionLists all;
    // Each employment is divided by itself and only then appended. Equal positions in two
    // employments therefore stay two entries, and no end is moved to meet the beginning of another
    // employment.
    const auto add = [&](std::span<const CertifiedContract> contracts) {
        append(all.byKindOfWork, heldPositions(contracts, &CertifiedContract::kindOfWorkAndPosition));
        append(all.byPosition, heldPositions(contracts, &CertifiedContract::position));
    };
    for (const EarlierEmployment &employment : work.earlier)
        add(employment.contracts);
    add(work.certifiedContracts());
    return all;
}

template <typename Text>
TagText positionRows(const CertifiedWork &work, const std::vector<HeldPosition> &positions, Text textOf) {
    const CertificateWords words = certificateWords(work.isMan);
    static constexpr QStringView heading = u"zajmowane stanowisko lub pełnione funkcje";
    QString rows = headingRow(u"W okresie zatrudnienia %1 %2 pracę:"_s.arg(words.employee, words.worked));
    // A single position is written across all three columns without dates. No positions at all
    // take the other branch and give the three headings with nothing below them.
    if (positions.size() == 1) {
        // The texts of a held position come from its first row, so the chosen contract may have a
        // newer wording and is preferred. If its terms never applied, as when they were refused,
        // the text of the position stands.
        const CertifiedContract &last = work.contract();
        const QString held = last.hasApplied() ? textOf(last) : textOf(positions.front());
        rows += u"<tr>%1</tr>"_s.arg(
            valueCell(smallHeading(heading.toString()) + highlighted(held), u" colspan=3"));
    } else
        rows += u"<tr>%1%2%3</tr>"_s.arg(column(u"od", positions, startText, dateColumn),
                                         column(u"do", positions, endText, dateColumn),
                                         column(heading, positions, textOf));
    return TagText::markup(rows);
}

TagText temporaryWorkRows(const CertifiedWork &work) {
    std::vector<TemporaryWork> all;
    for (const EarlierEmployment &employment : work.earlier)
        append(all, temporaryWork(employment));
    append(all, temporaryWork(work.employment));

    const CertificateWords words = certificateWords(work.isMan);
    const QString heading = headingRow(
        u"W okresie zatrudnienia %1 %2 pracę tymczasową na rzecz:"_s.arg(words.employee, words.worked));
    // The section is kept even without temporary work and then says so, with "nie wykonywał" for a
    // man.
    if (all.empty())
        return TagText::markup(heading + u"<tr>%1</tr>"_s.arg(valueCell(
                                             highlighted(words.workedNone.toString()), u" colspan=3")));
    return TagText::markup(heading +
                           u"<tr>%1%2%3</tr>"_s.arg(column(u"pracodawca", all, &TemporaryWork::userEmployer),
                                                    column(u"w okresie od", all, startText, dateColumn),
                                                    column(u"do", all, endText, dateColumn)));
}

} // namespace

QString swiadectwoOkresyUmow(const CertifiedEmployment &employment,
                             std::span<const EmploymentPeriod> periods) {
    const QString remark =
        employment.remark.isEmpty() ? QString() : u"<br>#SON#<b>%1</b>#SOF#"_s.arg(html(employment.remark));
    const auto workingTime = &EmploymentPeriod::workingTime;
    // One period under another name is enough to need the long form, with a row for each period.
    // Otherwise the employer stands once, next to cells that list all the periods.
    const bool hasChangedName = std::ranges::any_of(
        periods, [&](const EmploymentPeriod &period) { return period.employer != employment.employer; });
    if (!hasChangedName)
        return u"<tr>%1%2%3%4</tr>"_s.arg(
            valueCell(smallHeading(u"pracodawca"_s) + highlighted(employment.employer) + remark,
                      employerColumn),
            column(u"od", periods, startText), column(u"do", periods, endText),
            column(u"wymiar czasu pracy", periods, workingTime));

    QString rows = u"<tr>%1%2%3%4</tr>"_s.arg(
        valueCell(smallHeading(u"pracodawca"_s), employerColumn), valueCell(smallHeading(u"od"_s)),
        valueCell(smallHeading(u"do"_s)), valueCell(smallHeading(u"wymiar czasu pracy"_s)));
    for (size_t i = 0; i < periods.size(); ++i) {
        rows += u"<tr>"_s;
        // The employer's cell is written only where a run of equal names begins, and spans the
        // rows of that run. For the names A, A and B the first row gets a rowspan of 2, the second
        // has no such cell and the third gets 1. Without this the cells of the rows below would be
        // pushed aside.
        if (const QString &name = periods[i].employer; i == 0 || name != periods[i - 1].employer) {
            const auto others = periods.subspan(i);
            const auto next = std::ranges::find_if(
                others, [&](const EmploymentPeriod &period) { return period.employer != name; });
            rows +=
                valueCell(highlighted(name) + remark, u" colspan=2 rowspan=%1"_s.arg(next - others.begin()));
        }
        for (const QString &text : {startText(periods[i]), endText(periods[i]), periods[i].workingTime})
            rows += valueCell(highlighted(text));
        rows += u"</tr>"_s;
    }
    return rows;
}

QString swiadectwoOkresyZatrudnienia(const CertifiedWork &work, PeriodForm form) {
    // Earlier employments come with all their contracts, the certified one with those that
    // certifiedContracts allows. The names of the firm are the same list for all of them.
    const auto rowsOf = [&](const CertifiedEmployment &employment,
                            std::span<const CertifiedContract> contracts) {
        return swiadectwoOkresyUmow(employment,
                                    employmentPeriods(contracts, employment.employer, work.firmNames, form));
    };
    QString rows;
    for (const EarlierEmployment &employment : work.earlier)
        rows += rowsOf(employment, employment.contracts);
    return rows + rowsOf(work.employment, work.certifiedContracts());
}

void setEmploymentSections(BuiltInDocument &document, const CertifiedWork &work, bool showsPositionsOnly) {
    // The same employments are divided anew for each tag, since splitByKind changes where periods
    // begin and shortWorkingTime how their working time is worded.
    const auto set = [&](QStringView tag, PeriodForm form) {
        document.set(tag, TagText::markup(swiadectwoOkresyZatrudnienia(work, form)));
    };
    set(u"#WymiarCzasuPracy#", {});
    set(u"#WymiarCzasuPracy_1#", {.shortWorkingTime = true});
    set(u"#WymiarCzasuPracy_2#", {.splitByKind = true});
    document.set(u"#PracaTymczasowaNaRzecz#", temporaryWorkRows(work));

    const PositionLists positions = allPositions(work);
    // Templates may use either of two tags for the same rows, so both have to be set together.
    const auto setBoth = [&](QStringView tag, QStringView newTag, const TagText &rows) {
        document.set(tag, rows);
        document.set(newTag, rows);
    };
    // These take any type with the named texts, because positionRows calls them with a
    // HeldPosition and, for a single position, with a CertifiedContract.
    const auto kindOfWorkAndPosition = [](const auto &held) { return held.kindOfWorkAndPosition; };
    const auto kindOfWork = [](const auto &held) { return held.kindOfWork; };
    const auto position = [](const auto &held) { return held.position; };
    const auto positionAndDepartment = [](const auto &held) {
        return held.position + u'/' + held.department;
    };
    // This pair of tags and the two after it share the division by kindOfWorkAndPosition and
    // differ only in the text shown. Where a change left the shown text as it was, it stands in
    // two lines that follow each other.
    setBoth(u"#ZajmowaneStanowisko#", u"#N_ZajmowaneRodzajePracy#",
            positionRows(work, positions.byKindOfWork, kindOfWorkAndPosition));
    setBoth(u"#ZajmowanyRodzajPracy#", u"#N_ZajmowaneZawody#",
            positionRows(work, positions.byKindOfWork, kindOfWork));
    setBoth(u"#ZajmowaneStanowisko2#", u"#N_ZajmowaneStanowiska#",
            positionRows(work, positions.byKindOfWork, position));
    // Divided by the position alone, so within an employment neighbouring lines always differ in
    // the position.
    const TagText byPosition = positionRows(work, positions.byPosition, position);
    document.set(u"#N_ZajmowaneStanowiska2#", byPosition);
    // Sets this tag a second time, so it has to stay behind the setBoth that gives it the rows by
    // kind of work. #ZajmowaneStanowisko# is not set again.
    if (showsPositionsOnly)
        document.set(u"#N_ZajmowaneRodzajePracy#", byPosition);
    // A change of department alone begins no new line here. Where several positions are listed,
    // each shows the department in which it began; a single one shows that of the chosen contract,
    // if its terms applied.
    document.set(u"#N_ZajmowaneStanowiska3#",
                 positionRows(work, positions.byPosition, positionAndDepartment));
}
