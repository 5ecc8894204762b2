// What the .test files can't show: what is told about columns, and statements too long to write out.

#include "support/temporary_server.h"

#include <gtest/gtest.h>

using namespace Qt::StringLiterals;

namespace {

// Every test gets its own server with a fresh database Test. The session is declared after the
// server, so it is closed before the server goes.
class Binder : public testing::Test {
protected:
    void SetUp() override {
        // T's only row is X_I = 1, N = 'a', M = 2, the first value coming from IDENTITY; the
        // expected numbers of the long statements rest on it. P stays empty and serves for its key
        // of two columns.
        session->execute(uR"(
            CREATE TABLE T (X_I int IDENTITY NOT NULL PRIMARY KEY, N varchar(9) NOT NULL, M money)
            CREATE TABLE P (A int NOT NULL, B int NOT NULL, V int, PRIMARY KEY (A, B))
            INSERT INTO T VALUES ('a', 2))"_s);
    }

    // A line a column: where it comes from, and its marks.
    std::string described(const QString &query, bool keyColumns = false) {
        QStringList lines;
        const std::vector<ado::Result> results = session->execute(query, {}, {.keyColumns = keyColumns});
        for (const ado::Column &column : results.front().columns)
            lines += (column.baseTable.isEmpty() ? u"-"_s : column.baseTable + u'.' + column.baseColumn) +
                     (column.nullable ? u" null"_s : u""_s) + (column.identity ? u" identity"_s : u""_s) +
                     (column.key ? u" key"_s : u""_s) + (column.hidden ? u" hidden"_s : u""_s);
        return lines.join(u", ").toStdString();
    }

    // Takes the first column of the first row. For money this is the count of ten-thousandths, so
    // 4 reads as 40'000.
    qint64 number(const QString &query) { return session->execute(query).front().rows->integer(0, 0); }

    TemporaryServer server{{u"Test"_s}};
    std::unique_ptr<ado::Session> session = server.open(u"Test"_s);
};

// The pattern with %1 from 1 to count.
QString repeated(const QString &pattern, int count, QStringView separator) {
    QStringList terms;
    for (int i = 1; i <= count; ++i)
        terms += pattern.arg(i);
    return terms.join(separator);
}

// Wraps from the inside out: depth 2 with "(%1 OR N = 'b')" around "N = 'A'" gives "((N = 'A' OR N
// = 'b') OR N = 'b')". Depth 0 gives the innermost text alone.
QString nested(const QString &pattern, int depth, QString innermost) {
    while (depth-- > 0)
        innermost = pattern.arg(innermost);
    return innermost;
}

TEST_F(Binder, ColumnsTellWhereTheyComeFrom) {
    // Names come as the table declares them, not as the query writes or renames them; a calculated
    // column has no origin and counts as nullable.
    EXPECT_EQ(described(u"SELECT x_i, N AS Name, M, M + 1 FROM T"_s),
              "T.X_I identity key, T.N, T.M null, - null");
    EXPECT_EQ(described(u"SELECT N FROM (SELECT * FROM T) d"_s), "T.N");
    // N is NOT NULL in its table, but the outer join can leave it empty. A is only half of P's key
    // and so has no key mark.
    EXPECT_EQ(described(u"SELECT A, N FROM P LEFT JOIN T ON X_I = V"_s), "P.A, T.N null");
    // When a table is joined with itself, only its first appearance is told as an origin.
    EXPECT_EQ(described(u"SELECT a.N, b.X_I FROM T a, T b"_s), "T.N, -");
    // A key added here would change which rows are distinct, so none is added even on request.
    EXPECT_EQ(described(u"SELECT DISTINCT N FROM T"_s, true), "-");
}

TEST_F(Binder, MissingKeyColumnsAreAddedOnRequest) {
    EXPECT_EQ(described(u"SELECT N FROM T"_s, true), "T.N, T.X_I identity key hidden");
    // A is added though ORDER BY already uses it, because sorting alone doesn't return it. With
    // both halves there, B gets its mark too.
    EXPECT_EQ(described(u"SELECT B, V FROM P ORDER BY A"_s, true), "P.B key, P.V null, P.A key hidden");
    EXPECT_EQ(described(u"SELECT B FROM P"_s), "P.B"); // half a key is none
}

TEST_F(Binder, LongStatementsStayWithinSqlitesLimits) {
    // SQLite limits the depth of expressions and the number of a function's arguments, which a
    // plain translation of these would exceed. Values that end in "--" bring their own FROM and
    // turn the one added below into a comment. In the first, all 250 conditions hold for X_I = 1
    // and each gives 2 * 2 = 4, thus 250 * 40'000.
    const std::pair<QString, qint64> cases[] = {
        {repeated(u"(CASE WHEN X_I <= %1 THEN ISNULL(M, 0) * 2 ELSE 0 END)"_s, 250, u" + "), 250 * 40'000},
        {u"COUNT(*) FROM T WHERE X_I IN (%1) --"_s.arg(repeated(u"'%1'"_s, 20'000, u",")), 1},
        {u"COUNT(*) FROM T WHERE %1 --"_s.arg(repeated(u"(X_I <> -%1)"_s, 5'000, u" AND ")), 1},
        {u"COUNT(*) FROM T WHERE %1 --"_s.arg(nested(u"(%1 OR N = 'b')"_s, 60, u"N = 'A'"_s)), 1},
        {u"LEN(CONCAT(%1))"_s.arg(repeated(u"LEFT(N, %1)"_s, 250, u",")), 250},
        {u"LEN(%1)"_s.arg(repeated(u"LEFT(N, %1)"_s, 250, u"+")), 250},
        {nested(u"CASE WHEN X_I = 0 THEN 0 ELSE %1 END"_s, 40, u"7"_s), 7},
        {nested(u"(SELECT TOP 1 X_I FROM T WITH (NOLOCK) WHERE X_I = %1)"_s, 8, u"1"_s), 1},
    };
    // Only the first 80 characters are shown on failure, as some values are many thousands long.
    for (const auto &[value, expected] : cases)
        EXPECT_EQ(number(u"SELECT %1 FROM T"_s.arg(value)), expected) << value.left(80).toStdString();
}

} // namespace
