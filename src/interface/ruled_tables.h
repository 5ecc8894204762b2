#pragma once

class RADOTable;

namespace RApi {

// Who may write into that table is said by its rules, and the user is one of those whom they concern. He
// works there only with the rules switched on, and with the rows of the database.
bool needsRules(const RADOTable &table);

} // namespace RApi
