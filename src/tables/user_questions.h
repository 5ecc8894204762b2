#pragma once

#include "tables/rado_statements.h"

class RADOTable;
class TField;

// What the definitions of users (fields, triggers, actions) ask the server about a table's current row, and
// how they store an answer. Errors of the server reach the caller, who knows whether they count.
namespace rado {

// Whether the author wrote a whole statement, or only an expression or a condition. The values that are put
// into a text later may hold any word, so only the text as it was written tells.
bool isWholeStatement(const QString &definition);

// True when the server finds a row. A condition without a SELECT of its own is taken as the one behind WHERE.
bool userConditionHolds(RADOTable &table, const QString &condition, bool Bin, int Timeout = statementTimeout);

// Converted to the field's type; null clears. Reaches read-only fields too: that mark binds the host, not the
// definition.
void storeUserValue(TField &field, const Variant &value);

} // namespace rado
