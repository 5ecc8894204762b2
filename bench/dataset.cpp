// What a dataset on the embedded server costs beside reading the same columns of the same file with SQLite
// itself, in processor time. The counters are the ratios to look at: "of_sqlite" at most 2, "of_open" below
// 1, "of_row_bytes" at most 2.

#include "platform/ado/ado_query.h"
#include "platform/sqlserver/catalog/sqlite_table.h"
#include "platform/sqlserver/functions/collation.h"

#include <QTemporaryDir>

#include <benchmark/benchmark.h>
#include <sqlite3.h>

#include <ctime>
#include <fstream>
#include <malloc.h>
#include <unistd.h>

using namespace Qt::StringLiterals;

namespace {

// The key X_I counts as column 0, so the others are C1 to C59.
constexpr int rowCount = 10'000, columnCount = 60;

bool holdsText(int column) { return column % 3 == 1; }

// The clock counts the processor time of the calling thread alone: waiting for the disk is left
// out, and so is work done on other threads.
double secondsOf(const std::function<void()> &work) {
    const auto used = [] {
        timespec time;
        clock_gettime(CLOCK_THREAD_CPUTIME_ID, &time);
        return double(time.tv_sec) + double(time.tv_nsec) / 1e9;
    };
    const double start = used();
    work();
    return used() - start;
}

// Memory that the process really holds: the allocator's own count includes addresses that are only reserved.
qint64 residentBytes() {
    // Hands freed heap pages back to the system first; otherwise memory already released would
    // still count as resident.
    malloc_trim(0);
    qint64 reserved = 0, resident = 0;
    // The first two numbers of statm are the total and the resident size, both in pages, hence the
    // multiplication by the page size.
    std::ifstream("/proc/self/statm") >> reserved >> resident;
    return resident * getpagesize();
}

// A third of the columns holds texts, the others numbers and amounts: a row as the personnel tables have it.
struct Database {
    // Declared first and so destroyed last, after the connection and after the destructor has
    // closed the SQLite handle, as both use files in it.
    QTemporaryDir folder;
    TADOConnection connection;
    sqlite3 *handle = nullptr;
    sqlite3_stmt *select = nullptr;

    Database() {
        const QString server = u"Data Source=%1;Initial Catalog="_s.arg(folder.path());
        ado::openSession(server + u"master"_s)->execute(u"CREATE DATABASE Bench"_s);
        connection.ConnectionString = server + u"Bench"_s;
        connection.CommandTimeout = 0;
        createTable();
        // Opened only after createTable(), since a read-only open doesn't create a file. It reads
        // the same file as the server, without going through it.
        sqlite3_open_v2(folder.filePath(u"Bench.db"_s).toUtf8(), &handle,
                        SQLITE_OPEN_READONLY | SQLITE_OPEN_NOMUTEX, nullptr);
        sqlserver::registerCollation(handle);
        const QByteArray text = "SELECT * FROM " + sqlserver::sqliteSource("main", u"T"_s);
        if (sqlite3_prepare_v2(handle, text, -1, &select, nullptr) != SQLITE_OK)
            throw Exception(QString::fromUtf8(sqlite3_errmsg(handle)));
    }
    ~Database() {
        sqlite3_finalize(select);
        sqlite3_close(handle);
    }

