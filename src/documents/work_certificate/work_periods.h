#pragma once

#include "documents/work_certificate/certified_work.h"

// Periods that a certificate of work lists, from plain values.

struct AbsenceRow {
    TDateTime from = 0, to = 0;
    QString legalBasis = {};
    bool continues = false; // the leave before it
};
struct ListedAbsences {
    std::vector<AbsenceRow> periods;
    int parts = 0;
};
// Those of earlier employments come first, and only the others make parts.
ListedAbsences listedAbsences(std::vector<AbsenceRow> earlier, std::span<const AbsenceRow> current);

// Work in special conditions counts only full time, and only until the law changed at the end of 2008.
struct SpecialWork {
    TDateTime from = 0, to = 0;
    QString conditions, kindOfWork;
    friend bool operator==(const SpecialWork &, const SpecialWork &) = default;
};
std::vector<SpecialWork> specialWork(std::span<const CertifiedContract> contracts);

struct ListedPeriod {
    TDateTime from = 0, to = 0;
    friend bool operator==(const ListedPeriod &, const ListedPeriod &) = default;
};
// Adds the contracts with protection from dismissal; one that follows the last period at once extends it.
void addProtection(std::vector<ListedPeriod> &periods, std::span<const CertifiedContract> contracts);

// What is paid for a notice that was made shorter by so many months, after the last day of work.
ListedPeriod shortenedNotice(TDateTime lastDay, int months);
