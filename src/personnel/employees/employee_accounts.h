#pragma once

#include "personnel/personnel_components.h"

#include <array>

// The two bank accounts of an employee (RachunkiT). The number and the bank of each follow each other; what
// is incomplete or wrong gets a warning and is stored. Pay goes to an account as soon as it is entered.
class EmployeeAccounts : public virtual PersonnelComponents {
public:
    EmployeeAccounts();

private:
    struct Account {
        int place; // 1 or 2
        TField &bank, &number, &checkDigits;
        bool hadNumber = false; // when the edit began
    };
    std::array<Account, 2> accounts;
    bool DisableRachunkiIBankChange = false; // the bank is being set from the number

    void rachunkiSetBank(const Account &account);
    void startNumberWithBank(const Account &account) const;

    void RachunkiTBeforeOpen();
    void RachunkiTCalcFields();
    void RachunkiTBeforePost();
    void RachunkiTAfterPost();
};
