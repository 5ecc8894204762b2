#pragma once

#include <QString>

class RADOTable;

// A field of users may get another type while somebody has a register open with the former one. The server
// would convert his entries by its own language: 5 November becomes 11 May.
namespace rado {

// Whether a field's type has changed since the open. Asks the server, so it is for when its rows have changed
// too.
bool hasFormerTypes(const RADOTable &table);

// Of the fields that the row being written has got values for, one whose type has changed; empty for none.
// Costs no statement while nobody else writes.
QString enteredInFormerType(const RADOTable &table);

} // namespace rado
