#pragma once

#include <QString>

#include <map>
#include <tuple>

// Choices of the employee that pay goes by, as the month's tax relief. What is computed goes by the present
// ones, but a correction by those of the position that it corrects, whatever their history says.
namespace formerChoices {

using Field = std::tuple<QString, int, QString>; // table, key of the record, and field in capitals
inline std::map<Field, QString> held;            // while a correction is computed; as the field shows them.
                                                 // Null: without a history

} // namespace formerChoices
