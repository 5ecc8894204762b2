#pragma once

#include <QString>

#include <functional>

class RADOTable;

// A way of changing the rows of a table, and the switches of the table that say who may.
struct RowChange {
    QStringView name;
    bool RADOTable::*right;
    bool RADOTable::*rightToOthersRows = nullptr;
};
extern const RowChange insertingRows, editingRows, deletingRows;

// Why the user may not; empty when he may. A row of another user can be forbidden alone: whose it is, is
// asked only where that matters.
QString reasonNotTo(const RowChange &change, const RADOTable &table,
                    const std::function<bool()> &isAlien = {});
QString lacksRight(QStringView what, const RADOTable &table); // the refusal itself
QString nameForUsers(const RADOTable &table);
bool isShown(const RADOTable &table, int key);   // to the user, by his rights alone
void requireRightToEdit(const RADOTable &table); // whatever its rows; throws the reason
