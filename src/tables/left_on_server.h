#pragma once

#include <QString>

class TField;

// Columns of long contents, such as attachments: reading a table would read all that were ever stored. Their
// ".tag" in the table data leaves them on the server until somebody reads the field.
inline constexpr int leftOnServerMark = 64;
bool isLeftOnServer(const TField &field);
QString presenceOf(const TField &field); // for a SELECT: empty where there is one, else null
