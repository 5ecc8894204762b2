#pragma once

#include "payroll/pay_list_components.h"

// Marks the employees of the current list, or the lists of the current employee, in the user's selection.
class ListMarks : public virtual PayListComponents {
public:
    void HightlightPracFromList();
    void UnhightlightPracFromList();
    void HightlightOnlyPracFromList();
    void UnhighlightAllPrac();

    void HighlightListFromPrac();
    void UnhighlightListFromPrac();
    void HighlightOnlyListFromPrac();
};
