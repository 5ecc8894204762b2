/*
 * Collects the dated periods that a certificate of work lists and writes them into the document's
 * tags as text or tables. setPeriodLists fetches the wording for the person's sex once and then
 * runs independent steps, each filling its own tags. Absences come from an SQL query, special work
 * and protection from the contracts, and periods without contributions from benefit cards and
 * dtmTabele. Most lists are printed through fromTo, and where a list is empty a fixed phrase
 * usually takes its place. A partial certificate narrows several of the steps, mostly to the
 * certified contract or to its last year.
 */
#include "documents/work_certificate/period_lists.h"

#include "benefits/sickness/benefit_codes.h"
#include "documents/catalogue/built_in_document.h"
#include "documents/earnings_certificate/certificate_cells.h"
#include "documents/earnings_certificate/certificate_contract.h"
#include "documents/earnings_certificate/garnishments.h"
#include "documents/work_certificate/benefit_periods.h"
#include "documents/work_certificate/certificate_words.h"
#include "documents/work_certificate/leave_texts.h"
#include "documents/work_certificate/work_periods.h"
#include "personnel/employments/last_day.h"
#include "personnel/seniority/absence_rows.h"
#include "platform/ado/ado_query.h"
#include "platform/system/format_date.h"
#include "tables/rows_by_sql.h"
#include "worktime/worktime_module.h"

#include <algorithm>
#include <tuple>
#include <utility>

using namespace Qt::StringLiterals;

