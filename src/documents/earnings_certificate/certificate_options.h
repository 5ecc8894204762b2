#pragma once

#include "payroll/sums/position_selection.h"
#include <QString>

// What the issuer of a certificate of employment and earnings has chosen.
struct CertificateOptions {
    enum DateBasis { byPayment, byWagePeriod, byCard };
    static constexpr int monthByMonth = 1; // of certEarningsTable; else totals and averages

    int certMonthFrom = 1, certYearFrom = 0, certMonthTo = 12, certYearTo = 0;
    bool certPrintPayTerms = false;
    bool certPrintCivilContracts = false, certPrintContractText = false;
    bool certPrintEarnings = false;
    int certEarningsTable = monthByMonth;
    int certDateBasis = byPayment;
    QString certRegisterFrom, certRegisterTo; // of pay lists, by name; empty for no bound
    bool certSelectedListsOnly = false;
    bool certAllEmployments = false;
    bool certPrintSickLeave = false, certPrintAbsences = false;
    QString certRemarks;
    bool certPrintPurpose = false;
    QString certPurpose;
    bool certPrintGarnishments = false, certHideGarnishmentAmounts = false;
    bool certPrintPesel = false;

    DayRange period() const;
    int months() const { return (certYearTo - certYearFrom) * 12 + certMonthTo - certMonthFrom + 1; }
};

// Throws for a period that is none and for an unknown date basis.
CertificateOptions certificateOptions();
