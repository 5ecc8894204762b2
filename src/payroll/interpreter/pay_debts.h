#pragma once

#include "platform/system/date_time.h"

#include <algorithm>
#include <map>
#include <vector>

// By the first day of a month, and a component or, below 0, a system field.
using AmountsByMonth = std::map<std::pair<TDateTime, int>, double>;

// What other months owe to the position being computed (payAccount), and what it has taken of that.
struct PayDebt {
    TDateTime month = 0; // its first day
    int pay = 0;         // a component, or below 0 a system field
    double amount = 0;   // below 0: that month has been paid too little
    double taken = 0;
    int list = 0; // that has paid it, with its corrections
};

class PayDebts {
public:
    // Takes from that pay what is owed to it, but no more than there is. Gives what is left.
    double settle(int pay, double due, double available) {
        double left = due;
        for (const bool ofTooLittlePaid : {true, false})
            for (PayDebt &debt : all)
                if (debt.pay == pay && (debt.amount < 0) == ofTooLittlePaid) {
                    debt.taken =
                        ofTooLittlePaid ? debt.amount : std::min(debt.amount, std::max(available, 0.));
                    available -= debt.taken;
                    left -= debt.taken;
                }
        return left;
    }

    std::vector<PayDebt> all;
};
