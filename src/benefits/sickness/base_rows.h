#pragma once

#include "benefits/benefit_components.h"

// The twelve months from which a card's base is worked out. They live and die with the card: a host corrects
// them, but adds none.
class BaseRows : public virtual BenefitsComponents {
public:
    BaseRows();

    void insertBaseRows(); // for the card that is being entered
    void deleteBaseRows(int card);
    void ClearIlMies(); // the card's counts of months are open again; nothing is recounted

    // Around a rule's own changes, as scoped values.
    bool InternalEditFlag = false;            // the row doesn't become a corrected one
    bool InternalPODST_CHORChangeFlag = true; // off: the card's base isn't averaged at every field

private:
    void bindTexts();
    void recountBase();
    void monthChanged();
    bool CheckEtat(int IKarty, int IPozKarty) const;
};

// "3/4" or a number. Nothing when it is neither.
std::optional<double> readFraction(const QString &text);
