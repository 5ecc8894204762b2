#pragma once

#include "benefits/benefit_components.h"
#include "platform/system/date_time.h"

// The amounts of the benefit card: each field that changes has those computed that follow from it.
class CardAmounts : public virtual BenefitsComponents {
public:
    CardAmounts();

    // Of the current card.
    Money LiczZasilekBrutto();
    Money GetKorZasBrutto(); // what has been paid so far for the card that it corrects
    double GetFirstProgPodat() const;
    Money GetUlgaPodatkowa(int Rok, int Mc);
    void PodwMacierz();
    void followOtherCorrections(); // at the post: another program may have corrected the same card since

    bool ShowObnizenieInfo = false; // tells of a reduction on a new card too

private:
    void benefitOrBaseChanged();
    void percentChanged();
    void updateGross();
    void daysChanged();
    void grossChanged();
    void leastBaseChanged();
    void KartZasTCalcFields();

    TDateTime startOfIncapacity() const;
    int countLateDays() const;
};

// By how many percent of itself the base of a long rehabilitation benefit counts, in that day's month.
double adjustmentIndex(TDateTime day);
