// What a table component costs beside the bare SQLite query that returns the same values from the same file.
// The counters to look at: "of_sqlite" at most 3 for the open, "of_point_query" about 1 for an idle refresh.

#include "foundation/main_var.h"
#include "foundation/sql_helpers.h"
#include "platform/sqlserver/catalog/sqlite_table.h"
#include "platform/sqlserver/functions/collation.h"
#include "tables/description/create_sql.h"
#include "tables/rado_table.h"
#include "tables/select/lookup_queries.h"

#include <QElapsedTimer>
#include <QTemporaryDir>
#include <benchmark/benchmark.h>
#include <sqlite3.h>

using namespace MainVar;
using namespace Qt::StringLiterals;

namespace {

constexpr int rowCount = 10'000, columnCount = 60, lookupCount = 10, nameCount = 100;

QString storedName(const QString &table) { return QString::fromUtf8(sqlserver::sqliteSource("main", table)); }

// The register T: a third of its columns holds texts, a third amounts, the rest numbers, of which the first
// ten refer to the dictionary K.
struct Company {
    // The tables are made by declare() while the members are being initialized, and it uses the
    // module, so the module must stay declared above them.
    QTemporaryDir folder;
    TADOConnection common, company;
    TDataModule module;
    RADOTable &names = declare(u"K"_s), &table = declare(u"T"_s);
    QString bareQuery;

    // The globals are set to this object's own connections, so only one Company can be in use at a
    // time. The names come before the register, whose rows are selected from them.
    Company() {
        connect(common, u"B_bin"_s);
        connect(company, u"B_dane_1"_s);
        mainBinConnection = &common;
        mainDaneXConnection = &company;
        // The query in refreshWithUnmovedCounter asks for this same number as X_FIRMIDE.
        mainFirmaIde = 1;
        mainFastLookup = NoCreate = true;
        common.Execute(tables::createWithRows(*tables::findTable(u"REFS")));
        prepareLookupQuery(LookupQuery::refreshCounter, &module);
        createNames();
        createRegister();
    }
    // Runs before the members are destroyed, while the module and the connections that the lookup
    // queries were prepared with still exist.
    ~Company() { freeLookupQueries(); }

    void connect(TADOConnection &connection, const QString &database) const {
        const QString server = u"Data Source=%1;Initial Catalog="_s.arg(folder.path());
        ado::openSession(server + u"master"_s)->execute(u"CREATE DATABASE "_s + database);
        connection.ConnectionString = server + database;
        connection.Open();
    }

    // Adds the key alone; createNames() and createRegister() add the other fields, in step with
    // the columns they create in the database.
    RADOTable &declare(const QString &name) {
        auto &component = *new RADOTable(&module);
        component.Name = component.TableName = name;
        component.AutoSystemFields = false;
        component.AddField(TFieldType::AutoInc, u"X_I"_s);
        return component;
    }

    // The identity numbers the names from 1 to 100, and the register's number columns take their
    // values from these keys, so that each lookup finds a name.
    void createNames() {
        names.AddField(TFieldType::String, u"Nazwa"_s, 30);
        company.Execute(u"CREATE TABLE K (X_I int IDENTITY PRIMARY KEY, Nazwa varchar(30))"_s);
        company.Execute(
            u"DECLARE @n int SET @n=0 WHILE @n<%1 BEGIN SET @n=@n+1 "
            u"INSERT INTO K (Nazwa) VALUES ('Dział '+CAST(@n AS varchar(9))) END"_s.arg(nameCount));
    }

