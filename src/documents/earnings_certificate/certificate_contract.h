#pragma once

#include "platform/system/date_time.h"

#include <QString>

#include <functional>

class BuiltInDocument;

// What a certificate says of the employment contract. While it takes all its values it holds UmPracaT on
// those in force, in the order of their dates.
void withContractsInForce(const std::function<void()> &setValues);

struct ContractInForce {
    bool exists = false;
    TDateTime concluded = 0; // where an unbroken chain of employments began
    QString kindAndTerm;     // "określony od 01-02-2024 do 31-01-2025"
    QString workingTime, position, positionName;
};
ContractInForce contractInForce(TDateTime day);
void setContractInForce(BuiltInDocument &document,
                        const ContractInForce &contract); // the tags of all certificates
// To the last one that is in force on that day or has ended by now; to the first one for somebody who has yet
// to begin.
void goToContractInForce(TDateTime day);

// In this firm, with the earlier ones that its certificates of work cover; 0 for none.
TDateTime firstEmployment();
