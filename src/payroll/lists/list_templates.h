#pragma once

#include "payroll/pay_list_components.h"

// Templates, from which hosts make lists with their positions.
class ListTemplates : public virtual PayListComponents {
public:
    ListTemplates();

private:
    void SzablonTBeforeOpen();
    void SzablonTNewRecord();
};
