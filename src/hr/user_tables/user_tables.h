#pragma once

#include "hr/general_components.h"

// Tables that an installation defines for data of its own (USERTABLES). Each is a component of this module,
// under rights like any other.
class UserTables : public virtual GeneralComponents {
public:
    // For the current row of DM->UserTablesT: makes the component and its table in the database. Of one that
    // exists only the filter follows the definition, but the database is completed: it may be another firm's.
    void CreateUserTable();

private:
    void dropFormerComponent();
    std::unique_ptr<RADOTable> newTable(const QString &name);
    void linkToMaster(RADOTable &table);
    void linkToNamedMaster(RADOTable &table, const QString &master);

    struct WaitingDetail {
        ComponentPointer<RADOTable> table;
        QString master;
    };
    std::vector<WaitingDetail> withoutMaster; // it may be defined further down the list
};
