#pragma once

#include "platform/system/money.h"

#include <span>
#include <vector>

// A part in which a civil contract is paid.
struct Instalment {
    int id = 0; // they follow each other in this order
    Money amount;
    int list = 0, position = 0; // that paid it
    bool annulled = false;
    bool joint = false; // W: paid together with the others that are so marked

    bool isPaid() const { return list > 0; }
};

Money sumOfInstalments(std::span<const Instalment> instalments, bool paid);

// Shares what is left of the total equally among the unpaid instalments behind the one that was changed (0:
// among all). The last unpaid one takes the rest of the rounding, also when it is the changed one.
void spreadOverInstalments(std::span<Instalment> instalments, Money total, int changedId);

// What a position of a pay list pays of one contract.
struct DueInstalments {
    std::vector<Instalment> taken;
    bool paidOnThisList = false; // so no further one may be made for it either
};
struct PayingPosition {
    int list = 0, position = 0;
    bool mayPayTwiceOnList = false;
};
DueInstalments dueInstalments(std::span<const Instalment> instalments, PayingPosition payer);
