/*
 * Stops a firm from changing between common definitions and its own when its payrolls would then
 * point to something else. Payrolls hold bare numbers, so for both kinds of definition the numbers
 * in use are gathered from LISTA and their meanings compared in the two databases. The switch is
 * refused by an exception; returning means that no conflict was found or that the firm has no
 * database to check.
 */
#include "main/firms/definition_switch.h"

#include "foundation/connection_strings.h"
#include "foundation/lib_general.h"
#include "foundation/sql_dialect.h"
#include "main/company_databases.h"
#include "main/firms/stored_tables.h"
#include "platform/ado/ado_query.h"
#include "tables/rows_by_sql.h"

#include <set>

using namespace Qt::StringLiterals;

namespace {

// Rows with the same number count as the same definition when all the columns in meaning agree.
struct Numbered {
    QStringView table, inLists; // the latter begins the names of the columns of LISTA that hold the numbers
    QStringView meaning;        // the columns that tell one from another
};
constexpr Numbered numbered[] = {{u"SKLADNIK", u"X_ISkl", u"[Nazwa],[Kod_RSK]"},
                                 {u"DEFLIST", u"X_IDefList", u"[Nazwa]"}};

// Reads any database through the common connection, by its full name.
auto rowsOf(const QString &database, const QString &columns, QStringView table) {
    return selectRows(commonDatabase, u"SELECT %1 FROM %2.dbo.%3"_s.arg(columns, bracketed(database), table));
}

// Gathers the numbers from every column whose name begins so, whatever the capitals. Without such
// a column there is nothing to select, and the set stays empty. 0 is dropped, as it refers to no
// definition.
std::set<int> numbersInLists(const QString &company, QStringView beginning) {
    QStringList columns;
    for (const QString &column : columnsIn(company, u"LISTA"))
        if (column.startsWith(beginning, Qt::CaseInsensitive))
            columns += bracketed(column);
    std::set<int> numbers;
    if (columns.isEmpty())
        return numbers;
    for (const TDataSet &row : rowsOf(company, columns.join(u','), u"LISTA"))
        for (const TField *field : row.Fields())
            numbers.insert(field->AsInteger());
    numbers.erase(0);
    return numbers;
}

// X_I is selected last, so takeLast removes it from the texts and leaves the meaning alone.
std::map<int, QStringList> meanings(const QString &database, const Numbered &kind) {
    std::map<int, QStringList> found;
    for (const TDataSet &row : rowsOf(database, u"%1,[X_I]"_s.arg(kind.meaning), kind.table)) {
        QStringList meaning;
        for (const TField *field : row.Fields())
            meaning += field->AsString();
        const int number = meaning.takeLast().toInt();
        found[number] = meaning;
    }
    return found;
}

} // namespace

void refuseSwitchOfDefinitions(int firm, bool toOwn) {
    const QString company = companyDatabaseName(firm);
    if (!sqlDialect().can.makeDatabases || !databaseExists(company))
        return;
    QStringList changed;
    for (const Numbered &kind : numbered) {
        if (columnsIn(company, kind.table).isEmpty())
            continue; // the firm's own are still to be copied, or never were
        const auto common = meanings(commonDatabaseName(), kind), own = meanings(company, kind);
        // The direction decides which side the payrolls rely on now and which they would get.
        const auto &before = toOwn ? common : own, &after = toOwn ? own : common;
        // If 12 is "Premia" before and "Dodatek" after, or is missing there, "Premia" is noted. A
        // number unknown even before the switch is passed over, since the switch can't change its
        // meaning. All conflicts are collected first, so that one message names them together.
        for (const int number : numbersInLists(company, kind.inLists))
            if (const auto known = before.find(number), next = after.find(number);
                known != before.end() && (next == after.end() || next->second != known->second))
                changed += known->second.front();
    }
    if (!changed.isEmpty())
        Lib::RaiseException(u"Nie można zmienić lokalnych definicji naliczania: listy płac tej firmy używają "
                            u"pozycji, których tam "
                            u"brakuje lub które znaczą co innego (%1)"_s.arg(changed.join(u", ")));
}
