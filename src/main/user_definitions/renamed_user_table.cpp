/*
 * Carries a table's new outward name into definitions, rights and templates, and provides the way
 * in which filters of rights are changed too. Definitions are changed by UPDATE, but for TBRIGHTS
 * the row numbers are collected first and the rows then edited one after the other through
 * RDM->_TbRightsT. That component is shared: changeRights turns it to the firm's or the common
 * database and leaves it on the common one.
 */
#include "main/user_definitions/renamed_user_table.h"

#include "foundation/sql_helpers.h"
#include "main/r_data.h"
#include "main/rights/right_tables.h"
#include "main/user_definitions/renamed_user_field.h"
#include "platform/system/finally.h"
#include "tables/quiet_change.h"
#include "tables/rows_by_sql.h"
#include "tables/table_walk.h"
#include "tables/transaction.h"

using namespace Qt::StringLiterals;

namespace {

struct NamingColumn {
    QStringView table, column;
};
constexpr NamingColumn definitionsNaming[] = {
    {u"USERFIELDS", u"TABLENAME"},  {u"USERFIELDS", u"LOOKUPTABLE"}, {u"USERTRIGGERS", u"TABLENAME"},
    {u"USEREXPORTS", u"TABLENAME"}, {u"USERTABLES", u"MASTERTABLE"}, {u"OBIEGDOK", u"Tabela"},
    {u"ACTZEST", u"TABLENAME"},     {u"FLTKLUCZ", u"TABLENAME"}};

void renameInDefinitions(const QString &former, const QString &name, bool common) {
    for (const auto &[table, column] : definitionsNaming)
        if (TableExists(table.toString(), common))
            changeRows(WhichDatabase(common),
                       u"UPDATE %1 SET [%2]=:Name WHERE [%2]=:Former"_s.arg(table, column),
                       {{u"Name"_s, name}, {u"Former"_s, former}});
    // The columns above hold nothing but the name and are compared as a whole; within longer texts
    // it has to be searched for.
    followNewTableInTexts(former, name, common);
}

std::vector<int> rightsTo(const QString &outwardTable, bool common) {
    return selectNumbers(WhichDatabase(common), u"SELECT [X_I] FROM TBRIGHTS WHERE [TABLENAME]=:Name"_s,
                         {{u"Name"_s, outwardTable}});
}

// Without rights under the former name nothing happens, and rows that already bear the new name
// stay as well.
void renameInRights(const QString &former, const QString &name, bool common) {
    if (rightsTo(former, common).empty())
        return;
    // Left by a table that had this name before: a group would get the rights that it had on that one.
    if (!CheckPlaceRTb(name))
        changeRows(WhichDatabase(common), u"DELETE FROM TBRIGHTS WHERE [TABLENAME]=:Name"_s,
                   {{u"Name"_s, name}});
    // Has to come after the DELETE, which would otherwise remove the rows just renamed.
    changeRightsTo(former, common, [&](RADOTable &rights) { rights[u"TABLENAME"].SetAsString(name); });
}

void changeRights(const std::vector<int> &rows, bool common,
                  const std::function<void(RADOTable &rights)> &change) {
    if (rows.empty())
        return;
    RADOTable &rights = *RDM->_TbRightsT;
    // If the component already reads from the wanted database, it stays open as it is. Otherwise
    // it is closed before it takes the other connection.
    const auto readFrom = [&rights](bool bin) {
        if (std::exchange(rights._Bin, bin) == bin)
            return;
        rights.Close();
        rights.takeConnection();
    };
    readFrom(common);
    // Runs on an exception too, so that a failed change doesn't leave the shared component on the
    // firm's database.
    const Finally back([&] { readFrom(true); });
    if (!rights.Reopen())
        rights.Requery(); // groups may have come since it was opened
    const TableWalk walk(rights);
    // A row that can't be located any more is passed over without an error.
    for (const int row : rows)
        if (rights.Locate(u"X_I"_s, row))
            changeQuietly(rights, [&] { change(rights); });
}

} // namespace

void changeRightsTo(const QString &outwardTable, bool common,
                    const std::function<void(RADOTable &rights)> &change) {
    changeRights(rightsTo(outwardTable, common), common, change);
}

void changeFiltersOfRights(
    bool common, const std::function<QString(const QString &outwardTable, const QString &filter)> &changed) {
    // Used twice for a row that changes: on the selected row to find out whether it does, then on
    // the component's row to get the new text. The given function must therefore depend on its
    // arguments alone.
    const auto changedIn = [&](const TDataSet &row) {
        return changed(row[u"TABLENAME"].AsString(), row[u"FILTR"].AsString());
    };
    std::vector<int> rows;
    for (const TDataSet &row :
         selectRows(WhichDatabase(common),
                    u"SELECT [X_I],[TABLENAME],[FILTR] FROM TBRIGHTS WHERE [FILTR] IS NOT NULL"_s))
        if (changedIn(row) != row[u"FILTR"].AsString())
            rows.push_back(row[u"X_I"].AsInteger());
    changeRights(rows, common, [&](RADOTable &rights) { rights[u"FILTR"].SetAsString(changedIn(rights)); });
}

void followNewName(const QString &former, const QString &name) {
    renameInDefinitions(former, name, true);
    if (isConnected(companyDatabase))
        renameInDefinitions(former, name, false);
    listTablesOfUsers();
    if (RDM && !RDM->TbRightsT->_Bin)
        renameInRights(former, name, false);
    // The common rights are changed whichever database the rights are read from at the moment.
    if (RDM)
        renameInRights(former, name, true);
    // A rollback brings the former name back.
    if (TADOConnection *common = sqlConnection(commonDatabase); common->InTransaction())
        common->afterTransaction(u"tables of users"_s, [](bool) { listTablesOfUsers(); });
}

void followNewNameInLoops(const QString &former, const QString &name) {
    // The closing # belongs to the search: from Orders to Sales, "#LOOP Orders#" changes and
    // "#LOOP OrdersOld#" doesn't.
    const auto loop = [](const QString &table) { return u"#LOOP "_s + table + u'#'; };
    const TADOConnection *company = sqlConnection(companyDatabase);
    for (const bool common : {false, true})
        if (common || (company && company->Connected()))
            changeTemplates(loop(former), common, [&](QString text) {
                return text.replace(loop(former), loop(name), Qt::CaseInsensitive);
            });
}
