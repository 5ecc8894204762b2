#pragma once

#include "personnel/personnel_components.h"
#include "platform/system/money.h"

// The employee's tax office (UST) and his tax settings (POdliczT), one row each. They are saved together: an
// edit of the settings also edits the office's row, whose post or cancel ends both.
class TaxSettings : public virtual PersonnelComponents {
public:
    TaxSettings();

    QString GetUSNazwa() const; // for printouts

    // The result of last year's settlement, for the one position of a pay list that accounts it: the first
    // that asks in the month chosen for that. All others get 0 until it is released.
    Money GetP40(int Year, int Month, int IPozL);
    void ClearP40(int IPozL); // the current employee's
    void ClearP40(int IPracownik, int IPozL);

    // Deductions from the tax itself, which only an earlier edition still makes
    double GetOdlicz(int IPozListy, double Podatek) const;
    double GetPOdlicz(int IPozListy, double Podatek) const;
    void ClearOdlicz(int IPozListy) const;
    void ClearPOdlicz(int IPozListy) const;

    // After a post of the employee
    void giveEmployeeTaxRows(); // only the server can refuse them
    void fitEarningCostsToEmployee();

private:
    bool earnsAsEmployee() const;
    void giveEmployeeTaxOffice();
    void giveEmployeeTaxSettings();
    void storeSettlingPosition(int position);

    void USTBeforeOpen();
    void USTNewRecord();
    void USTAfterEdit();
    void USTAfterPost();
    void POdliczTBeforeOpen();
    void POdliczTNewRecord();
    void POdliczTAfterEdit();
    void POdliczTP40ROKChange();
};
