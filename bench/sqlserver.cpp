// What the embedded server costs beside the same work done with SQLite itself, in processor time. Look at the
// counter "of_sqlite": at most 1.5 for the point query, 1.3 for the scan; for the scalar function far below
// the 8 that parsing at each call would cost. Parsing and binding stay under 200 microseconds.

#include "platform/ado/session.h"
#include "platform/sqlserver/bind/compile.h"
#include "platform/sqlserver/catalog/catalog.h"
#include "platform/sqlserver/store/store.h"
#include "platform/sqlserver/syntax/parser.h"

#include <QTemporaryDir>

#include <benchmark/benchmark.h>
#include <sqlite3.h>

#include <ctime>

using namespace Qt::StringLiterals;

namespace {

// The fill script makes its numbers from five decimal digits, which gives exactly 100'000 rows.
// Changing rowCount alone would leave the tables as they are and send compare() to keys that don't
// exist, or to a part of them.
constexpr int rowCount = 100'000, columnCount = 30, callCount = 10'000;

// Serves both for the number in a name, C1, C4, C7 and so on, and for a position in a result. The
// two agree for SELECT *, where X_I stands at 0 and C1 at 1; a query for a single column has it at
// 0 and so must return a number.
bool holdsText(int column) { return column % 3 == 1; }

// "C1, C2 ..." with each name, and what else differs by the column's type, put into the pattern.
QString columnList(const QString &pattern, const QString &forText = {}, const QString &forNumber = {}) {
    QStringList columns;
    for (int i = 1; i < columnCount; ++i)
        columns += pattern.arg(i) + (holdsText(i) ? forText : forNumber);
    return columns.join(u", ");
}

// The same rows twice: in the server, and in a plain SQLite file beside it.
struct Data {
    // Declared before the session, so that the folders are removed after it is destroyed; the
    // plain connection is closed earlier still, in the destructor's body.
    QTemporaryDir folder, plainFolder;
    std::unique_ptr<ado::Session> session;
    sqlite3 *plain = nullptr;

    Data() {
        const QString source = u"Provider=SQLOLEDB.1;Data Source=%1;Initial Catalog="_s.arg(folder.path());
        ado::openSession(source + u"master"_s)->execute(u"CREATE DATABASE Bench"_s);
        session = ado::openSession(source + u"Bench"_s);
        const QString digits =
            u"(SELECT 0 n UNION SELECT 1 UNION SELECT 2 UNION SELECT 3 UNION SELECT 4 UNION SELECT 5 "
            u"UNION SELECT 6 UNION SELECT 7 UNION SELECT 8 UNION SELECT 9)"_s;
        QStringList values;
        // Row 7 gets C1 = 'Nazwa 7', C2 = 14 and C3 = 21. The text is written here for SQLite; for
        // the server, "|| n" is replaced below by a concatenation with a cast.
        for (int i = 1; i < columnCount; ++i)
            values += holdsText(i) ? u"'Nazwa ' || n"_s : u"n * %1"_s.arg(i);
        // The digits a to e give 0 to 99'999, and the 1 in front moves that to keys 1 to 100'000.
        // One pattern serves both databases, so that they differ in the names of types and in the
        // text expression but not in their rows.
        const QString script =
            u"CREATE TABLE T (X_I %1 NOT NULL PRIMARY KEY, %2); INSERT INTO T SELECT n, %3 FROM (SELECT 1 + "
            u"a.n + "
            u"10 * b.n + 100 * c.n + 1000 * d.n + 10000 * e.n AS n FROM %4 a, %4 b, %4 c, %4 d, %4 e) s ORDER BY 1"_s;
        const QString plainValues = values.join(u", ");
        session->execute(script.arg(u"int"_s, columnList(u"C%1"_s, u" varchar(30)"_s, u" int"_s),
                                    QString(plainValues).replace(u"|| n"_s, u"+ CAST(n AS varchar)"_s),
                                    digits),
                         {}, {.timeoutSeconds = 0});
        // Two point queries for each call. For key 7 it returns 14 + 24 = 38, the C2 of row 7 and
        // the C3 of row 8. The last key of the table has no successor and would give NULL, but the
        // benchmark stops at callCount, well before it.
        session->execute(uR"(CREATE FUNCTION dbo.Sum2(@i int) RETURNS int AS BEGIN
                                 DECLARE @a int, @b int
                                 SELECT @a = C2 FROM T WHERE X_I = @i
                                 SELECT @b = C3 FROM T WHERE X_I = @i + 1
                                 RETURN @a + @b
                             END)"_s);
        sqlite3_open_v2(qPrintable(plainFolder.filePath(u"plain"_s)), &plain,
                        SQLITE_OPEN_READWRITE | SQLITE_OPEN_CREATE | SQLITE_OPEN_NOMUTEX, nullptr);
        // The key has to be declared INTEGER here: SQLite makes an INTEGER PRIMARY KEY the rowid
        // itself, while INT would get a separate index and make each lookup by key go through two
        // trees.
        const QString plainScript =
            script.arg(u"INTEGER"_s, columnList(u"C%1"_s, u" TEXT"_s, u" INT"_s), plainValues, digits);
        sqlite3_exec(plain, qPrintable(plainScript), nullptr, nullptr, nullptr);
    }
    ~Data() { sqlite3_close(plain); }
};

// Filled at the first call and shared by the benchmarks. Each of them gets here before its
// measured loop starts, so the filling is not counted.
Data &data() {
    static Data shared;
    return shared;
}

// Prepares its statement once and runs it many times, so the plain side pays for no parsing in the
// loop. It must be destroyed before the shared connection closes.
struct PlainQuery {
    sqlite3_stmt *handle = nullptr;

