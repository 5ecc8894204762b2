#pragma once

#include <QString>

class RADOTable;
class TField;

// The same name is stored coded differently in each row, so a statement must have the server decode it.
namespace rado {

QString asServerDecodes(const TField &field);
// A condition on the table's rows that sees what people see.
QString withDecodedColumns(const QString &condition, const RADOTable &table);

// The condition of the user's rights, for statements that read the table past its component; empty without
// one. It names its columns without an alias, so it belongs into a SELECT from this table alone.
QString rightsCondition(const RADOTable &table);

} // namespace rado
