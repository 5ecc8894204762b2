#pragma once

#include "benefits/benefit_components.h"
#include "worktime/cards/card_month.h"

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

    bool ShowObnizenieInfo = false; // tells of a reduction on a new card too

private:
    void benefitOrBaseChanged();
    void percentChanged();
    void updateGross();
    void daysChanged();
    void grossChanged();
    void leastBaseChanged();
    void KartZasTCalcFields();

    struct MaternityPay {
        int days = 0, paidDays = 0;
        Money gross, other, topUps;
        void add(const TDataSet &card); // but not its top-up
    };
    MaternityPay maternityPayBeside(CardMonth month) const;

    TDateTime startOfIncapacity() const;
    int countLateDays() const;
};

// By how many percent of itself the base of a long rehabilitation benefit counts, in that day's month.
double adjustmentIndex(TDateTime day);
