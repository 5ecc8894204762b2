/*
 * Works RADOTable directly on DB2 and Oracle, without a login: tables are created, filled,
 * changed, widened by columns and noted in the history. The fixture opens a common and a company
 * database and sets by hand the globals through which tables and queries find their connections
 * and the current user. A test declares a component from a constant description, creates its table
 * on the server and edits rows through the fields. It then compares them by means of rowsOf, whose
 * separate query shows what is stored and not what the component holds.
 */
#include "foundation/connection_strings.h"
#include "foundation/main_var.h"
#include "foundation/sql_helpers.h"
#include "legacy/foreign_server.h"
#include "support/installation.h"
#include "support/print_qstring.h"
#include "tables/description/declared_fields.h"
#include "tables/rado_table.h"
#include "tables/select/lookup_queries.h"

#include <QScopedValueRollback>

#include <gtest/gtest.h>

using namespace Qt::StringLiterals;
using namespace MainVar;

namespace {

// A company's database on DB2 (2) and on Oracle (3).
class OtherTables : public testing::TestWithParam<int> {
protected:
    OtherTables() {
        for (const auto &[connection, name] :
             {std::pair(&common, commonDatabaseName()), std::pair(&company, companyDatabaseName(1))}) {
            connection->ConnectionString = standingConnectionString(name);
            connection->Open();
        }
        // The globals are set before the lookup queries are prepared, since tables and queries are
        // given no connection of their own here.
        mainBinConnection = &common;
        mainDaneXConnection = &company;
        mainDLL = true;
        mainFirmaIde = mainUserRights = 1;
        mainUserIde = 3;
        mainUserName = u"ANNA"_s;
        module->Name = u"DM"_s;
        prepareLookupQueries(module.get());
    }
    // Taken down in the opposite order: the lookup queries before the module they were prepared
    // for, and the module with its tables while the connections still exist. The globals are
    // cleared last, so that they do not point to destroyed members.
    ~OtherTables() override {
        freeLookupQueries();
        module.reset();
        mainBinConnection = mainDaneXConnection = nullptr;
        mainUserIde = mainUserRights = mainFirmaIde = 0;
        mainDLL = false;
    }

    // The module owns the component and deletes it in the fixture's destructor, which is why a
    // reference is enough for the tests. The component is named after its table with a T added, so
    // "TowarA" gives "TowarAT".
    RADOTable &declare(const tables::Table &table) {
        auto &component = *new RADOTable(module.get());
        component.Name = table.name.toString() + u'T';
        component.TableName = table.name.toString();
        component.AutoSystemFields = false;
        for (const tables::Field &field : tables::columnsOf(table))
            declareField(component, field);
        return component;
    }

    // Joins the values of a row with bars and the rows with blanks, so two rows read "1|a 2|b".
    // NULL is spelled out to tell it from an empty text.
    static QString rowsOf(const QString &select) {
        QStringList rows;
        for (const auto query = ParseSQL(select, false, 60); !query->Eof(); query->Next()) {
            QStringList values;
            for (const TField *field : query->Fields())
                values += field->IsNull() ? u"NULL"_s : field->AsString();
            rows += values.join(u'|');
        }
        return rows.join(u' ');
    }

    // The order of the members matters: foreign needs the folder of the installation, and
    // destruction runs backwards, so both connections are gone before the foreign installation is.
    Installation installation;
    const QScopedValueRollback<QString> prefix{mainSQLDatabase, Installation::prefix.toString()};
    ForeignInstallation foreign{GetParam(), installation.folder()};
    TADOConnection common, company;
    std::unique_ptr<TDataModule> module = std::make_unique<TDataModule>();
};

using tables::Type;

// One column of each common type. The name DATE is among those that Oracle takes only in quotes.
constexpr tables::Table goodsTable = {.name = u"TowarA",
                                      .columns = {{.name = u"X_I", .type = Type::integer},
                                                  {.name = u"Nazwa", .type = Type::string, .size = 10},
                                                  {.name = u"DATE", .type = Type::date},
                                                  {.name = u"Cena", .type = Type::currency},
                                                  {.name = u"Waga", .type = Type::real},
                                                  {.name = u"Akt", .type = Type::boolean}}};
// The numbers of this table are counted by the server, and the tests never set X_I.
constexpr tables::Table numberedGoods = {
    .name = u"TowarB",
    .columns = {{.name = u"X_I", .type = Type::identity}, {.name = u"Nazwa", .type = Type::string}}};
constexpr tables::Table bareGoods = {.name = u"TowarC", .columns = {{.name = u"X_I", .type = Type::integer}}};
const tables::Registration registered{goodsTable};

} // namespace

