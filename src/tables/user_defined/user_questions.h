#pragma once

#include "tables/select/rado_statements.h"

#include <functional>

class RADOTable;
class TField;

// What the definitions of users (fields, triggers, actions) ask the server about a table's current row, and
// how they store an answer. Errors of the server reach the caller, who knows whether they count.
namespace rado {

// Whether the author wrote a whole statement, or only an expression or a condition. The values that are put
// into a text later may hold any word, so only the text as it was written tells.
bool isWholeStatement(const QString &definition);
// Whether a text has a SELECT in it whose answer takes its place. A longer word that begins so is none.
bool asksServer(const QString &written);

// A condition without a SELECT of its own is taken as the one behind WHERE.
QString conditionStatement(RADOTable &table, const QString &condition);
// True when the server finds a row.
bool userConditionHolds(RADOTable &table, const QString &condition, bool Bin, int Timeout = statementTimeout);

// What a text for people says about the row: its references become values, and a SELECT in it is answered by
// the company's database. Where that fails the text itself stands, once "failed" has heard of it.
using StatementFailed = std::function<void(const QString &statement, const QString &error)>;
QString userText(RADOTable &table, const QString &written, const StatementFailed &failed = {});
// The same for HTML: the author's markup counts, and what people have typed into the row is only text. A
// SELECT writes its own markup.
QString userHtml(RADOTable &table, const QString &written, const StatementFailed &failed = {});

// Converted to the field's type; null clears. Reaches read-only fields too: that mark binds the host, not the
// definition.
void storeUserValue(TField &field, const Variant &value);

} // namespace rado
