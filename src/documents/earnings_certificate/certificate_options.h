#pragma once

#include "documents/earnings_certificate/counted_lists.h"

// What the issuer of a certificate of employment and earnings has chosen.
struct CertificateOptions {
    static constexpr int monthByMonth = 1; // of certEarningsTable; else totals and averages

    int certMonthFrom = 1, certYearFrom = 0, certMonthTo = 12, certYearTo = 0;
    bool certPrintPayTerms = false;
    bool certPrintCivilContracts = false, certPrintContractText = false;
    bool certPrintEarnings = false;
    int certEarningsTable = monthByMonth;
    int certDateBasis = CountedLists::byPayment;
    QString certRegisterFrom, certRegisterTo; // of pay lists, by name; empty for no bound
    bool certSelectedListsOnly = false;
    bool certAllEmployments = false;
    bool certPrintSickLeave = false, certPrintAbsences = false;
    QString certRemarks;
    bool certPrintPurpose = false;
    QString certPurpose;
    bool certPrintGarnishments = false, certHideGarnishmentAmounts = false;
    bool certPrintPesel = false;

    CountedLists lists() const;
};

// Throws for lists that can't be counted.
CertificateOptions certificateOptions();