INSTANTIATE_TEST_SUITE_P(Kinds, OtherTables, testing::Values(2, 3));

TEST_P(OtherTables, AreMadeFilledAndChanged) {
    RADOTable &goods = declare(goodsTable);
    EXPECT_FALSE(goods.TableExists());
    ASSERT_TRUE(goods.CreateTable(true));
    EXPECT_TRUE(goods.TableExists());
    // The table exists by now, so a second creation reports failure.
    EXPECT_FALSE(goods.CreateTable(true));

    goods.Open();
    for (const char16_t *text : {u"Żuraw", u"b", u"c"}) {
        goods.Append();
        goods[u"Nazwa"].SetAsString(QString::fromUtf16(text));
        goods[u"Akt"].SetValue(true);
        goods.Post();
    }
    goods.First();
    EXPECT_EQ(goods[u"Nazwa"].AsString(), u"Żuraw");
    EXPECT_TRUE(goods[u"Akt"].AsBoolean());
    goods.Edit();
    goods[u"Cena"].SetValue(Money::fromText(u"12.5"_s));
    goods[u"DATE"].SetValue(Variant::dateTime(45000));
    goods.Post();
    // Adding 0 turns the truth into a plain number and shows that a posted true is kept as -1. The
    // texts sort by their codes, so "Żuraw" comes after "b" and "c".
    EXPECT_EQ(rowsOf(u"SELECT [Nazwa], [Cena], [Akt]+0 FROM TowarA ORDER BY [Nazwa]"_s),
              u"b|NULL|-1 c|NULL|-1 Żuraw|12,5|-1");

    // What the server keeps otherwise than it was given is no other user's change.
    for (const auto &[text, weight] : {std::pair(u""_s, 0.1), {u"Żuraw"_s, 0.7}}) {
        goods.Edit();
        goods[u"Nazwa"].SetAsString(text);
        goods[u"Waga"].SetValue(weight);
        goods.Post();
    }
    EXPECT_EQ(goods[u"Nazwa"].AsString(), u"Żuraw");
    goods.Edit();
    goods[u"Nazwa"].SetAsString({});
    goods.Post();
    // A comparison with '' has to find the emptied row on both servers, although on Oracle the
    // plain comparison would match nothing.
    EXPECT_EQ(rowsOf(u"SELECT COUNT(*) FROM TowarA WHERE [Nazwa]=''"_s), u"1");
    EXPECT_EQ(rowsOf(u"SELECT [Nazwa] FROM TowarA WHERE [Nazwa]<>'' ORDER BY [Nazwa]"_s), u"b c");
    goods.Edit();
    goods[u"Nazwa"].SetAsString(u"Żuraw"_s);
    goods.Post();

    // Written directly, true is 1; and the next edit of the column knows it for its own.
    goods.Next();
    goods.SetBooleanField(u"Akt"_s, false);
    goods.SetBooleanField(u"Akt"_s, true);
    EXPECT_EQ(rowsOf(u"SELECT [Akt]+0 FROM TowarA WHERE [Nazwa]='b'"_s), u"1");
    goods.Edit();
    goods[u"Akt"].SetValue(false);
    goods.Post();
    EXPECT_EQ(rowsOf(u"SELECT [Akt]+0 FROM TowarA WHERE [Nazwa]='b'"_s), u"0");
    // Only "b" may go, though it was changed both directly and by an edit since it was fetched.
    goods.Delete();
    EXPECT_EQ(rowsOf(u"SELECT [Nazwa] FROM TowarA ORDER BY [Nazwa]"_s), u"c Żuraw");
}

