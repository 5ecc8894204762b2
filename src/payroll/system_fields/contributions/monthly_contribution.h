#pragma once

#include "payroll/interpreter/source_data.h"
#include "payroll/system_fields/field_values.h"

// A contribution is due on the month's whole base. So a position pays what the employee's other positions of
// the month have not paid yet, and rounding differs nowhere.
struct MonthlyContribution {
    double earlierBase, earlier;
    double base, whole; // of the month
    double due;         // from this position

    MonthlyContribution(Money earlierBase, Money earlier, double ownBase, double rate)
        : earlierBase(earlierBase.toDouble()), earlier(earlier.toDouble()),
          base(this->earlierBase + ownBase) {
        setWhole(toGrosz(rate * base / 100));
    }

    void setWhole(double amount) {
        whole = amount;
        due = toGrosz(whole - earlier);
    }

    // Returns due.
    double storeIn(Money &result, ExplainedContribution &explanation) const {
        explanation = {earlierBase, earlier, base, whole, due};
        result = Money::fromDouble(due);
        return due;
    }
};
