#pragma once

#include "documents/zus_information/monthly_contributions.h"

#include <optional>

// The leave for childcare within a month, for which the state pays contributions.
struct ChildcareLeave {
    QString title; // its code with the endings for pension and disability; empty without such leave
    int days = 0;
    std::optional<Money> ownBase; // what the employee earned before; none when nobody has entered it
};
struct ChildcareBases {
    Money social, health; // by law
};

// month is the first day of the month.
void addChildcare(MonthlyContributions &contributions, const ChildcareLeave &leave, ChildcareBases bases,
                  const InsuranceRates &rates, TDateTime month);
