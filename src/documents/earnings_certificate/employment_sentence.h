#pragma once

#include "platform/system/date_time.h"

#include <QString>

#include <span>

// What a certificate says of somebody's employment: "jest zatrudniona na podstawie umowy o pracę".

enum class Employed { now, earlier, never };
struct EmploymentSentence {
    QString text;
    bool isCurrent = false;
};
// Throws for somebody who has never had a contract; "when" ends the reason.
EmploymentSentence employmentSentence(Employed underContract, Employed underCivilContract, bool isMan,
                                      const QString &when);

struct WorkPeriod {
    TDateTime from = 0, to = 0; // 0: open
};
// Employment contracts in their order count as one span, gaps and all.
Employed employedUnderContracts(std::span<const WorkPeriod> contracts, TDateTime today);
// Of civil contracts those count that have begun by then, and for "now" one of them must be in force today.
Employed employedUnderCivilContracts(std::span<const WorkPeriod> contracts, TDateTime begunBy,
                                     TDateTime today);
