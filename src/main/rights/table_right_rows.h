#pragma once

#include "main/rights_components.h"
#include "platform/system/finally.h"

// The rows of TBRIGHTS, one for each group and table under rights, and the column rights below them.
class TableRightRows : public virtual RightsComponents {
public:
    // Adds the rows that the current group lacks, with full rights, and drops those that it has too many.
    void GenRightsTable();
    void deleteRowsOfGroup();

    bool CanManage(const QString &TableName); // the user's group may hand on rights on that table

    // While the work runs TbRightsT holds all rows of the current group as they are stored now, whatever a
    // host has done to the component, and FdRightsT doesn't follow it.
    void withRowsOfGroup(const std::function<void()> &work);
    bool locateTableRight(QStringView tableName); // among the rows of the current group
    // Edits and posts the current group's row for the table; nothing happens where it has none.
    void changeTableRight(QStringView tableName, const std::function<void(RADOTable &row)> &change);

    // The rights in the rows of the current group, by the table's name, and how to bring them back.
    using StoredRights = std::map<QString, std::vector<Variant>>;
    StoredRights rowsOfGroup();
    void restoreRowsOfGroup(const StoredRights &rights);

    // No row is to stay hidden by a host's filter: a right that isn't found would count as granted.
    static auto withoutFilters(RADOTable &table) {
        table.SetFilter({}, {});
        return Finally([&table] { table.RestoreFilter(); });
    }

protected:
    TableRightRows();

private:
    void addMissingRows();
    void dropNeedlessRows();
    void requireRightOnGroups();

    void TbRightsTBeforeEdit();
    void TbRightsTNewRecord();
    void TbRightsTFChange();
};
