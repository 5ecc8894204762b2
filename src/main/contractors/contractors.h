#pragma once

#include "main/contractor_components.h"

// Contractors, whose name, address and bank account are kept consistent, and the library of remarks.
class Contractors : public virtual ContractorComponents {
public:
    Contractors();

    void ChangeDataBase(); // closes the module's tables, so that they open on the new company

    bool DisableKontrTIBChange = false; // the bank and the account number are being fitted to each other

private:
    void KontrTBeforePost();
    void KontrTCalcFields();
    void KontrTSkrotChange();
    void KontrTNipChange(TField &nip);
    QString othersWithNip(const QString &nip);
    void UwagaTNazwaChange();
};
