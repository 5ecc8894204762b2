#pragma once

#include "platform/system/variant.h"

#include <vector>

class TDataSet;
class TField;

// What a change of terms takes over from the row before it: all columns but those in which a row speaks of
// itself, and its pay, whose items are numbered by the agreement (pay_item_fields.h).
std::vector<TField *> termsOf(const TDataSet &contract);

// The value as a new row has it: 0, false or the empty text in the place of null.
Variant valueOfTerm(const TField &term);
