#pragma once

#include "payroll/lists/column_index.h"
#include "payroll/pay_list_components.h"

struct ListDefinition;

enum udlOps { udlSilent, udlAloud }; // aloud: a list with positions is changed only after a question

// A list has its own copy of the definition's slots and columns, and each position one of the columns. They
// follow the definition when the list is prepared or stored.
class DefinitionUpdate : public virtual PayListComponents {
public:
    // The current list has the columns of its definition; a correction, those of the list that it corrects.
    bool CompareListAndDefList();
    // Reads the current list again where somebody has changed lists. False, after a report, when another user
    // has given it other columns.
    bool CheckListAndDefList();
    // Another user is editing the current list, or one of its positions.
    bool CheckIfListaEdited() const;
    bool CheckIfPozlistEdited() const;

    // Brings the current list and its positions in line with its definition, unless it is closed or a later
    // list has corrected it. Force: also when they are, and the list keeps its own order of columns. A list
    // that is being edited gets its columns at once, and its positions follow when it is posted.
    void lstUpdateDefinicjeListy(udlOps mode, bool Force);
    // Gives the positions the columns of the current list. Amounts belong to a slot, and stay while that
    // holds the same component or field.
    void pzlstUpdateDefinicjeListy();

private:
    bool mayEditList() const;
    void takeLayout(const ListLayout &layout);
};
