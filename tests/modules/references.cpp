// A row stays while rows of other tables refer to it through a lookup.

#include "foundation/sql_helpers.h"
#include "interface/r_api_cursor.h"
#include "interface/r_api_editing.h"
#include "interface/r_api_tables.h"
#include "modules/session.h"
#include "tables/rado_table.h"
#include "tables/table_module.h"

using namespace Qt::StringLiterals;
using namespace RApi;

using References = Session;

TEST_F(References, KeepTheRowThatIsMeantAndNoOther) {
    const struct {
        QStringView name, rows, key;
        int used, unused;
    } cases[] = {
        // By a number that is not X_I.
        {u"RODZAJE KOSZTÓW",
         u"INSERT INTO RODZ_KO (NAZWA, NR) VALUES ('A', 2), ('B', 1) "
         u"INSERT INTO RODZ_AK (NAZWA, X_I_RODZKOSZT) VALUES ('A', 2)",
         u"NR", 2, 1},
        // The table has no X_I.
        {u"GMINY", u"INSERT INTO GMN (IGMN) VALUES (7), (8) INSERT INTO MSC (IGMN) VALUES (7)", u"IGMN", 7,
         8},
        // From an auxiliary table, whose column has a namesake in another one.
        {u"UŻYTKOWNICY",
         u"INSERT INTO USERS (X_I, Nazwa) VALUES (7, 'A'), (8, 'B') INSERT INTO USERPRAC (X_IUser) VALUES "
         u"(7)",
         u"X_I", 7, 8},
    };
    for (const auto &[name, rows, key, used, unused] : cases) {
        SCOPED_TRACE(name.toString().toStdString());
        ExecQuery(rows.toString(), true, 60);
        const int table = OpenTableEx(name.toString(), false, {});
        EXPECT_TRUE(TableLocate(table, key.toString(), used, false) && !TableCanDelete(table));
        EXPECT_TRUE(TableLocate(table, key.toString(), unused, false) && TableCanDelete(table));
    }
}

// One that can't be counted counts as none, and the row would go from under it.
TEST_F(References, NameColumns) {
    for (const RADOTable *table : tablesOfAllModules())
        for (const TRIDetail &detail : table->ListOfRIDetails) {
            SCOPED_TRACE(
                (table->Name + u": "_s + detail.TableName + u'.' + detail.DetailField).toStdString());
            for (const QString &column : detail.DetailField.split(u';'))
                EXPECT_NO_THROW(ParseSQL(
                    u"SELECT COUNT(%1) FROM %2"_s.arg(bracketed(column), bracketed(detail.TableName)),
                    detail.BinMark == u"Bin", 60));
        }
}

// Nobody fills the parameters of a filter when references are counted, so such an entry finds no row.
TEST_F(References, BehindParametersAreAlsoCountedWithoutAFilter) {
    for (const RADOTable *table : tablesOfAllModules())
        for (const TRIDetail &detail : table->ListOfRIDetails) {
            const auto countsAll = [&](const TRIDetail &other) {
                return other.TableName == detail.TableName && other.DetailField == detail.DetailField &&
                       other.Filter.isEmpty();
            };
            EXPECT_TRUE(!detail.Filter.contains(u':') ||
                        std::ranges::any_of(table->ListOfRIDetails, countsAll))
                << detail.TableName.toStdString() << '.' << detail.DetailField.toStdString();
        }
}
