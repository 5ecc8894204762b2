#include "benefits/sickness/day_counters.h"

#include "benefits/sickness/benefit_kinds.h"
#include "foundation/law.h"
#include "worktime/cards/card_month.h"

#include <ranges>

namespace {

int yearOf(TDateTime day) { return decodeDate(day).year; }

bool isPaidByEmployerFirst(int R_NIEOB) {
    return isOrdinarySickness(R_NIEOB) || R_NIEOB == BenefitAbsence::sickness100;
}

// Goes from the last card back. Once a run is broken, no earlier card belongs to it.
class WalkBack {
public:
    WalkBack(const CountedCard &last, DayCounters &counters) : counters(counters), year(yearOf(last.to)) {}

    void count(const CountedCard &card) {
        if (yearOf(card.from) == year)
            countInYear(card);
        countInRuns(card);
        if (runs.LastDateKontOd == 0 && !card.KONTYNUACJA)
            runs.LastDateKontOd = card.from;
        cardStart = card.from;
    }

    void goBackTo(const CountedCard &prior) {
        const bool adjoins = prior.to == cardStart - 1, leavesNoGap = prior.to >= cardStart - 1;
        unbroken = unbroken && adjoins;
        sickness80 = sickness80 && adjoins && isOrdinarySickness(prior.R_NIEOB);
        rehabilitation = rehabilitation && leavesNoGap && prior.R_NIEOB == BenefitAbsence::rehabilitation;
        incapacity = incapacity && leavesNoGap && isIncapacity(prior.R_NIEOB);
    }

    CardRuns runs;

private:
    void countInYear(const CountedCard &card) {
        const int days = card.days(), kind = card.R_NIEOB;
        if (isPaidByEmployer(card.RIP_ZASILKU) || kind == BenefitAbsence::otherUnpaid)
            counters.DniWynagrChor += days;
        if (!rehabilitated && (isOrdinarySickness(kind) || kind == BenefitAbsence::otherUnpaid))
            counters.DniWynSzpChor += days;
        rehabilitated = rehabilitated || isRehabilitation(kind);
        if (kind == BenefitAbsence::childCare)
            counters.DniOpieki += days;
        if (card.RIP_ZASILKU == BenefitKind::familyCare)
            counters.DniOpiekiInne += days;
    }

    void countInRuns(const CountedCard &card) {
        const int days = card.days(), kind = card.R_NIEOB;
        if (unbroken)
            runs.CiaglyDateOd = card.from;
        if (sickness80 && (isOrdinarySickness(kind) || kind == BenefitAbsence::otherUnpaid)) {
            counters.DniCiagleChor80 += days;
            counters.LastChor80Date = card.from;
        }
        if (rehabilitation && kind == BenefitAbsence::rehabilitation)
            counters.DniRehabilit += days;
        if (incapacity && (isIncapacity(kind) || kind == BenefitAbsence::otherUnpaid)) {
            counters.DniCiagle30 += days;
            counters.DniCiagle120 += days;
        }
    }

    DayCounters &counters;
    const int year;
    bool rehabilitated = false; // later in the year
    bool unbroken = true, sickness80 = true, rehabilitation = true, incapacity = true;
    TDateTime cardStart = 0;
};

} // namespace

CardRuns countCards(std::span<const CountedCard> cards, DayCounters &counters) {
    if (cards.empty())
        return {};
    WalkBack walk(cards.back(), counters);
    for (size_t i = cards.size(); i-- > 0;) {
        walk.count(cards[i]);
        if (i > 0)
            walk.goBackTo(cards[i - 1]);
    }
    return walk.runs;
}

// --- Benefit periods

std::vector<CountedCard> benefitPeriodBefore(std::span<const CountedCard> earlier,
                                             const CountedCard &current) {
    constexpr int forgivenBreak = 60;
    std::vector<CountedCard> period;
    CountedCard later = current;
    for (const CountedCard &card : earlier | std::views::reverse) {
        if (!isIncapacity(card.R_NIEOB))
            continue;
        const bool inPregnancy = later.KOD_CHOR1 == SicknessLetter::B || later.KOD_CHOR2 == SicknessLetter::B;
        if (later.from - card.to - 1 > (inPregnancy ? 0 : forgivenBreak))
            break;
        period.push_back(card);
        later = card;
    }
    return period;
}

void countBenefitPeriod(std::span<const CountedCard> earlier, const CountedCard &current,
                        DayCounters &counters) {
    counters.DniCiagle182 = counters.DniCiagle270 = 0;
    for (const CountedCard &card : benefitPeriodBefore(earlier, current)) {
        if (card.NR_OKRESU != current.NR_OKRESU)
            continue;
        counters.DniCiagle182 += isSickness(card.R_NIEOB) ? card.days() : 0;
        counters.DniCiagle270 += card.days();
    }
}

bool isInsurersSinceLastYear(std::span<const CountedCard> earlier, const CountedCard &current) {
    const int lastYear = yearOf(current.from) - 1;
    TDateTime start = current.from;
    bool isFirmsAtLast = false;    // the firm has paid the end of last year
    bool isInsurersBefore = false; // and the insurer illness before that
    for (const CountedCard &card : earlier | std::views::reverse) {
        if (isFirmsAtLast ? yearOf(card.from) < lastYear
                          : card.to != start - 1 || !isIncapacity(card.R_NIEOB))
            return false;
        start = card.from;
        if (card.RIP_ZASILKU == BenefitKind::unpaid)
            continue;
        const bool isFirms = isPaidByEmployer(card.RIP_ZASILKU);
        if (yearOf(start) > lastYear) {
            if (isFirms)
                return false;
            continue;
        }
        // Its days had run out: a late note has only moved some of them behind the insurer's.
        if (isFirms ? isInsurersBefore : !isFirmsAtLast)
            return true;
        isFirmsAtLast |= isFirms;
        isInsurersBefore |= !isFirms && isPaidByEmployerFirst(card.R_NIEOB);
    }
    return false;
}

// --- What the law has changed

int employerPaidDays(TDateTime start, int age, bool firmPaysLongerForAll) {
    static const struct {
        TDateTime from;
        int days, daysAfter50;
    } rules[] = {{employerPays14DaysFrom, 33, 14}, {employerPays33DaysFrom, 33, 33}, {0, 35, 35}};
    constexpr int lastYoungerAge = 50;
    const auto &rule = *std::ranges::find_if(rules, [start](const auto &each) { return start >= each.from; });
    return age <= lastYoungerAge || firmPaysLongerForAll ? rule.days : rule.daysAfter50;
}

Continuity continuityOf(TDateTime start, int R_NIEOB, const LastCard &last, TDateTime CiaglyDateOd) {
    if (last.LastDateDo == 0)
        return {};
    const CardMonth begins = CardMonth::of(start), ended = CardMonth::of(last.LastDateDo);
    const int months = begins.serial() - ended.serial();
    const bool nextDay = start == last.LastDateDo + 1;

    Continuity continuity{.CiaglyFakt = nextDay && SameRN(last.LastR_NIEOB, R_NIEOB, start),
                          .CiaglyOkres = nextDay};
    if (begins.year < ended.year)
        return continuity;
    if (start >= baseKeptFor1MonthFrom)
        continuity.Ciagly3Mies = months <= 1;
    else
        continuity.Ciagly3Mies = months <= 3 &&
                                 !(CiaglyDateOd < benefitsOf2005From && start >= benefitsOf2005From) &&
                                 (start >= anyAbsenceContinuesFrom || R_NIEOB == last.LastR_NIEOB);
    return continuity;
}
