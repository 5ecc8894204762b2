#pragma once

#include "benefits/sickness/buffered_card.h"
#include "payroll/positions/components_beside.h"

#include <span>
#include <vector>

// Which pay the days of benefit cards have lowered already. They lower each component once, on whatever lists
// it stands: the pay of their month, and when a note comes too late for some of that, the same pay of a later
// month.
//
// A card names only the position that settled it. The others store whose days they have counted.
class LoweredPay {
public:
    // The position for which all this is asked. The others are those beside it.
    struct Asking {
        int position = 0, definition = 0; // of its list
        TDateTime from = 0, to = 0;       // the wage period
        std::vector<int> countedBefore;   // cards whose days it had counted when it was last computed
    };
    LoweredPay(std::span<const TKartZasBufor> cards, std::vector<PositionBeside> others, Asking asking);

    // What has settled the card leaves none of its days to this position.
    bool isSettled(const TKartZasBufor &card) const;
    bool isToLower(const TKartZasBufor &card, int component) const;
    // Another position of the period counts these days as the month's.
    bool isCountedBeside(const TKartZasBufor &card) const;
    // Some pay has still to be lowered by the card, also when this position lowers those components: nobody
    // may settle it yet.
    bool isAwaited(const TKartZasBufor &card, std::span<const int> loweredNow) const;
    // Who settles the card when the position that did is gone; 0: nobody.
    int heirOf(const TKartZasBufor &card) const;

private:
    struct Other {
        PositionBeside paid;
        std::vector<int> cards; // whose days it has counted

        bool hasCounted(const TKartZasBufor &card) const;
        bool hasLowered(const TKartZasBufor &card, int component) const;
        bool hasPaidWithout(const TKartZasBufor &card) const; // the card's month
    };
    std::vector<int> countedBy(const PositionBeside &position, std::span<const TKartZasBufor> cards) const;
    bool hasPerhapsCounted(const PositionBeside &position, const TKartZasBufor &card) const;
    bool isOfPeriod(const TKartZasBufor &card) const { return card._DO >= asking.from; }
    bool isOfPeriod(const Other &other) const;
    bool hasLowered(const TKartZasBufor &card, int component) const;
    const Other *positionWith(int key) const;

    Asking asking;
    std::vector<Other> others;
};
