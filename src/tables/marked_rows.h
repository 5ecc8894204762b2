#pragma once

class RADOTable;

// For a register that only marks its rows as deleted, as its own condition (PFilter) tells. The server would
// still write one that another program has marked during the edit, and the register would then stand on
// somebody else. The post fails as it does for a row that is gone.
void refuseRowsMarkedByOthers(RADOTable &table);
