#pragma once

#include <QString>

// Applications for the benefit that makes up for work lost to the epidemic, for people with civil contracts:
// RSP-C of the firm, in two pages, and RSP-CK of the contractor for a further period. Both are filled with the
// current firm and employee; RSP-C also with his account and the current contract. They lie in the temporary
// folder under names that hold the number; the first page's path comes back.
void FillRspC(int number, bool isMandate, QString &out);
void FillRspCK(int number, QString &out);

// By which the office knows the firm: only the first of these that it has.
struct FirmIdentifiers {
    QString nip, regon, pesel;
    friend bool operator==(const FirmIdentifiers &, const FirmIdentifiers &) = default;
};
FirmIdentifiers leadingIdentifier(const FirmIdentifiers &known);
