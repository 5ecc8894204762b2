#pragma once

#include "documents/values/payslip_lines.h"
#include "platform/system/money.h"

struct ListLayout;

// What a position has stored, in the order of its list.

enum class PrintedOn { payList, payslip };
// The components and system fields that are printed there; what is 0 has no line.
std::vector<temp_list> linesOf(int position, const ListLayout &list, PrintedOn printedOn);

struct FieldAmount {
    int field = 0;
    Money amount;
};
std::vector<FieldAmount> fieldsOf(int position, const ListLayout &list); // also those of 0
