#pragma once

#include "payroll/pay_list_components.h"

// How the tables of the pay-list module open and follow each other.
class ListTables : public virtual PayListComponents {
public:
    ListTables();

    // The second copies of lists and positions hide what the user may not see; else they show all.
    void SetPozListRFilter(bool Mode);

    void PozListExRequery(); // PozListExT shows the explanation of the current position from now on

private:
    void ListaTBeforeOpen();
    void PozListTBeforeOpen();
    void LkPracownikTBeforeOpen();

    const QString plainFullName;
    bool TmpRFilter = false;
};
