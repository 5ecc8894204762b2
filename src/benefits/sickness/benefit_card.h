#pragma once

#include "benefits/benefit_components.h"
#include "worktime/cards/contract_days.h"

// The fields of the benefit card: what a new one begins with, what each refuses, and what follows from it.
class BenefitCard : public virtual BenefitsComponents {
public:
    BenefitCard();

    void GetActEtat(); // the card's fraction of full time, as on its first day
    // With the last day on which the employment pays, should it end before the card.
    static int paidDays(TDateTime from, TDateTime to);

    // Around a rule's own changes, as scoped values.
    bool InternalFillRecordFlag = false; // dates, kind and letters are set as they are to stay
    bool InternalAfterPostFlag = false;  // further cards of a split one are being entered
    bool HideKartZasInfoMsg = false;     // users aren't told what they know already
    bool NewRecordFlag = false;          // a new card gets its first values; its base comes last

    // Of the card that is being changed, as it was; a new one has none.
    TDateTime storedStart = MAX_DATE, storedEnd = 0;
    bool wasCancelled = false;

    void countBeforeCard(); // what earlier cards leave to the current one, and whether it goes on from them
    // At the post: another program may have stored or deleted some since the dates were set.
    void holdAgainstStoredCards();
    bool comesBack() const; // after it was cancelled, so it is like a new one

private:
    void KartZasTBeforeOpen();
    void bringUpToDate(RADOTable &cards);
    void KartZasTBeforeInsert();
    void KartZasTBeforeEdit();
    void KartZasTNewRecord();
    void proposeDates();

    void validateStart(const TField &start);
    void validateEnd(const TField &end);
    void refuseEarlierStart(TDateTime from) const;
    void refuseDaysOfOthers(TDateTime from, TDateTime to) const;
    void validateKind(const TField &kind);
    void startChanged();
    void endChanged();
    void countForYearOfCard();
    void kindChanged();
    void letterChanged(const TField &letter);
    void continuationChanged();
    void paymentChanged(const TField &onList);
    void unpaidDayChanged(const TField &unpaid);
    bool followsRules() const;

    bool OkresDoChanging = false;
    bool isEndProposed = false;      // it follows the start until somebody enters one
    TDateTime lastEnd = 0;           // of the employment's last card, wherever the current one stands
    bool isBeforeLaterCards = false; // a new one, for which only the cards before it were counted
    int validatedKind = -1;
};
