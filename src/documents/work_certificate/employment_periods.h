#pragma once

#include "documents/work_certificate/certified_work.h"

// How a certificate divides an employment: a new period begins where something changes. Within an employment
// each period ends on the day before the next one.

struct EmploymentPeriod {
    TDateTime from = 0, to = 0;
    QString workingTime;
    QString employer; // as it was called then
};
struct PeriodForm {
    bool shortWorkingTime = false;
    bool splitByKind = false; // also where a contract of another kind begins
};
std::vector<EmploymentPeriod> employmentPeriods(std::span<const CertifiedContract> contracts,
                                                const QString &employer,
                                                std::span<const EarlierName> earlierNames, PeriodForm form);

struct HeldPosition {
    TDateTime from = 0, to = 0;
    QString kindOfWorkAndPosition, kindOfWork, position, department;
};
std::vector<HeldPosition> heldPositions(std::span<const CertifiedContract> contracts,
                                        QString CertifiedContract::*dividedBy);

// Of an agency's worker: nothing for others.
struct TemporaryWork {
    TDateTime from = 0, to = 0;
    QString userEmployer;
};
std::vector<TemporaryWork> temporaryWork(const CertifiedEmployment &employment);
