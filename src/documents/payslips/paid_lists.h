#pragma once

#include "platform/system/date_time.h"
#include "platform/system/money.h"

#include <QString>

#include <array>
#include <vector>

// The pay lists that a payslip covers, each with what it paid out.
struct PaidList {
    // To the first account, to the second, in cash, and what is to be returned.
    using Amounts = std::array<Money, 4>;

    QString listRegister, number;
    TDateTime paid = 0;
    Amounts amounts;
};

// Their rows, and one that adds them up.
QString paidListRows(const std::vector<PaidList> &lists);
