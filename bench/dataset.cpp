// What a dataset costs beside reading the same columns with SQLite itself. The counters are the ratios to
// look at: "of_sqlite" at most 2, "of_open" below 1, "of_row_bytes" at most 2.

#include "platform/ado/ado_query.h"

#include <benchmark/benchmark.h>
#include <sqlite3.h>

#include <chrono>
#include <fstream>
#include <malloc.h>
#include <unistd.h>

using namespace Qt::StringLiterals;

namespace {

constexpr int rowCount = 10'000, columnCount = 60;

using Clock = std::chrono::steady_clock;
double secondsSince(Clock::time_point start) {
    return std::chrono::duration<double>(Clock::now() - start).count();
}

// A third of the columns holds texts, the others numbers, amounts and dates: a row as the personnel tables
// have it.
struct Database {
    sqlite3 *handle = nullptr;
    sqlite3_stmt *select = nullptr;
    std::vector<ado::Column> columns{size_t(columnCount)};

    Database() {
        sqlite3_open(":memory:", &handle);
        QByteArray create = "CREATE TABLE T (", insert = "INSERT INTO T SELECT ";
        for (int i = 0; i < columnCount; ++i) {
            ado::Column &column = columns[size_t(i)];
            column.name = column.baseColumn = i == 0 ? u"X_I"_s : u"C%1"_s.arg(i);
            column.baseTable = u"T"_s;
            column.type = i % 3 == 1 ? ado::Type::VarChar : i % 3 == 2 ? ado::Type::Money : ado::Type::Int;
            column.key = i == 0;
            create += (i ? ", " : "") + column.name.toLatin1() + (i % 3 == 1 ? " TEXT" : " INT");
            insert += i == 0       ? QByteArray("n")
                      : i % 3 == 1 ? ", 'Nazwa ' || n"
                                   : ", n * " + QByteArray::number(i);
        }
        sqlite3_exec(handle, create + ")", nullptr, nullptr, nullptr);
        sqlite3_exec(handle,
                     "WITH RECURSIVE r(n) AS (SELECT 1 UNION ALL SELECT n + 1 FROM r WHERE n < " +
                         QByteArray::number(rowCount) + ") " + insert + " FROM r",
                     nullptr, nullptr, nullptr);
        sqlite3_prepare_v2(handle, "SELECT * FROM T", -1, &select, nullptr);
    }
    ~Database() {
        sqlite3_finalize(select);
        sqlite3_close(handle);
    }

    template <typename Number, typename Text>
    void read(Number number, Text text, const std::function<void()> &row) {
        while (sqlite3_step(select) == SQLITE_ROW) {
            for (int i = 0; i < columnCount; ++i) {
                if (i % 3 == 1)
                    text(QByteArrayView(reinterpret_cast<const char *>(sqlite3_column_text(select, i)),
                                        sqlite3_column_bytes(select, i)));
                else
                    number(sqlite3_column_int64(select, i));
            }
            row();
        }
        sqlite3_reset(select);
    }
};

Database &database() {
    static Database shared;
    return shared;
}

// Reads into compact rows, as a provider does.
struct SqliteSession : ado::Session {
    std::vector<ado::Result> execute(const QString &, std::span<ado::Parameter>,
                                     const ado::ExecuteOptions &) override {
        auto store = std::make_shared<ado::RowStore>(columnCount);
        store->beginRow();
        int left = rowCount;
        database().read([&](qint64 value) { store->putInteger(value); },
                        [&](QByteArrayView text) { store->putBytes(text); },
                        [&] {
                            store->endRow();
                            if (--left > 0)
                                store->beginRow();
                        });
        return {{database().columns, store, -1}};
    }
    void begin() override {}
    void commit() override {}
    void rollback() override {}
    bool inTransaction() const override { return false; }
};

struct Table {
    TADOConnection connection;
    TADOQuery query;

    Table() {
        connection.OpenSession = [](const QString &, int) { return std::make_unique<SqliteSession>(); };
        query.SetConnection(&connection);
        query.SetSQL(u"SELECT * FROM T"_s);
    }
};

// Seconds and bytes of reading every column without keeping it.
std::pair<double, qint64> readWithSqlite() {
    const auto start = Clock::now();
    qint64 bytes = 0, sum = 0;
    const auto number = [&](qint64 value) {
        sum += value;
        bytes += 8;
    };
    database().read(
        number, [&](QByteArrayView text) { bytes += text.size(); }, [] {});
    benchmark::DoNotOptimize(sum);
    return {secondsSince(start), bytes};
}

// Memory that the process really holds: the allocator's own count includes addresses that are only reserved.
qint64 residentBytes() {
    malloc_trim(0);
    qint64 reserved = 0, resident = 0;
    std::ifstream("/proc/self/statm") >> reserved >> resident;
    return resident * getpagesize();
}

void openTable(benchmark::State &state) {
    Table table;
    double sqlite = 0, own = 0;
    for (auto _ : state) {
        const auto [seconds, bytes] = readWithSqlite();
        sqlite += seconds;
        const qint64 before = residentBytes();
        const auto start = Clock::now();
        table.query.Open();
        own += secondsSince(start);
        state.counters["of_row_bytes"] = double(residentBytes() - before) / double(bytes);
        table.query.Close();
    }
    state.counters["of_sqlite"] = own / sqlite;
}
BENCHMARK(openTable)->Unit(benchmark::kMillisecond);

void walkReadingThreeFields(benchmark::State &state) {
    Table table;
    double open = 0, walk = 0;
    for (auto _ : state) {
        auto start = Clock::now();
        table.query.Open();
        open += secondsSince(start);
        TField &id = table.query.FieldByName(u"X_I"), &name = table.query.FieldByName(u"C1"),
               &amount = table.query.FieldByName(u"C2");
        qint64 sum = 0;
        start = Clock::now();
        for (table.query.First(); !table.query.Eof(); table.query.Next())
            sum += id.AsInteger() + name.AsString().size() + amount.AsCurrency().tenThousandths();
        walk += secondsSince(start);
        benchmark::DoNotOptimize(sum);
        table.query.Close();
    }
    state.counters["of_open"] = walk / open;
}
BENCHMARK(walkReadingThreeFields)->Unit(benchmark::kMillisecond);

void locateByKey(benchmark::State &state) {
    Table table;
    table.query.Open();
    int key = 0;
    for (auto _ : state)
        benchmark::DoNotOptimize(table.query.Locate(u"X_I"_s, key = (key + 7919) % rowCount + 1));
}
BENCHMARK(locateByKey)->Unit(benchmark::kMicrosecond);

} // namespace
