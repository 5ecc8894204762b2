#pragma once

#include "platform/system/date_time.h"
#include "platform/system/money.h"

#include <QString>

#include <optional>

// A benefit card while a position of a pay list may claim it: as the one that pays it (WD), and as the one
// whose pay its days reduce (PD).
struct TKartZasBufor {
    int I = 0, I_POZ_L_PD = 0, I_POZ_L_WD = 0, I_L = 0;
    bool WYPL_NA_KOL_L = false;
    double ZAS_BRUTTO = 0;
    int RIP_ZASILKU = 0;
    int IL_DNI_ZAS = 0, IL_DNI_ZWOL = 0; // 0 on a card that corrects another: its days are counted there
    TDateTime DATA_WYPL = 0;
    int POZ_L = 0;
    QString NR_L_PLAC;
    int WYPL_ZA_DNI = 0;
    TDateTime _OD = 0, _DO = 0;
    bool KORZAS = false, NP = false, NPKL = false;
    bool CHANGED = false; // claimed, so to be written back
    bool isPaidAnew = false;
    Money WYR_MAC;

    std::optional<bool> ofListsEngagement; // once somebody has asked
    bool isLate = false; // the position being computed takes back what was paid for its days

    // Stored instead of a position: the days must never reduce any pay.
    static constexpr int noPositionEver = 1'999'999'999;
    bool mayReducePay() const { return WYPL_NA_KOL_L && !KORZAS && !NPKL && I_POZ_L_PD < noPositionEver; }
};
