#pragma once

#include "payroll/pay_list_components.h"

enum udlOps { udlSilent, udlAloud }; // aloud: a list with positions is changed only after a question

// A list has its own copy of the definition's slots and columns, and each position one of the columns. They
// follow the definition when the list is prepared or stored.
class DefinitionUpdate : public virtual PayListComponents {
public:
    // The current list has the columns of the current definition.
    // Not built yet: true.
    bool CompareListAndDefList() { return true; }
    // False, after a report, when another user has given the current list other columns since it was read.
    // Not built yet: true.
    bool CheckListAndDefList() { return true; }
    // Another user is editing the current list, or one of its positions.
    // Not built yet: false.
    bool CheckIfListaEdited() { return false; }
    bool CheckIfPozlistEdited() { return false; }

    // Brings the current list and its positions in line with its definition. Force: also when they are, and
    // the list keeps its own order of columns.
    // Not built yet: nothing happens.
    void lstUpdateDefinicjeListy(udlOps /*mode*/, bool /*Force*/) {}
};
