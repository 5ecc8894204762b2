#pragma once

#include "benefits/benefit_components.h"
#include "benefits/sickness/card_split.h"

#include <optional>

// What a post or a delete of a benefit card is held against, the further cards into which a new one is split,
// and what else follows.
class CardPosting : public virtual BenefitsComponents {
public:
    CardPosting();

private:
    using FieldValues = std::vector<std::pair<QString, Variant>>;
    // A card that follows from the one that is being posted.
    struct FurtherCard {
        TNoweZwolnienie dates;
        FieldValues values; // taken over from the posted card
        int origin = 0;     // that card's X_I
    };
    struct Split {
        TNoweZwolnienie whole;  // as it was entered
        TNoweZwolnienie posted; // what was left of it
        std::vector<TNoweZwolnienie> others;
        std::optional<TNoweZwolnienie> underNewTerms; // from the day on which the contract changes
    };

    void KartZasTBeforePost();
    void KartZasTAfterPost();
    void KartZasTBeforeDelete();
    void KartZasTAfterDelete();
    void KartZasTBeforeCancel();

    void abortWhenClosed() const;
    void askAboutOverlaps() const;
    void KartZasTSERIAiNRValidate() const;
    TNoweZwolnienie currentCard() const;
    void changeStoredCard();
    void RozbijL4(TDateTime paidUntil = 0);
    void splitAtNewTerms(Split &split, TDateTime paidUntil);
    void deductContributions();
    void FillRecord(const TNoweZwolnienie &piece);
    void GenZUSIde();
    FieldValues valuesOfCard() const;
    void take(const FieldValues &values);
    void insertPiece(const FurtherCard &card, double fraction);
    void insertUnderNewTerms(const FurtherCard &card);
    void splitCardsAgain(TDateTime since);
    void refreshDependants(TDateTime from);

    std::optional<Split> split;
    bool splitsAgain = false; // as an earlier card has changed
    int deletedCard = 0;
    TDateTime deletedFrom = 0;
};
