/*
 * Tests reading and writing rows by SQL text against the rows of Staff. Reads must tell a missing
 * row from an empty value, writes must raise the table's counter in REFS, and a written row must
 * bear the right user. Components opened beforehand show whether they learn of changes made past
 * them. The last test takes the company connection away and expects errors.
 */
#include "tables/rows_by_sql.h"
#include "platform/ado/ado_query.h"
#include "tables/row_by_key.h"
#include "tables/staff.h"

#include <QScopedValueRollback>

using namespace MainVar;
using namespace Qt::StringLiterals;
using testing::ElementsAre;

namespace {

class RowsBySql : public Staff {
protected:
    // How often other programs were told of changes.
    int told(const QString &table) {
        return selectValue(commonDatabase, u"SELECT [X_LASTREF] FROM REFS WHERE [X_TABLENAME]=:Table"_s,
                           {{u"Table"_s, table}})
            .toInt();
    }
};

} // namespace

TEST_F(RowsBySql, AMissingRowIsNoValueAndDiffersFromAnEmptyOne) {
    const QString text = u"SELECT [Opis] FROM DZIAL WHERE [X_I]=:Row"_s;
    EXPECT_EQ(selectValue(text, {{u"Row"_s, 1}}).toString(), u"na piętrze"_s);
    // Row 2 exists with a null Opis and row 9 doesn't exist, yet selectValue gives null for both;
    // findValue below tells them apart.
    EXPECT_TRUE(selectValue(text, {{u"Row"_s, 2}}).isNull());
    EXPECT_TRUE(selectValue(text, {{u"Row"_s, 9}}).isNull());
    EXPECT_EQ(valueByKey(u"SELECT [Opis] FROM DZIAL"_s, 1).toString(), u"na piętrze"_s);
    EXPECT_TRUE(valueByKey(u"SELECT [Opis] FROM DZIAL"_s, 9).isNull());
    EXPECT_TRUE(findValue(text, {{u"Row"_s, 2}}));
    EXPECT_FALSE(findValue(text, {{u"Row"_s, 9}}));
    EXPECT_THAT(selectNumbers(u"SELECT [X_I] FROM OSOBA WHERE [X_ISzef]=1 ORDER BY [X_I]"_s),
                ElementsAre(2, 4));
}

TEST_F(RowsBySql, AChangeIsCountedForEachTableItHasWritten) {
    people.Open();
    departments.Open();
    changeRows(u"UPDATE OSOBA SET [Nazwisko]='Lis' WHERE [X_I]=9"_s);
    EXPECT_EQ(told(u"OSOBA"_s), 0) << "nothing was written";
    // Two rows have X_ISzef 1, but the counter rises by one: it counts writes, not rows.
    EXPECT_EQ(changeRows(u"UPDATE OSOBA SET [Nazwisko]='Lis' WHERE [X_ISzef]=1"_s), 2);
    EXPECT_EQ(told(u"OSOBA"_s), 1);
    EXPECT_EQ(told(u"DZIAL"_s), 0);
    EXPECT_TRUE(people.CheckRef()) << "its component reads the rows again";
    // One batch that writes two tables raises the counter of each: OSOBA from 1 to 2, DZIAL from 0
    // to 1.
    changeRows(u"DELETE FROM OSOBA WHERE [X_I]=4; DELETE FROM DZIAL WHERE [X_I]=2"_s);
    EXPECT_EQ(told(u"OSOBA"_s), 2);
    EXPECT_EQ(told(u"DZIAL"_s), 1);
}

TEST_F(RowsBySql, ATransactionIsCountedOnceAndWhenItHasEnded) {
    people.Open();
    inTransaction(companyDatabase, [&] {
        for (const int person : {1, 2, 3})
            updateRow(people, person, {{u"Nazwisko"_s, u"Lis"_s}});
        // Three rows are updated by now, but the counter waits for the end of the transaction and
        // then rises once.
        EXPECT_EQ(told(u"OSOBA"_s), 0);
        EXPECT_TRUE(people.CheckRef()) << "this program needn't wait";
    });
    EXPECT_EQ(told(u"OSOBA"_s), 1);
}

TEST_F(RowsBySql, ARowBearsTheUserUnlessTheSystemGivesIt) {
    people.Open();
    insertRow(people, {{u"Nazwisko"_s, u"Lis"_s}});
    insertUnstamped(people, {{u"Nazwisko"_s, u"Sowa"_s}});
    EXPECT_EQ(updateRow(people, 1, {{u"Nazwisko"_s, u"Wilk"_s}}), 1);
    EXPECT_EQ(updateRow(people, 99, {{u"Nazwisko"_s, u"Wilk"_s}}), 0);
    // The rows were written past the open component, so it must take them in before Locate can
    // find them.
    showChanges(people);
    const auto stamps = [&](const QString &name) {
        EXPECT_TRUE(people.Locate(u"Nazwisko"_s, name));
        return std::pair(people[u"X_F7"].AsInteger(), people[u"X_F6"].AsInteger());
    };
    EXPECT_EQ(stamps(u"Lis"_s), std::pair(mainUserIde, 0));
    EXPECT_EQ(stamps(u"Sowa"_s), std::pair(0, 0));
    EXPECT_EQ(stamps(u"Wilk"_s), std::pair(0, mainUserIde));
}

TEST_F(RowsBySql, WithoutAConnectionNothingIsReadOrWrittenInSilence) {
    // The rollback puts the connection back before the fixture is torn down.
    const QScopedValueRollback<TADOConnection *> none(mainDaneXConnection, nullptr);
    EXPECT_FALSE(isConnected(companyDatabase));
    EXPECT_TRUE(isConnected(commonDatabase));
    EXPECT_THROW(selectRows(u"SELECT [X_I] FROM OSOBA"_s), DatabaseError);
    EXPECT_THROW(findValue(u"SELECT [X_I] FROM OSOBA"_s), DatabaseError);
    EXPECT_THROW(selectNumbers(u"SELECT [X_I] FROM OSOBA"_s), DatabaseError);
    EXPECT_THROW(changeRows(u"DELETE FROM OSOBA"_s), DatabaseError);
}