    explicit PlainQuery(const char *sql) { sqlite3_prepare_v2(data().plain, sql, -1, &handle, nullptr); }
    ~PlainQuery() { sqlite3_finalize(handle); }

    // Reads every column of every row and keeps none; gives a sum of what it saw.
    qint64 read(qint64 parameter) {
        qint64 sum = 0;
        const int columns = sqlite3_column_count(handle);
        sqlite3_bind_int64(handle, 1, parameter);
        while (sqlite3_step(handle) == SQLITE_ROW)
            for (int i = 0; i < columns; ++i) {
                // For a null, sqlite3_column_text would return a null pointer, which the next
                // statement would dereference.
                if (sqlite3_column_type(handle, i) == SQLITE_NULL)
                    continue;
                // A text adds its first byte and its length, so that SQLite has to deliver it:
                // 'Nazwa 7' counts 78 + 7 = 85.
                sum += holdsText(i) ? *sqlite3_column_text(handle, i) + sqlite3_column_bytes(handle, i)
                                    : sqlite3_column_int64(handle, i);
            }
        // Makes the statement ready for the next binding and ends its read of the database.
        sqlite3_reset(handle);
        return sum;
    }
};

// Runs both in turn, so that a busy machine slows them alike. The time shown is the server's, for one run.
template <typename Plain, typename Own>
void compare(benchmark::State &state, int runs, Plain plain, Own own) {
    const auto secondsOf = [runs](auto &work) {
        const std::clock_t start = std::clock();
        // The keys jump about the table: 1, 7920, 15839 and so on, the same for both sides. 7919
        // shares no factor with 100'000, so none repeats within 100'000 runs. The product stays
        // within an int up to i = 271'181.
        for (int i = 0; i < runs; ++i)
            benchmark::DoNotOptimize(work(i * 7919 % rowCount + 1));
        return double(std::clock() - start) / CLOCKS_PER_SEC;
    };
    double plainSeconds = 0, ownSeconds = 0;
    for (auto _ : state) {
        plainSeconds += secondsOf(plain);
        const double seconds = secondsOf(own);
        ownSeconds += seconds;
        // One iteration covers all the runs, so it is divided: 1000 runs in 0.05 seconds are shown
        // as 50 microseconds.
        state.SetIterationTime(seconds / runs);
    }
    // The quotient of the sums, not a mean of quotients, so a single odd iteration weighs no more
    // than its time.
    state.counters["of_sqlite"] = ownSeconds / plainSeconds;
}

std::vector<ado::Result> execute(const QString &query, int parameter) {
    ado::Parameter parameters[] = {{ado::Type::Int, parameter}};
    return data().session->execute(query, parameters);
}

void pointQuery(benchmark::State &state) {
    const QString query = u"SELECT * FROM T WHERE X_I = ?"_s;
    PlainQuery plain(qPrintable(query));
    compare(
        state, 1000, [&](int key) { return plain.read(key); }, [&](int key) { return execute(query, key); });
}
BENCHMARK(pointQuery)->UseManualTime()->Iterations(100)->Unit(benchmark::kMicrosecond);

// C2 is twice the key, so "> 0" lets every row through and each side has to deliver the whole
// table. The key that compare() passes is ignored.
void scan(benchmark::State &state) {
    const QString query = u"SELECT * FROM T WHERE C2 > ?"_s;
    PlainQuery plain(qPrintable(query));
    compare(
        state, 1, [&](int) { return plain.read(0); }, [&](int) { return execute(query, 0); });
}
BENCHMARK(scan)->UseManualTime()->Iterations(15)->Unit(benchmark::kMillisecond);

// Beside a function in C++ over two statements that are prepared once.
void scalarFunction(benchmark::State &state) {
    // Without captures, so that it converts to the function pointer SQLite wants; the two
    // statements come in as user data instead. Each finds one number, so the sum that read() gives
    // is the value itself.
    static constexpr auto sum2 = [](sqlite3_context *context, int, sqlite3_value **arguments) {
        auto *queries = static_cast<PlainQuery *>(sqlite3_user_data(context));
        const qint64 key = sqlite3_value_int64(arguments[0]);
        sqlite3_result_int64(context, queries[0].read(key) + queries[1].read(key + 1));
    };
    // SQLite keeps only a pointer to this array, so it must live as long as Sum2 is called. The
    // function is registered before the query that names it, since SQLite would not prepare a call
    // to an unknown function.
    PlainQuery body[] = {PlainQuery("SELECT C2 FROM T WHERE X_I = ?"),
                         PlainQuery("SELECT C3 FROM T WHERE X_I = ?")};
    sqlite3_create_function(data().plain, "Sum2", 1, SQLITE_UTF8, body, sum2, nullptr, nullptr);
    PlainQuery plain("SELECT Sum2(X_I) FROM T WHERE X_I <= ?");
    const QString query = u"SELECT dbo.Sum2(X_I) FROM T WHERE X_I <= ?"_s;
    compare(
        state, 1, [&](int) { return plain.read(callCount); }, [&](int) { return execute(query, callCount); });
}
BENCHMARK(scalarFunction)->UseManualTime()->Iterations(30)->Unit(benchmark::kMillisecond);

// Answers what the binder asks with the least that the query below needs: the tables of Bench, and
// an int for each parameter. There are no variables and no user functions. The catalog is built on
// the store, so the store must be declared first.
struct TablesOnly : sqlserver::Surroundings {
    sqlserver::Store store{data().folder.path()};
    sqlserver::Catalog tables{store};
    sqlserver::Settings current{.database = u"Bench"_s};

    sqlserver::Catalog &catalog() override { return tables; }
    const sqlserver::Settings &settings() override { return current; }
    std::optional<sqlserver::Input> variable(const QString &) override { return {}; }
    sqlserver::Input parameter(int index) override { return {index, {ado::Type::Int}}; }
    std::optional<sqlserver::UserFunction> function(const sqlserver::ObjectName &) override { return {}; }
    bool identityInsert(const sqlserver::Table &) override { return false; }
};

void parseAndBind(benchmark::State &state) {
    const QString query =
        u"SELECT [X_I], %1 FROM [T] WITH (NOLOCK) WHERE ([C2] = ?) AND ([C1] <> '') ORDER BY [C4], [X_I]"_s
            .arg(columnList(u"[C%1]"_s));
    TablesOnly surroundings;
    // The read is entered once around the loop, so that entering it is no part of an iteration.
    surroundings.store.read([&] {
        for (auto _ : state) {
            const auto script = sqlserver::syntax::parseBatch(query);
            benchmark::DoNotOptimize(compileQuery(*script->statements.front()->as<sqlserver::syntax::Query>(),
                                                  surroundings, true));
        }
    });
}
BENCHMARK(parseAndBind)->Unit(benchmark::kMicrosecond);

} // namespace
