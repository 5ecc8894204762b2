#pragma once

#include "payroll/pay_list_components.h"

// How a list is printed: by its definition where that has settings of its own, else by the program's.
class ListPrintSettings : public virtual PayListComponents {
public:
    ListPrintSettings();

    int GetPrintListKol() const; // columns to a page; of TmpListaT, the others of ListaT
    bool GetPrintListTab() const;
    bool GetPrintListZawWiersz() const;
    bool GetPrintListLND() const;
};
