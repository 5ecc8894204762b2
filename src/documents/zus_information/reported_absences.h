#pragma once

#include "payroll/sums/position_selection.h"
#include "personnel/detail_rows.h"
#include "platform/system/money.h"

// What the insurer is told of the absences of an employment, usually the current one. No table moves, and a
// host's filters hide nothing.

// The rows that hang on the current employment, as they are stored now: its tables may have been read before
// somebody else entered an absence.
DetailRows rowsOfEmployment(const RADOTable &table, const QString &order);
int currentEmployment();
bool isInForce(const DetailRows::Row &absence); // neither taken back nor refused

struct ReportedAbsence {
    QString code; // empty for a benefit that has none
    TDateTime from = 0, to = 0;
    int days = 0;
    Money amount = {};
    int ide = 0; // of its row
};

struct ReportedBenefit : ReportedAbsence {
    bool corrects = false; // an earlier card, which has a code of its own
    int absenceKind = 0;   // a BenefitAbsence
    int paidBy = 0;        // the position of a pay list
    QString declaration;   // "01092025": the month of the insurer's declaration in which it is
};

// By the BenefitKind.
QString benefitCode(int benefitKind, bool corrects);

// In the order of their beginnings. Cards that were turned into leave are none.
std::vector<ReportedBenefit> reportedBenefits(int employment = currentEmployment());
// Breaks of any kind that are in force, cut to the period.
std::vector<ReportedAbsence> reportedBreaks(const DayRange &period, int employment = currentEmployment());
