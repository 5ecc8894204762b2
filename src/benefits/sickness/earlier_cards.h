#pragma once

#include "benefits/benefit_base/base_months.h"
#include "benefits/benefit_components.h"
#include "benefits/sickness/day_counters.h"

#include <vector>

// What the employment's cards were before the one that is being entered or changed.
class EarlierCards : public virtual BenefitsComponents, public BenefitHistory {
public:
    // Reads the cards that begin before the date, 0: all of them, and counts their days.
    void LiczDni(TDateTime ADate = 0);
    bool haveCardsChanged() const; // since then, by another program
    void LiczDniOkresuZas();       // those of the benefit period that the current card goes on with
    // What closed lists have paid of the days that a year allows is gone, also where it lies behind the card.
    void countClosedCardsBehind();
    bool beginsBenefitPeriod() const; // it goes on with none
    int daysOnNotes(CardMonth month) const;
    bool isInsurersSinceLastYear() const;

    void ZerujDni(int year); // as if there were no cards: only what other jobs of that year have used
    void RestoreDni();       // as LiczDni has counted
    // Reads what the employee's other jobs have used of the year, in place of what the year's cards have.
    void countOtherJobs(int year);

    TDateTime endOfLastCard() const;             // of all that are stored, 0 without one
    void CzyJestCiagly();                        // whether the current card goes on from the last one
    void countEmployerPaidDays(TDateTime start); // sets DNI_ZUS and Prac50

    void takeBaseOf(int card); // what the card had, or its latest correction

    BaseMonths arrLastPodstawa; // of the last card, as corrected last
    Money PODST_WYM_ZAS;        // the base that was worked out last

private:
    std::vector<CountedCard> cardsBefore(const CountedCard &current) const;

    DayCounters counted;
    std::vector<CountedCard> readCards; // also those that begin later
};

// A term of the current employment's contract (ContractItem) in those days; 0 without a contract.
double contractTerm(int item, TDateTime from, TDateTime to);
// Its fraction of full time. A missing contract is an error while ShowBrakUmowyOPraceError is set.
double requiredFraction(TDateTime day);
// The employment stands on a contract that is in force on the day, or may go on by one that is entered later.
bool IsUmPraca(TDateTime ADate);
// By a mandate or another civil contract of the current employment, or between two of them.
bool isContractorOn(TDateTime day);
