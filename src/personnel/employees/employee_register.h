#pragma once

#include "personnel/personnel_components.h"

// The employees (PracownikT). A new one gets a row in every register that has one for everybody, and his
// first employment. Nobody is ever deleted: pay lists and documents go on naming him, so he is only marked.
class EmployeeRegister : public virtual PersonnelComponents {
public:
    EmployeeRegister();

private:
    void PracownikTBeforeOpen();
    void PracownikTAfterOpen();
    void PracownikTNewRecord();
    void PracownikTBeforePost();
    void PracownikTAfterPost();
    void PracownikTBeforeDelete();
    void PracownikTAfterScroll();

    void keepHistoryOfEmployees();
    void placeNewEmployee();
    void giveDefaultRows();
    int neighbourOfEmployee();
    void tellWindowOfEmployees(int message) const;

    QString plainFullName;      // the expression of Nazwisko_Imie while names are not coded
    int latestBeforeInsert = 0; // the highest X_I
};
