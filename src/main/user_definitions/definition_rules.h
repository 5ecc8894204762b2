#pragma once

#include "main/main_components.h"

// What a table of definitions needs follows from its row of data in the source: columns that an older
// database lacks, the values of a new row, texts that must not be empty.
//
// A topic whose tables need more inherits this one virtually, so that its own handlers are bound later, and
// calls these steps in them.
class DefinitionRules : public virtual MainComponents {
public:
    DefinitionRules();

protected:
    static void completeTable(RADOTable &table); // before it opens
    static void startRow(RADOTable &table);
    static void requireTexts(const RADOTable &table); // before a post
};
