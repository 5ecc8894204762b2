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
    // Of the month being computed: that list has taken it off its own pay, for absences.
    bool isOwn = false;
    double partLeft = 1; // of the component, by the absences that are known now
};

class PayDebts {
public:
    // Takes from that pay what is owed to it, but no more than there is. Gives what is left.
    double settle(int pay, double due, double available) {
        double left = due;
        for (const bool ofTooLittlePaid : {true, false})
            for (PayDebt &debt : all)
                if (debt.pay == pay && (debt.amount < 0) == ofTooLittlePaid) {
                    debt.taken = !ofTooLittlePaid ? std::min(debt.amount, std::max(available, 0.))
                                 : debt.isOwn     ? -givenBack(debt, due)
                                                  : debt.amount;
                    available -= debt.taken;
                    left -= debt.taken;
                }
        return left;
    }

    std::vector<PayDebt> all;

private:
    // No more than the month's absences take now, as a bailiff would get his part of what is above a whole
    // month. The rest comes back with the pay that it was taken off. Leave pay and the top-up follow the
    // components.
    double givenBack(const PayDebt &debt, double due) const {
        const double owed = -debt.amount;
        if (debt.pay > 0)
            return debt.partLeft > 0 ? std::clamp(due / debt.partLeft - due, 0., owed) : owed;
        double taken = 0, given = 0;
        for (const PayDebt &each : all)
            if (each.isOwn && each.pay > 0) {
                taken += each.amount;
                given += each.taken;
            }
        return taken < 0 ? owed * given / taken : owed;
    }
};
