#pragma once

#include "main/main_components.h"

// The life of a firm, a row of FIRM: it comes with its number, its company database and a first bank account,
// and takes all of them along when it goes.
class Firms : public virtual MainComponents {
public:
    Firms();

    // The firm that is being edited or deleted, as it was; empty and 0 for a new one.
    QString firmaLastNazwa;
    int firmaLastIde = 0;
    bool LocalDef = false;

private:
    void rememberFirm();
    int takeFreeIde();
    void createDatabaseOfNewFirm();
    void confirmOwnDefinitions();

    void FirmTAfterOpen();
    void FirmTBeforeInsert();
    void FirmTNewRecord();
    void FirmTBeforeEdit();
    void FirmTIValidate();
    void FirmTBeforePost();
    void FirmTAfterPost();
    void FirmTBeforeDelete();
    void FirmTAfterDelete();

    int newFirmIde = 0; // FirstFreeIde is overwritten by a user who is inserted meanwhile
};