    void createRegister() {
        QStringList columns, definitions, values, lookups;
        for (int i = 1; i < columnCount; ++i) {
            // By the remainder of i: C1 is a text, C2 an amount, C3 a number, and so on up to C59.
            // The row made from names 3 and 4 as A and B gets C1 = 'Dział 3', C2 = 12 and C3 = 4.
            const bool text = i % 3 == 1, amount = i % 3 == 2;
            columns += u"C%1"_s.arg(i);
            definitions += columns.back() + (text ? u" varchar(30)"_s : amount ? u" money"_s : u" int"_s);
            values += text ? u"A.Nazwa"_s : amount ? u"A.X_I*B.X_I"_s : u"B.X_I"_s;
            table.AddField(text     ? TFieldType::String
                           : amount ? TFieldType::Currency
                                    : TFieldType::Integer,
                           columns.back());
        }
        // L1 looks up by C3, L2 by C6 and L10 by C30: multiples of 3 are the number columns. That
        // holds as long as 3 * lookupCount stays below columnCount. The subselects collected
        // alongside give the bare query the same names.
        for (int i = 1; i <= lookupCount; ++i) {
            TField &name = table.AddField(TFieldType::String, u"L%1"_s.arg(i), 30);
            name.FieldKind = TFieldKind::Lookup;
            name.LookupDataSet = &names;
            name.KeyFields = u"C%1"_s.arg(3 * i);
            name.LookupKeyFields = u"X_I"_s;
            name.LookupResultField = u"Nazwa"_s;
            lookups += u"(SELECT Nazwa FROM %1 WHERE X_I=T.%2)"_s.arg(storedName(u"K"_s), name.KeyFields);
        }
        company.Execute(u"CREATE TABLE T (X_I int IDENTITY PRIMARY KEY, %1)"_s.arg(definitions.join(u',')));
        // The cross join of K with itself makes 100 * 100 rows, so the two constants can only be
        // changed together.
        static_assert(nameCount * nameCount == rowCount);
        company.Execute(
            u"INSERT INTO T (%1) SELECT %2 FROM K A, K B"_s.arg(columns.join(u','), values.join(u',')));
        bareQuery = u"SELECT *, %1 FROM %2 T"_s.arg(lookups.join(u','), storedName(u"T"_s));
    }
};

// Fetches each value and keeps none; DoNotOptimize stops the compiler from dropping the reads. The
// reset at the end lets the next iteration run the same statement from its start.
void readAll(sqlite3_stmt *query) {
    const int columns = sqlite3_column_count(query);
    while (sqlite3_step(query) == SQLITE_ROW)
        for (int i = 0; i < columns; ++i) {
            if (sqlite3_column_type(query, i) == SQLITE_TEXT)
                benchmark::DoNotOptimize(sqlite3_column_text(query, i));
            else
                benchmark::DoNotOptimize(sqlite3_column_int64(query, i));
        }
    sqlite3_reset(query);
}

// Runs both by turns and gives how many times longer the second takes.
double timeRatio(benchmark::State &state, const std::function<void()> &bare,
                 const std::function<void()> &own) {
    // Sums over all iterations, so the result is a quotient of totals: 30 ms against 10 ms gives
    // 3. The time reported to the benchmark is that of the second function alone.
    qint64 bareTime = 0, ownTime = 0;
    QElapsedTimer timer;
    for (auto _ : state) {
        timer.start();
        bare();
        bareTime += timer.nsecsElapsed();
        timer.start();
        own();
        ownTime += timer.nsecsElapsed();
        state.SetIterationTime(double(timer.nsecsElapsed()) / 1e9);
    }
    return double(ownTime) / double(bareTime);
}

void openWithLookups(benchmark::State &state) {
    Company company;
    const QString file = company.folder.filePath(u"B_dane_1.db"_s);
    sqlite3 *database = nullptr;
    sqlite3_stmt *query = nullptr;
    // A connection of its own to the file the component uses, for reading only. The collation has
    // to be registered before the query is prepared, because SQLite refuses a statement that needs
    // a collation it doesn't know.
    sqlite3_open_v2(file.toUtf8(), &database, SQLITE_OPEN_READONLY | SQLITE_OPEN_NOMUTEX, nullptr);
    sqlserver::registerCollation(database);
    if (sqlite3_prepare_v2(database, company.bareQuery.toUtf8(), -1, &query, nullptr) == SQLITE_OK)
        state.counters["of_sqlite"] = timeRatio(
            state, [&] { readAll(query); },
            [&] {
                // Closing belongs to what is measured, and it lets the next iteration open the
                // table afresh.
                company.table.Open();
                company.table.Close();
            });
    else
        state.SkipWithError(sqlite3_errmsg(database));
    // Reached after a failed preparation too, when the statement is null and finalizing it does
    // nothing. It must come before the close, which SQLite refuses while a statement is left.
    sqlite3_finalize(query);
    sqlite3_close(database);
}
BENCHMARK(openWithLookups)->UseManualTime()->Unit(benchmark::kMillisecond);

void refreshWithUnmovedCounter(benchmark::State &state) {
    Company company;
    // Opened once, outside the measurement. Nothing in the loop writes to the database, so the
    // counter stays as it was. Both sides go through the embedded server here, unlike in
    // openWithLookups, where the bare side is SQLite itself.
    company.table.Open();
    const QString pointQuery = u"SELECT X_LASTREF FROM REFS WHERE X_TABLENAME='T' AND X_FIRMIDE=1"_s;
    state.counters["of_point_query"] = timeRatio(
        state, [&] { company.common.Execute(pointQuery); }, [&] { company.table._Refresh(false, false); });
}
BENCHMARK(refreshWithUnmovedCounter)->UseManualTime()->Unit(benchmark::kMicrosecond);

} // namespace
