#pragma once

#include <QString>

class RADOTable;
class TField;

// The user's rights on columns bind hosts only: the library's own rules read and write every column.
// Each of these throws when the user lacks the right.
namespace RApi {

void checkReadable(const TField &field);
void checkWritable(const TField &field);

// Searching, sorting and filtering by a hidden column would tell its values as well. The text is a list of
// fields or a condition.
void checkNamesReadable(RADOTable &table, const QString &text);

// ParseUserObject, when every field that the text refers to may be read.
QString expandedForHost(RADOTable &table, const QString &text);

} // namespace RApi
