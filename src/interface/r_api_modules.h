#pragma once

#include <QStringList>

#include <vector>

class RADOTable;

// The thirteen data modules, which hosts know by the names of their units ("Data", "PData").
namespace RApi {

bool CreateDataModule(const QString &Name);
void CreateAllDataModules(); // also keeps rows from being deleted while a lookup shows them
bool FreeDataModule(const QString &Name);
void FreeAllDataModules(); // the templates' module only closes: it lives as long as the library

// Cancel what is being edited. Closing would drop it without the handlers that take back what the rules have
// stored during the edit.
// In it and its details. Gives the registers in which something had been entered. With a list, rows that only
// a rule has opened are named there, and left open.
QStringList giveUpChangesUnder(RADOTable &table, std::vector<RADOTable *> *openedByRules = nullptr);
QStringList giveUpDetailsOf(RADOTable &table, std::vector<RADOTable *> *openedByRules = nullptr);
// The same, but these rows, opened for what the host has stored, are stored, too.
QStringList leaveChangesUnder(RADOTable &table);
void giveUpChanges(bool commonTablesToo); // likewise, in all tables

// Noted in an edit: the host has set fields of the row, also of one that a rule had opened.
struct SetByHost {
    bool any = false;
};

void CloseAllTables();
void CloseBinTables();
void CloseDaneXTables();

bool createMissingDataModules(); // false with the reason in the last error
void freeEveryDataModule();      // the templates' too

} // namespace RApi
