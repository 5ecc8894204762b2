/*
 * Compares the SQL text that createTable and createWithRows build from a Table description, string
 * against string, without opening a database. The first case puts single columns through, the
 * second adds the stamp columns, and the last checks a full batch with an index and a first row.
 */
#include "tables/description/create_sql.h"

#include "support/print_qstring.h"

#include <gtest/gtest.h>

using namespace Qt::StringLiterals;
using namespace tables;

TEST(CreateSql, columnTypes) {
    // Nullability follows type, default and name here: a bit or a column with a default is NOT
    // NULL, X_I becomes the primary key although hasKey is false, and required leaves a date NULL.
    const struct {
        Field column;
        QString expected;
    } cases[] = {
        {{.name = u"A"}, u"[A] varchar (20) COLLATE database_default NULL"_s},
        {{.name = u"A", .type = Type::wideString, .size = 4000},
         u"[A] nvarchar (4000) COLLATE database_default NULL"_s},
        {{.name = u"A", .type = Type::bytes, .size = 200}, u"[A] binary (200) NULL"_s},
        {{.name = u"A", .type = Type::boolean}, u"[A] bit NOT NULL DEFAULT 0"_s},
        {{.name = u"A", .type = Type::boolean, .defaultValue = u"1"}, u"[A] bit NOT NULL DEFAULT 1"_s},
        {{.name = u"A", .type = Type::smallint, .defaultValue = u"2"}, u"[A] smallint NOT NULL DEFAULT 2"_s},
        {{.name = u"A", .type = Type::date, .required = true}, u"[A] datetime NULL"_s},
        {{.name = u"X_I", .type = Type::integer}, u"[X_I] int NOT NULL PRIMARY KEY"_s},
        {{.name = u"X_I", .type = Type::identity}, u"[X_I] int IDENTITY (1, 1) NOT NULL PRIMARY KEY"_s},
    };
    for (const auto &[column, expected] : cases)
        EXPECT_EQ(createTable({.name = u"T", .hasKey = false, .columns = {column}, .stamps = false}),
                  u"CREATE TABLE dbo.[T] (%1)"_s.arg(expected));
}

TEST(CreateSql, everyTableIsStamped) {
    // Leaving stamps out keeps its default, which appends the four X_F columns after the declared
    // ones.
    EXPECT_EQ(
        createTable({.name = u"T", .hasKey = false, .columns = {{.name = u"A", .type = Type::integer}}}),
        u"CREATE TABLE dbo.[T] ([A] int NULL, [X_F6] smallint NULL, [X_F7] smallint NULL, "
        "[X_F6DataCzas] datetime NULL, [X_F7DataCzas] datetime NULL)"_s);
}

TEST(CreateSql, indexesAndFirstRowsComeWithTheTable) {
    // The first row gives X_I a value, which SQL Server accepts in an identity column only while
    // IDENTITY_INSERT is ON. Row values are SQL text, so 'Główny' brings its own quotes. The
    // OBJECT_ID test encloses the whole batch, so an existing table gets neither the index nor the
    // row again.
    const Table table = {.name = u"T",
                         .columns = {{.name = u"X_I", .type = Type::identity}, {.name = u"NAZWA"}},
                         .indexes = {{.name = u"IX_1", .columns = u"NAZWA;X_I", .unique = true}},
                         .stamps = false,
                         .firstRows = {{{u"X_I", u"1"}, {u"NAZWA", u"'Główny'"}}}};
    EXPECT_EQ(createWithRows(table), u"IF OBJECT_ID(N'dbo.[T]') IS NULL\r\nBEGIN\r\n"
                                     "CREATE TABLE dbo.[T] ([X_I] int IDENTITY (1, 1) NOT NULL PRIMARY KEY, "
                                     "[NAZWA] varchar (20) COLLATE database_default NULL)\r\n"
                                     "CREATE UNIQUE INDEX [IX_1] ON dbo.[T] ([NAZWA], [X_I])\r\n"
                                     "SET IDENTITY_INSERT dbo.[T] ON\r\n"
                                     "INSERT INTO dbo.[T] ([X_I], [NAZWA]) VALUES (1, 'Główny')\r\n"
                                     "SET IDENTITY_INSERT dbo.[T] OFF\r\nEND\r\n"_s);
}
