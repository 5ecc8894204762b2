#pragma once

#include "benefits/sickness/day_counters.h"

#include <QStringList>

#include <functional>
#include <vector>

// A benefit card that is to be written: a pay list needs cards that lie in one month and earn one kind of
// benefit, so a new one may be stored as several.
struct TNoweZwolnienie {
    TDateTime OKRES_OD = 0, OKRES_DO = 0;
    int R_NIEOB = 0, RIP_ZASILKU = 0, KC1 = 0, KC2 = 0;
    double WSP_WALOR = 0;

    int days() const { return int(OKRES_DO - OKRES_OD) + 1; }
    friend bool operator==(const TNoweZwolnienie &, const TNoweZwolnienie &) = default;
};

struct SplitOptions {
    bool tellsOf30Days = false, tellsOf200Days = false; // the user's
    TDateTime paidUntil = 0; // a pay list has paid the card up to this day, so that part stays as it is
    std::function<double(TDateTime)> adjustmentIndex; // for a card that ends on that day
};

struct SplitCard {
    std::vector<TNoweZwolnienie> pieces; // one to three
    QStringList warnings;
};

// Cuts a card of one month or two at the month's end, where the employer's days are used up, and where a
// limit ends the benefit; what lies behind that is lost.
SplitCard splitCard(const TNoweZwolnienie &card, const BenefitHistory &before, const SplitOptions &options);
