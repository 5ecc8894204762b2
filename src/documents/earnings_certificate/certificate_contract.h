#pragma once

#include "platform/system/date_time.h"

#include <QString>

// What a certificate says of the employment contract. The caller has put UmPracaT on those in force, in the
// order of their dates.
struct ContractInForce {
    bool exists = false;
    TDateTime concluded = 0; // where an unbroken chain of employments began
    QString kindAndTerm;     // "określony od 01-02-2024 do 31-01-2025"
    QString workingTime, position, positionName;
};
ContractInForce contractInForce();
// To the last one that is in force or has ended; to the first one for somebody who has yet to begin.
void goToContractInForce();

// In this firm, with the earlier ones that its certificates of work cover; 0 for none.
TDateTime firstEmployment();
