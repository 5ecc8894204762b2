#pragma once

#include "benefits/deductions/deduction_instalments.h"
#include "platform/system/date_time.h"

// Kinds of deductions for which rules differ; the others are only named differently.
inline constexpr int bailiffAmongDeductions = 2;

// A deduction while a position of a pay list may claim its instalments.
struct TPotrcBufor {
    int I = 0, RODZAJ = 0;
    TDateTime DATA = 0;
    Money _KWOTA;
    bool PLAN = false; // else open: a share of the pay between MIN and MAX (0 for none)
    double PROC_BRUTTO = 0;
    Money MIN, MAX;
    int IL_RAT = 0;
    Money SALDO;
    TDateTime ZAW_OD = 0, ZAW_DO = 0; // suspended
    bool NK = false;                  // only what exceeds the amount free of deductions
    bool CHANGED = false;             // claimed, so to be written back
    int I_Komor = 0;
    std::vector<DeductionInstalment> instalments, asRead;
};

// What a position may take for a kind of deductions.
struct DeductionClaim {
    int kind = 0, list = 0, position = 0;
    TDateTime from = 0, to = 0;
    Money netPay;        // of which open deductions take their share
    Money available;     // what earlier deductions have left of it
    Money takenInPeriod; // of this kind, on other lists
    Money paidInPeriod;  // to the employee, by other lists
    Money exempt;        // what he must be left with, where a deduction says so
    // Alimony is so much a month, however many lists pay it. Other deductions are taken by each.
    std::vector<int> othersOfMonth; // positions
};

// An open deduction takes another amount next time.
void giveBack(TPotrcBufor &deduction, DeductionInstalment &instalment);

struct TakenInstalments {
    Money sum;
    struct Refused {
        Money instalment, available;
    };
    std::vector<Refused> refused; // instalments of plans, which are taken whole or not at all
};

// Claims them for the position. Doing it again gives the same claims.
TakenInstalments takeInstalments(std::span<TPotrcBufor> deductions, const DeductionClaim &claim);

// What is left of the deductions of a kind after the instalments that the position takes.
Money balanceAfterPosition(std::span<const TPotrcBufor> deductions, int kind, int position);
