#pragma once

#include "payroll/system_fields/contributions/corrected_pay.h"
#include "platform/system/date_time.h"
#include "platform/system/money.h"

#include <span>
#include <vector>

inline constexpr int alimony = 1; // RODZAJ of an order; every other one is of other debts

// What a position of a pay list has taken for an order, or what was settled by hand.
struct TRozl {
    int X_I = 0; // 0: not stored yet
    Money KWOTA, KWOTAZUS;
    int I_POZL = 0, I_L = 0; // I_POZL -1: entered by hand
    bool KOR = false;        // entered as a correction, so its amount stays

    // Of its list, while a computation asks what the period's lists have taken.
    TDateTime listFrom = 0, listPaid = 0;
    bool ofOrdinaryList = false; // one that exists and takes deductions within the limits
};

// A bailiff's order while a position may claim settlements of it.
struct TKomorBufor {
    int I = 0, RODZAJ = 0;
    TDateTime _OD = 0, _DO = 0;
    Money KWOTA;
    double PROCENT = 0;
    Money POZOSTALO;                  // as stored
    TDateTime ZAW_OD = 0, ZAW_DO = 0; // suspended
    bool CHANGED = false;             // claimed, so to be written back
    std::vector<TRozl> ROZL, asRead;
    Money takenBefore; // by the positions that the computed one corrects

    bool isInForce(TDateTime day) const; // and not suspended
    Money remaining() const;             // to be recovered
};

// What garnishments may be taken from: the position, and the employee's other pay lists of the period.
struct GarnishedPay {
    Money KwotaNetto, KwotaNettoWOkresie;          // the net pay of the position, and of the others
    Money PotrKwotaWOkresie, PotrKwotaWOkresieZUS; // taken on the others, and of it from benefits
    Money Komornik, KomornikWOkresie;              // taken for the bailiffs among the deductions
    Money Zas, ZasWOkresie;                        // the benefits in them, gross
    Money ZasNettoRazem;                           // the net of both
    int DnZas = 0;                                 // the position's days of benefit
    std::vector<PaidPart> byPayday; // the net pay without Komornik; a correction has several parts
};

// What must be left to the employee.
struct GarnishmentLimits {
    double ofPay = 0;                             // not for alimony
    double ofBenefits = 0, ofBenefitsAlimony = 0; // for other debts, and for alimony
    bool partsApart = false; // pay and benefits are limited each by itself ("PropMinKraj")
    bool none = false, onlyAlimonyHasNone = false; // of the list's definition
};

// The amounts free of garnishment, as the law had them on that day.
struct ExemptAmounts {
    double pay = 0;                               // the net minimum wage, or the employee's own
    double leastPension = 0;                      // before July 2018
    double ofBenefitsAlimony = 0, ofBenefits = 0; // since
};
struct BenefitDays {
    int ofPosition = 0, ofMonth = 0; // days of benefit, and of employment
};
GarnishmentLimits limitsOn(TDateTime day, ExemptAmounts amounts, BenefitDays days);
bool limitsGoByLeastPension(TDateTime day);

// An order acts on the day of payment, but the limits are those of a period's pay.
struct GarnishmentPeriod {
    TDateTime paid = 0;
    TDateTime from = 0, to = 0;
    bool byPayment = false; // it is the month of payment ("KomorWypl"), else the wage period
};

struct TakenGarnishments {
    double sum = 0, fromBenefits = 0;
};
// The settlements are claimed for the position: what it had claimed before is computed anew. newSettlement
// gives its position and list. Of a correction that is the whole pay: earlier orders keep what they have got,
// and those in force on its own day take from it, but for what was paid before they came.
TakenGarnishments takeGarnishments(std::vector<TKomorBufor> &orders, const TRozl &newSettlement,
                                   const GarnishedPay &pay, GarnishmentLimits limits,
                                   const GarnishmentPeriod &period);

// Taken in the period for the orders of a kind.
enum class GarnishedPart { all, benefits, pay };
Money garnishedInPeriod(std::span<const TKomorBufor> orders, int kind, GarnishmentPeriod period,
                        GarnishedPart part);