TEST_P(OtherTables, KeepTheHistoryOfAGroupOfColumns) {
    RADOTable &goods = declare(goodsTable);
    ASSERT_TRUE(goods.CreateTable(true));
    goods.Open();
    goods.Append();
    goods[u"Nazwa"].SetAsString(u"a"_s);
    goods.Post();
    // Turned on only after the row is posted, so that the history holds nothing but what
    // InsertIntoHTable writes.
    goods.DoHistory = true;
    goods.AddFieldGroup(u"Towar"_s);
    goods.AddHistoryField(u"Nazwa"_s, 1, 0, {});
    goods.AddHistoryField(u"Akt"_s, 1, 0, {});
    goods.InsertIntoHTable();
    // There is one row for each column of the group, and both carry the same transaction number.
    EXPECT_EQ(rowsOf(u"SELECT [X_Trans], [X_FieldName] FROM FIELDHIST ORDER BY [X_FieldName]"_s),
              u"1|Akt 1|Nazwa");
}

TEST_P(OtherTables, GetTheNumbersThatTheServerCounts) {
    RADOTable &goods = declare(numberedGoods);
    ASSERT_TRUE(goods.CreateTable(true));
    goods.Open();
    for (const int number : {1, 2}) {
        goods.Append();
        goods[u"Nazwa"].SetAsString(u"a"_s);
        goods.Post();
        // The number is known right after the post, without opening the table again.
        EXPECT_EQ(goods[u"X_I"].AsInteger(), number);
    }
    // The number fetched back also serves as the key: the edit must reach row 2 and leave row 1 as
    // it was.
    goods.Edit();
    goods[u"Nazwa"].SetAsString(u"b"_s);
    goods.Post();
    EXPECT_EQ(rowsOf(u"SELECT [X_I], [Nazwa] FROM TowarB ORDER BY [X_I]"_s), u"1|a 2|b");
}

TEST_P(OtherTables, GetTheColumnsThatTheyLack) {
    RADOTable &goods = declare(bareGoods);
    ASSERT_TRUE(goods.CreateTable(true));
    EXPECT_FALSE(goods.FieldExists(u"Ile"_s, false));
    EXPECT_TRUE(goods.CreateField(u"Ile"_s, TFieldType::Integer, 0, false, 7, true));
    // The column is there already, so the second call changes nothing and says so.
    EXPECT_FALSE(goods.CreateField(u"Ile"_s, TFieldType::Integer, 0, false, 7, true));
    EXPECT_TRUE(goods.CreateField(u"Nazwa"_s, TFieldType::String, 12, true, 0, true));
    EXPECT_EQ(goods.FieldLength(u"Nazwa"_s), 12);
    ExecQuery(u"INSERT INTO TowarC ([X_I]) VALUES (1)"_s, false, 60);
    // The row names neither new column: "Ile" takes its default of 7, and "Nazwa", which may be
    // NULL, stays so.
    EXPECT_EQ(rowsOf(u"SELECT [Ile], [Nazwa] FROM TowarC"_s), u"7|NULL");

    const SqlParameters keys = {{u"First"_s, 2}, {u"Second"_s, 3}};
    // Two statements in one text, each with a parameter of its own. Both have to run, the first
    // with 2 and the second with 3.
    ExecQuery(u"INSERT INTO TowarC ([X_I]) VALUES (:First);INSERT INTO TowarC ([X_I]) VALUES (:Second);"_s,
              keys, false, 60);
    EXPECT_EQ(rowsOf(u"SELECT [X_I] FROM TowarC ORDER BY [X_I]"_s), u"1 2 3");

    // No column can be made of an unknown type.
    EXPECT_FALSE(goods.CreateField(u"Nic"_s, TFieldType::Unknown, 0, true, 0, true));
    // The answer is yes even for a name under which no index was made here.
    EXPECT_TRUE(goods.IndexExists(u"any"_s));
}
