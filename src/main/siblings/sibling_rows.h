#pragma once

#include "foundation/sql_helpers.h"
#include "platform/ado/ado_query.h"

// Rows of the databases in which sibling programs keep what they share with this one.
namespace siblings {

std::unique_ptr<TADOQuery> openQuery(TADOConnection &sibling, const QString &SQL,
                                     const SqlParameters &Parameters);

// A row is the same here and there while its number and its name agree.
struct SharedRow {
    QString table;
    int ide = 0;
    QString name; // that of before a change, as the sibling knows no other yet
    int firm = 0; // whose accounts have names of their own; 0 in other tables
};
std::unique_ptr<TADOQuery> findRow(TADOConnection &sibling, const SharedRow &row);

// The row in edit state. A new one that the sibling lacks is in insert state, unless its number or its name
// is taken there. None: the sibling has deleted or renamed it, and keeps it so.
std::unique_ptr<TADOQuery> beginWriting(TADOConnection &sibling, const SharedRow &row, bool isNew);

// Into the columns that the row has.
void copyFields(const TDataSet &from, TDataSet &row, const std::vector<QStringView> &except = {});

// Stores the row and lets the sibling's open windows know.
void postRow(TADOQuery &row, const QString &table);

} // namespace siblings

// Raises the counter by which programs notice that a table has changed.
void SetTableRef(const QString &TableName, TADOConnection &Connection);
