#pragma once

#include "hr/transfers_components.h"

// Every transfer belongs to the package of its ordering account, date, pay list, number and employer. The
// first transfer makes the package, and the last one takes it along. So it is with the row that links a
// package with a kind of transfer.
class TransferPackages : public virtual TransfersComponents {
public:
    TransferPackages();

    int NrPaczki = 0; // of the package into which a host wants the transfers that it stores; 0: none

    QString paczkaNazwa() const; // of the package on which PaczkaT stands

    // --- For the transfer that is being stored or deleted
    void putIntoPackage();
    void tellOfNewPackage();
    void rememberPackage();
    void dropEmptyPackage();

private:
    enum Deleted { linkDeleted, packageDeleted };
    void tellOfDelete(Deleted what);
    void PaczkaTNewRecord();
    void nameAfterDateAndAccount();
    void endEditsOfTransfers();
    void PaczkaTAfterPost();

    int NewPaczkaI = 0, NewRodzajI = 0; // made by the post under way
    int BefDelIPaczka = 0, BefDelIRodzPrzel = 0;
};
