#pragma once

#include "personnel/personnel_components.h"

// Documents for the insurer that a user enters (ZUST). A new one is proposed from the contracts of the
// current employment.
class ZusDocuments : public virtual PersonnelComponents {
public:
    ZusDocuments();

    // Gives the document being edited the title of the contract that starts on its day.
    void ZUSTGetKU();

    bool ImportZUSSzukajUmow = false; // a new deregistration may be for a civil contract before the last one

private:
    void ZUSTNewRecord();
    void ZUSTBeforePost();
    void confirmAutomatic(bool automatic, QStringView what) const;
    void refuseDuplicate(QStringView kinds, TDateTime date, QStringView condition) const;
    Variant latestStart(bool withEmploymentContracts) const;
    void proposeDeregistration();
    std::optional<QString> titleStartingOn(TDateTime date) const;
};
