#pragma once

#include <QStringList>

#include <vector>

class RADOTable;

// On which row each database table stood when it was last closed. A host that opens the table again finds
// itself there; the library's own rules count on the first row.
struct RTablesCurrentIde {
    QStringList Table;    // those that hosts have opened since the firm was connected
    std::vector<int> Ide; // X_I of the row; 0 for none
};

void SaveIde(RADOTable &table); // before it closes
void SetIde(RADOTable &table);  // after a host has opened it
void forgetRememberedRows();    // with the main module
