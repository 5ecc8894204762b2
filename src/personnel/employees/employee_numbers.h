#pragma once

#include "personnel/personnel_components.h"

// With the option "AutoIdent" employees are numbered within their register (RejestrPracT), whose layout makes
// the identifier of the number. A new number is above all that the register has.
class EmployeeNumbers : public virtual PersonnelComponents {
public:
    EmployeeNumbers();

    // Gives the row that is being changed the next number of its register, unless it has one of that
    // register.
    void FirstAndLastNrPrac(TDataSet &DataSet);
    void renumberWhenTaken(); // before the post

private:
    bool staysInRegister(const TDataSet &employee) const;

    int FreedRejestr = 0, FreedNr = 0; // of the row when its edit began
    int LastNr = 0;                    // the next number, as last worked out
};
