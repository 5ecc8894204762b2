#pragma once

#include "main/rights_components.h"

// Gives the table components the rights of the logged-in user: the five Can switches and the R filter.
//
// A row of TBRIGHTS that was changed past the program ends the program: its table keeps no right, the reason
// stands in the last error, the connections are gone, and the caller gets a silent abort.
class AppliedRights : public virtual RightsComponents {
public:
    // The filter counts from the table's next open. UserT and RightsT are left on the user and his group.
    void CheckRightsTable(RADOTable &Table);
    // At once: when the table is open under another filter, it is opened again, on the same row if possible.
    void CheckRightsOfOpenTable(RADOTable &Table);
    // The same for every table of every data module, and the rights on columns with it.
    void AllCheckRights();
    // For closed tables whose rights have not been read yet: none at all, for a user who can be restricted.
    static void withholdRights(const std::vector<RADOTable *> &tables);

    // The R filter that a text of FILTR gives on that table in this session.
    static QString ExpandRightsFilter(RADOTable &Table, const QString &Filter);

    void VerifyLogRecord(); // open tables of the two main modules learn whether the user's changes are logged

    // Around a report: only the filters of the rights narrow the tables under rights. Calls must pair.
    void AllSetRFilter();
    void AllRestoreFilter();

private:
    void checkRights(const std::vector<RADOTable *> &tables);
    void checkRightsAtOnce(const std::vector<RADOTable *> &tables);
    QString takeRightsOfUser(const std::vector<RADOTable *> &tables); // gives the first damage found
    QString takeRightsOfGroup(RADOTable &table);
    void listTablesWithColumnRights();
};
