#pragma once

#include "personnel/civil_contracts/annexes.h"
#include "personnel/civil_contracts/instalment_rules.h"

class RADOTable;

// For both tables of contracts; one for a specific work has no annexes.
TermsInForce termsInForce(const RADOTable &contracts, const DetailRows &all, const DetailRows::Row &contract);

// What a pay list of that period pays of a civil contract, or has paid by that position.
struct WagePeriod {
    TDateTime from = 0, to = 0;
    int position = 0;
};

// By the same terms, so one position pays it.
struct InstalmentsByTerms {
    const DetailRows::Row *terms = nullptr;
    std::vector<Instalment> instalments;
};

// Each hour is paid by the terms of its day, also when an annex comes after hours were entered under the
// contract, or paid. Nobody enters the day: a list pays the hours of its period, and a row holds what was
// worked since the one before it was entered. Hours that are entered when there is an annex already have the
// terms under which somebody has put them, unless it has replaced these from their first day.
std::vector<InstalmentsByTerms> instalmentsByTerms(const RADOTable &contracts, const DetailRows &all,
                                                   const DetailRows::Row &contract, const WagePeriod &period);

// After the post of an annex that begins within a month: a row may hold hours from both sides of it, which
// only people can tell apart.
void warnOfHoursOfBothTerms(RADOTable &mandates);
