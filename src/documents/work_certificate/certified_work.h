#pragma once

#include "documents/earnings_certificate/user_employer.h"
#include "personnel/contracts/contract_kinds.h"
#include "personnel/contracts/working_time_text.h"
#include "platform/system/date_time.h"

#include <span>
#include <vector>

// All that a certificate of work is computed from, as plain values. A date of 0 is empty.

// A row of an employment's chain of contracts.
struct CertifiedContract {
    int ide = 0;
    int rowKind = tuUmowa, contractKind = ruNieokreslony;
    TDateTime workFrom = 0, workTo = 0; // of the contract
    TDateTime from = 0, to = 0;         // in which the terms of this row applied
    WorkingTime workingTime;
    QString kindOfWorkAndPosition = {}, kindOfWork = {}, position = {}, department = {};
    QString specialConditions = {}; // in which the work was done; may have several lines
    bool isProtected = false;       // from being dismissed
    int shortenedNotice = 0;        // by how many months
    QString benefits = {};

    // Who refuses new terms leaves before they begin.
    bool hasApplied() const { return to == 0 || from <= to; }
};

struct CertifiedEmployment {
    int ide = 0;
    QString employer, remark; // may have several lines
    std::vector<CertifiedContract> contracts;
    bool isThroughAgency = false;
    UserEmployer userEmployer = {}; // of an agency's worker
};

// Earlier employments have no work cards: what they add to the certificate was typed in.
struct EarlierEmployment : CertifiedEmployment {
    TDateTime from = 0, to = 0;
    double leaveDays = 0, paidOutLeaveDays = 0, leaveOnDemandDays = 0;
    int sicknessDays = 0, unpaidSicknessDays = 0;
    int childCare = 0; // days, or hours where the release is kept in hours
    int additionalLeaveDays = 0;
    QString benefits;
};

struct CertifiedWork {
    bool isPartial = false; // about one contract with its changes
    bool isMan = false;
    std::vector<EarlierEmployment> earlier; // those that the certificate covers too, by date
    CertifiedEmployment employment;         // has at least one contract, until the end of the chosen one
    size_t chosen = 0;                      // the contract from which the host prints
    TDateTime lastDay = 0;                  // its end
    std::vector<EarlierName> firmNames;     // by date

    const CertifiedContract &contract() const { return employment.contracts[chosen]; }
    // The place where the certified contract begins: a termination belongs to the contract before it.
    size_t firstOfContract() const;
    // Those of a partial certificate end before the next contract.
    std::span<const CertifiedContract> certifiedContracts() const;
};

// Of the current employee, while "UMOWY O PRACĘ" stands on the chosen contract.
CertifiedWork readCertifiedWork(bool isPartial);