    // The lists of columns and values grow in step, as the INSERT matches them by position. In the
    // row with n = 5, C1 is 'Nazwa 5', C2 is 10 as money and C3 is 15 as int.
    void createTable() {
        QStringList columns{u"X_I int PRIMARY KEY"_s}, values{u"n"_s};
        for (int i = 1; i < columnCount; ++i) {
            columns += u"C%1 "_s.arg(i) + (holdsText(i) ? u"varchar(30)"_s
                                           : i % 3 == 2 ? u"money"_s
                                                        : u"int"_s);
            values += holdsText(i) ? u"'Nazwa '+CAST(n AS varchar)"_s : u"n*%1"_s.arg(i);
        }
        connection.Execute(u"CREATE TABLE T (%1)"_s.arg(columns.join(u',')));
        connection.Execute(u"CREATE TABLE H (n int) DECLARE @n int SET @n=0 "
                           u"WHILE @n<100 BEGIN INSERT INTO H VALUES (@n) SET @n=@n+1 END"_s);
        static_assert(rowCount == 100 * 100);
        // H holds 0 to 99, so joining it with itself gives each number from 1 to 10,000 once: A.n
        // = 12 and B.n = 34 make 1235. The assertion above fails if rowCount is changed alone.
        connection.Execute(
            u"INSERT INTO T SELECT %1 FROM (SELECT 1+A.n*100+B.n AS n FROM H A, H B) S ORDER BY 1"_s.arg(
                values.join(u',')));
    }

    // Reads every column without keeping it; gives the bytes of the values.
    qint64 readWithSqlite() {
        qint64 bytes = 0;
        while (sqlite3_step(select) == SQLITE_ROW)
            for (int i = 0; i < columnCount; ++i) {
                if (holdsText(i)) {
                    // The text is asked for before its length, so that the length is that of the
                    // UTF-8 form just made.
                    benchmark::DoNotOptimize(sqlite3_column_text(select, i));
                    bytes += sqlite3_column_bytes(select, i);
                } else {
                    benchmark::DoNotOptimize(sqlite3_column_int64(select, i));
                    bytes += 8;
                }
            }
        // Lets the next call start again from the first row.
        sqlite3_reset(select);
        return bytes;
    }
};

// Made at the first use and shared by all measurements of this file, so the table is filled once.
Database &database() {
    static Database shared;
    return shared;
}

struct Table : TADOQuery {
    Table() {
        SetConnection(&database().connection);
        SetSQL(u"SELECT * FROM T"_s);
    }
};

// The reported time also covers the SQLite read and the memory checks, so the ratio comes from the
// two sums taken by secondsOf().
void openTable(benchmark::State &state) {
    Table table;
    double sqlite = 0, own = 0;
    for (auto _ : state) {
        qint64 bytes = 0;
        sqlite += secondsOf([&] { bytes = database().readWithSqlite(); });
        own += secondsOf([&] { table.Open(); });
        const qint64 whileOpen = residentBytes();
        table.Close();
        // What closing gives back is taken as what the open dataset held. The counter is
        // overwritten in each round, so the last round's value is reported.
        state.counters["of_row_bytes"] = double(whileOpen - residentBytes()) / double(bytes);
    }
    state.counters["of_sqlite"] = own / sqlite;
}
BENCHMARK(openTable)->Unit(benchmark::kMillisecond);

void walkReadingThreeFields(benchmark::State &state) {
    Table table;
    double open = 0, walk = 0;
    for (auto _ : state) {
        open += secondsOf([&] { table.Open(); });
        // Looked up after each opening and outside both timed parts, so that "of_open" has only
        // the moves and the reading of values, not the search by name.
        TField &id = table.FieldByName(u"X_I"), &name = table.FieldByName(u"C1"),
               &amount = table.FieldByName(u"C2");
        walk += secondsOf([&] {
            for (table.First(); !table.Eof(); table.Next())
                benchmark::DoNotOptimize(id.AsInteger() + name.AsString().size() +
                                         amount.AsCurrency().tenThousandths());
        });
        table.Close();
    }
    state.counters["of_open"] = walk / open;
}
BENCHMARK(walkReadingThreeFields)->Unit(benchmark::kMillisecond);

void locateByKey(benchmark::State &state) {
    Table table;
    table.Open();
    int key = 0;
    // The key stays within 1 and rowCount, so there is a row for each search: 7920 comes first,
    // then 5840.
    for (auto _ : state)
        benchmark::DoNotOptimize(table.Locate(u"X_I"_s, key = (key + 7919) % rowCount + 1));
}
BENCHMARK(locateByKey)->Unit(benchmark::kMicrosecond);

} // namespace
