#pragma once

#include "personnel/personnel_components.h"

// The five addresses of an employee or candidate, side by side in one row: registered (M), of residence (Z),
// for the tax forms (P), for letters (K), and of whom to tell of an accident (W). Each but the first may be
// declared the same as one before it, and then holds a copy.
class EmployeeAddresses : public virtual PersonnelComponents {
public:
    EmployeeAddresses();

    // Of any dataset whose columns are named like those of AdresT; pref is "M_", "Z_" and so on.
    static QString GetAdres(const TDataSet &Dataset, const QString &pref, bool Html, bool TylkoPoczta,
                            const QString &PrzedrostekUlicy, bool DrukujPrzedrostkaDlaZagranicznych,
                            bool DrukujKrajDlaZagranicznych);
    static QString WojToStr(const TField &f);
    bool IsWies() const; // the registered address lies in a village

    void adresUpdateMZKW(); // brings the copies up to date

    bool DisableAdresSDataChange = false;

private:
    void AdresTBeforeOpen();
    void AdresTNewRecord();
    void AdresTAfterPost();
    void AdresTBeforeDelete();
    void AdresSDataChange(const TField *changed);
};
