#pragma once

#include "worktime/leave/leave_row.h"

#include <array>
#include <functional>
#include <span>

// How an employment's leave is counted.
struct LeaveRules {
    bool teacher = false, agencyWorker = false;
    bool childcareInHours = false, trainingInHours = false;
    bool limitOfContract = false; // a civil contract grants it, and nothing is carried over
    // A limit from the first of a month begins afresh where more was taken than was due; except in a year
    // in which the employee keeps his debt.
    bool forgivesDebt = false;
    std::function<bool(int year)> keepsDebtIn = [](int) { return false; };
};

// A day of a leave, as the work card has it.
struct DayOfLeave {
    bool isWorkingDay = false, isSick = false;
    int minutes = 0;
};

// What a leave takes. Its dayHours must be set.
LeaveAmount leaveTaken(const LeaveRow &leave, std::span<const DayOfLeave> days, const LeaveRules &rules);

// The running balance of each kind of leave. Rows come in the order of their dates.
class LeavePools {
public:
    explicit LeavePools(const LeaveRules &rules) : rules(rules) {}

    LeaveAmount leftAfter(const LeaveRow &row) const; // for a kind without balance what the row holds
    void goOnFrom(const LeaveRow &row);
    void forget(LeaveKind kind) { pools[kind] = {}; }

private:
    struct Pool {
        LeaveAmount left;
        double dayHours = 0; // with which its minutes were counted; 0: they are never converted

        int minutesWith(double newDayHours) const;
    };
    LeaveAmount afterLimit(const LeaveRow &row, const Pool &pool) const;
    LeaveAmount afterLeave(const LeaveRow &row, const Pool &pool) const;
    bool followsDayLength(int kind) const;

    const LeaveRules &rules;
    std::array<Pool, rdNieobPlatnaEkwiw + 1> pools;
};
