#pragma once

#include "benefits/benefit_components.h"

// An employment's entries of piecework (AkordT) and their positions (PozAkordT): so much of a kind of work at
// a rate. What a pay list has paid is fixed.
class Piecework : public virtual BenefitsComponents {
public:
    Piecework();

private:
    void bindEntries();
    void bindPositions();

    void AkordTNewRecord();
    void AkordTBeforePost();
    void AkordTBeforeDelete();
    void AkordTODValidate() const;
    void AkordTODChange();
    void AkordTDOValidate() const;
    void refuseWhenClosedOrPaid();
    bool AkordWyplacony() const;

    void PozAkordTNewRecord();
    void PozAkordTBeforeDelete();
    void takeTermsOfKind(bool withOrder);
    void countAmount();

    bool takingTerms = false; // of the kind, its order included
};
