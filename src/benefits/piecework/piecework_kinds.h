#pragma once

#include "benefits/benefit_components.h"
#include "payroll/kept_rows.h"

// A row of RODZ_AK.
struct PieceworkKind {
    int X_I = 0;
    Money STAWKA;
    double WSP = 0;
    int PREC = 0; // one to four decimals of the rate
    int X_I_ZLEC = 0;
    int X_I_RODZKOSZT = 0; // the number of a kind of cost, 0 for none
    QString DEF_STAWKA, DEF_ILOSC;
};

// RodzAkorT: what work is paid by the piece, and at which rate.
class PieceworkKinds : public virtual BenefitsComponents {
public:
    PieceworkKinds();

    void lookForChangedPieceworkKinds() { kept.lookAtCounter(); } // by other users
    std::shared_ptr<const std::vector<PieceworkKind>> pieceworkKinds() { return kept.get(); } // from memory
    std::shared_ptr<const PieceworkKind> pieceworkKind(int id) { return rowWithKey(kept.get(), id); }
    bool AKRK(); // some kind belongs to a kind of cost, so piecework is booked as costs

    // With the decimals of its kind; nothing for 0.
    static QString rateText(Money rate, int precision);

private:
    void RodzAkorTBeforeOpen();
    std::vector<PieceworkKind> readKinds() const;

    KeptRows<std::vector<PieceworkKind>> kept{*RodzAkorT, [this] { return readKinds(); }};
};
