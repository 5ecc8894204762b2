#pragma once

#include "platform/system/money.h"

#include <array>

class TCompiler;

// From an employee's gross pay to his net pay, without a position for it.

// What is converted, and which deductions count.
struct GrossPay {
    Money Brutto, KU, UL;                           // KU: monthly costs, UL: monthly relief of the tax
    bool Zus = true;                                // the employee's contributions
    bool BK = false;                                // without health insurance
    bool Prog = false;                              // taxed in the position's bracket, not in the first
    bool Ulga26 = true, PPK = true, KlasaSr = true; // where he is entitled to them
};

struct NetPayRules {
    std::array<double, 3> contributionRates = {}; // of the employee
    double taxRate = 0, healthRate = 0, deductibleHealthRate = 0;
    double employeesPPK = 0, employersPPK = 0; // employersPPK is taxed
    Money monthlyRelief;                       // one "kwota_ulgi"
    int taxExponent = -2, taxBaseExponent = -2;
    bool exempt = false;            // no tax for those under 26
    bool middleClassRelief = false; // he is entitled to it
    bool from2022 = false;
};

Money netPay(const GrossPay &pay, const NetPayRules &rules);

Money Brutto2Netto(const TCompiler &compiler, const GrossPay &pay); // for the position's employee

// The net minimum wage, which deductions must leave to the employee: as it is on the day of payment, by his
// part of full time in the wage period. Global is for all his employments: it takes their parts together, and
// costs and relief from the common settings, and leaves out the firm's percentage.
Money GetMinKraj(const TCompiler &compiler);
Money GetMinKrajGlobal(const TCompiler &compiler);