namespace {

// An end of 0 means that no end is known; it is written as an empty text instead of as the date
// that 0 would stand for.
QString fromTo(TDateTime from, TDateTime to) {
    return u"od %1 do %2"_s.arg(highlighted(dateToStr(from)),
                                highlighted(to == 0 ? QString() : dateToStr(to)));
}

// The first day that the contract covers in the year of its end.
TDateTime firstDayInLastYear(const CertifiedWork &work) {
    // With a last day of 30 June 2023, a contract from 2020 gives 1 January 2023 and one from 1
    // March 2023 gives that day.
    return std::max(encodeDate(decodeDate(work.lastDay).year, 1, 1), work.contract().workFrom);
}

// --- Absences that a certificate names by their dates

std::vector<AbsenceRow> absencesOf(int employment, AbsenceKind kind, TDateTime from, TDateTime to) {
    // Nothing is listed beyond the end of this employment, even when the caller passes a later
    // day. The limit serves twice: rows that begin after it are not selected, and ends that pass
    // it are cut. With a limit of 30 June, an absence until 31 July is listed to 30 June.
    to = std::min(to, lastDayOfEmployment(employment));
    std::vector<AbsenceRow> absences;
    // Selects rows that overlap the range, including those without an end. The status is tested
    // for kind 0 alone, where it must be 0 or missing. The fields are read by position below, so
    // the order of the columns must stay as it is.
    const auto rows = selectRows(
        u"SELECT [Od],[Do],[Podstawa_prawna],[Kontynuacja] FROM OkresHis WITH (NOLOCK) "
        "WHERE [X_IHistoria]=:Employment AND [Rodzaj_nieobecnosci]=:Kind AND [Od]<=:To AND "
        "([Do] IS NULL OR [Do]>=:From) AND (:Kind<>0 OR COALESCE([Status],0)=0) AND %1 ORDER BY [Od]"_s.arg(
            absenceInForce),
        {{u"Employment"_s, employment},
         {u"Kind"_s, int(kind)},
         {u"From"_s, Variant::dateTime(from)},
         {u"To"_s, Variant::dateTime(to)}});
    // The first day is taken over uncut, even if it lies before from. Kontynuacja is looked at for
    // parental leave only; in other kinds the mark stays false.
    for (const TDataSet &row : rows)
        absences.push_back({row.Fields()[0]->AsDateTime(), std::min(row.Fields()[1]->AsDateTime(), to),
                            row.Fields()[2]->AsString(),
                            kind == AbsenceKind::parentalLeave && row.Fields()[3]->AsBoolean()});
    return absences;
}

// Earlier employments are searched from their very beginning, whatever from is; it limits the
// certified employment alone. The two lists are handed over separately, not joined here.
ListedAbsences listed(const CertifiedWork &work, AbsenceKind kind, TDateTime from) {
    std::vector<AbsenceRow> earlier;
    for (const EarlierEmployment &employment : work.earlier)
        std::ranges::move(absencesOf(employment.ide, kind, 0, work.lastDay), std::back_inserter(earlier));
    return listedAbsences(std::move(earlier), absencesOf(work.employment.ide, kind, from, work.lastDay));
}

TagText textOf(const ListedAbsences &absences, QStringView whenNone) {
    QStringList texts;
    for (const AbsenceRow &row : absences.periods)
        texts += fromTo(row.from, row.to) +
                 (row.legalBasis.isEmpty() ? QString() : u" (%1)"_s.arg(highlighted(row.legalBasis)));
    return TagText::markup(texts.isEmpty() ? highlighted(whenNone.toString()) : texts.join(u", "_s));
}

void setAbsences(BuiltInDocument &document, const CertifiedWork &work, const CertificateWords &words) {
    // 0 lies before any real date and so sets no lower limit.
    const TDateTime begin = work.isPartial ? firstDayInLastYear(work) : 0;
    document.set(u"#UrlopBezpłatny#", textOf(listed(work, AbsenceKind::unpaidLeave, begin), words.usedNone));
    document.set(u"#SłużbaWojskowa#",
                 textOf(listed(work, AbsenceKind::militaryService, begin), words.servedNone));
    // Parental leave is searched from the beginning even for a partial certificate, unlike the two
    // kinds above, so its parts are not counted from the last year alone.
    const ListedAbsences childCare = listed(work, AbsenceKind::parentalLeave, 0);
    document.set(u"#UrlopWychowawczy#", textOf(childCare, words.tookNone));
    // No parts must be caught here, because partsText raises 0 to 1 and would claim one part.
    document.set(u"#UrlopWychowawczyCzesci#",
                 childCare.parts < 1
                     ? TagText()
                     : TagText::markup(highlighted(u"(w %1)"_s.arg(partsText(childCare.parts)))));
}

// --- Special conditions and protection

void setSpecialWork(BuiltInDocument &document, const CertifiedWork &work, const CertificateWords &words) {
    // Earlier employments go first, so their rows stand at the top of the table. A partial
    // certificate leaves them out.
    std::vector<SpecialWork> works;
    if (!work.isPartial)
        for (const EarlierEmployment &employment : work.earlier)
            std::ranges::move(specialWork(employment.contracts), std::back_inserter(works));
    std::ranges::move(specialWork(work.certifiedContracts()), std::back_inserter(works));
    const QString heading = u"okresy wykonywania pracy oraz jej rodzaj i zajmowane stanowiska"_s;
    if (works.empty())
        return document.set(
            u"#PracaWSzczególnychWarunkach#",
            TagText::markup(smallHeading(heading) + highlighted(words.workedNone.toString())));
    // The heading spans four columns; the captions and the cells below must keep to the same
    // number and order.
    QString table = u"<table cellspacing=0><tr><td colspan=4>#SON#%1#SOF#</td></tr><tr>"_s.arg(heading);
    for (const QStringView caption : {u"od", u"do", u"rodzaj pracy", u"stanowisko"})
        table += u"<td>#SON#%1#SOF#</td>"_s.arg(caption);
    table += u"</tr>"_s;
    for (const SpecialWork &each : works) {
        table += u"<tr>"_s;
        for (const QString &text :
             {dateToStr(each.from), dateToStr(each.to), each.conditions, each.kindOfWork})
            table += u"<td valign=top>%1</td>"_s.arg(highlighted(text));
        table += u"</tr>"_s;
    }
    document.set(u"#PracaWSzczególnychWarunkach#", TagText::markup(table + u"</table>"_s));
}

// addProtection receives one shared list for all employments, so it sees what was gathered before.
// The certified employment comes last, with all its contracts even in a partial certificate.
void setProtection(BuiltInDocument &document, const CertifiedWork &work, const CertificateWords &words) {
    std::vector<ListedPeriod> periods;
    if (!work.isPartial)
        for (const EarlierEmployment &employment : work.earlier)
            addProtection(periods, employment.contracts);
    addProtection(periods, work.employment.contracts);
    QStringList texts;
    for (const ListedPeriod &period : periods)
        texts += fromTo(period.from, period.to);
    if (texts.isEmpty())
        texts += highlighted(words.usedNone.toString());
    // The plural heading depends on the periods and not on the texts, because texts also holds one
    // entry when there is no period.
    document.set(u"#OchronaStosunkuPracy#",
                 TagText::markup(smallHeading(periods.size() > 1 ? u"okresy ochrony stosunku pracy"_s
                                                                 : u"okres ochrony stosunku pracy"_s) +
                                 texts.join(u"<br>"_s)));
}

// --- Periods for which no contributions were paid

struct NonContributory {
    int absence, dayCode; // of benefit cards, and of work cards
    // Says how the days are looked up: by the day code alone, by the code together with the
    // absence, or by the code together with the benefit.
    enum Way { byDay, byAbsence, byBenefit } way;
    int benefit;                               // which of the day's benefits
    QStringView description, shortDescription; // they order periods with equal dates
};
// Day code 7 stands in three rows and 9 in two, so there the benefit or the absence must tell the
// rows apart. Rows with the same absence have to stay next to each other, because
// nonContributoryText compares a row only with the one before it.
constexpr NonContributory nonContributory[] = {
    {0, 4, NonContributory::byDay, 0, u"chorobowe", u"chorobowe"},
    {1, 5, NonContributory::byDay, 0, u"chorobowe", u"chorobowe"},
    {2, 6, NonContributory::byDay, 0, u"chorobowe wypadkowe", u"chorobowe"},
    {8, 23, NonContributory::byDay, 0, u"chorobowe szpitalne", u"chorobowe"},
    {9, 25, NonContributory::byAbsence, 0, u"chorobowe niepłatne", u"chorobowe"},
    {3, 7, NonContributory::byBenefit, 13, u"rehabilitacja", u"rehabilitacja"},
    {3, 7, NonContributory::byBenefit, 6, u"rehabilitacja", u"rehabilitacja"},
    {10, 7, NonContributory::byBenefit, 14, u"rehabilitacja", u"rehabilitacja"},
    {4, 8, NonContributory::byDay, 0, u"rehabilitacja wyp.", u"rehabilitacja"},
    {5, 9, NonContributory::byAbsence, 0, u"opieka n.dzieckiem", u"opieka"},
    {21, 9, NonContributory::byAbsence, 0, u"opieka n.dzieckiem dod.",
     u""}, // the short list counts all care by day
    {6, 10, NonContributory::byDay, 0, u"opieka-inne", u"opieka"},
};

// A full certificate begins with the first contract or with firstEmployment(), whichever is
// earlier. The latter may be 0 for none, which std::min would otherwise choose. The employment
// must have at least one contract, as front() is undefined on an empty list.
TDateTime beginOfWork(const CertifiedWork &work) {
    if (work.isPartial)
        return work.contract().workFrom;
    const TDateTime contract = work.employment.contracts.front().workFrom;
    const TDateTime first = firstEmployment();
    return first != 0 ? std::min(contract, first) : contract;
}

// Gathers the periods of all rows from both sources, sorts them by date and prints only the dates.
// The descriptions serve for sorting, and an empty one leaves its row out of the short list.
TagText nonContributoryText(const CertifiedWork &work, bool isShort) {
    struct Period {
        TDateTime from, to;
        QStringView description;
        bool operator<(const Period &other) const {
            return std::tie(from, to, description) < std::tie(other.from, other.to, other.description);
        }
    };
    std::vector<Period> periods;
    const TDateTime begin = beginOfWork(work);
    int fromEarlierCards = -1; // rehabilitation has two rows, for its two benefits
    for (const NonContributory &each : nonContributory) {
        const QStringView description = isShort ? each.shortDescription : each.description;
        if (description.isEmpty())
            continue;
        // Reads the earlier cards once per absence. The second row with absence 3 finds its own
        // number stored and skips them; otherwise the same periods would be listed twice. The
        // start value -1 matches no row.
        if (std::exchange(fromEarlierCards, each.absence) != each.absence)
            for (const CertifiedBenefit &benefit : earlierBenefits(work, each.absence))
                periods.push_back({benefit.from, benefit.to, description});
        // Declared inside the loop, so that each row starts with an empty array and does not add
        // the periods of the row before again.
        TKpOkresArray days;
        const bool anyCare = isShort && each.absence == BenefitAbsence::childCare;
        // In the short list child care falls through to the lookup by day code alone, which is not
        // limited to one kind of absence.
        if (each.way == NonContributory::byBenefit)
            dtmTabele->GetOkresyRIP(begin, work.lastDay, each.dayCode, 0, each.benefit, days, true);
        else if (each.way == NonContributory::byAbsence && !anyCare)
            dtmTabele->GetOkresyNieob(begin, work.lastDay, each.dayCode, 0, each.absence, days, true);
        else
            dtmTabele->GetOkresy(begin, work.lastDay, each.dayCode, 0, days, true);
        for (const TKpOkresRecord &period : days)
            periods.push_back({period.OdDaty, period.DoDaty, description});
    }
    // std::less needs only the operator< that Period defines; the default comparison of
    // std::ranges::sort would require the other operators too.
    std::ranges::sort(periods, std::less());
    QStringList texts;
    for (const Period &period : periods)
        texts += fromTo(period.from, period.to);
    return TagText::markup(texts.isEmpty() ? highlighted(CertificateWords::none.toString())
                                           : texts.join(u", "_s));
}

// --- Notice and garnishments

void setShortenedNotice(BuiltInDocument &document, const CertifiedWork &work) {
    // Without a shortened notice an empty period is passed on, so both date tags are still set.
    const int months = work.contract().shortenedNotice;
    const ListedPeriod paid = months == 0 ? ListedPeriod() : shortenedNotice(work.lastDay, months);
    document.setDate(u"#SkrócenieWypowiedzeniaOd#", paid.from);
    document.setDate(u"#SkrócenieWypowiedzeniaDo#", paid.to);
}

void setOpenGarnishments(BuiltInDocument &document, const CertifiedWork &work) {
    // A full certificate passes nullopt, no first day at all, while a partial one begins with the
    // contract's first day in its last year.
    const std::optional<TDateTime> from =
        work.isPartial ? std::optional(firstDayInLastYear(work)) : std::nullopt;
    setGarnishmentTags(document, openGarnishments(from, work.lastDay), hyphens.toString());
}

} // namespace

void setPeriodLists(BuiltInDocument &document, const CertifiedWork &work) {
    const CertificateWords words = certificateWords(work.isMan);
    setAbsences(document, work, words);
    setSpecialWork(document, work, words);
    setProtection(document, work, words);
    // The same periods are written twice, first by the full descriptions and then by the short
    // ones, into separate tags.
    document.set(u"#OkresyNieskładkowe#", nonContributoryText(work, false));
    document.set(u"#OkresyNieskładkowe_2#", nonContributoryText(work, true));
    setShortenedNotice(document, work);
    setOpenGarnishments(document, work);
}
