// A table that reads single rows must show what one that reads them all shows.

#include "tables/editing.h"
#include "tables/staff.h"
#include "tables/transaction.h"

#include <QRandomGenerator>

using namespace Qt::StringLiterals;

namespace {

constexpr tables::Field superior = {
    .name = u"Szef",
    .origin = u"select top 1 A.[Nazwisko] from OSOBA A with (nolock) where A.[X_I]=OSOBA.[X_ISzef]"};
constexpr tables::Field department = {.name = u"Dzial", .lookup = u"X_IDzial -> DzialT.Nazwa"};

class FollowedRows : public Staff {
protected:
    FollowedRows() { MainVar::mainFastLookup = true; }

    RADOTable &view(const QString &name, const QString &filter = u"[Nazwisko]<>'były'"_s) {
        RADOTable &table = declare(name, staff::people, {superior, department});
        table.PFilter = filter;
        table.IndexFieldNames = u"Nazwisko"_s;
        table.Open();
        return table;
    }

    static QStringList content(RADOTable &table) {
        QStringList rows;
        for (table.First(); !table.Eof(); table.Next())
            for (const QStringView name : {u"X_I", u"Nazwisko", u"X_ISzef", u"Szef", u"X_IDzial", u"Dzial"})
                rows += table.FieldByName(name).AsString();
        return rows;
    }
    static QStringList afresh(RADOTable &table) {
        table.Close();
        table.Open();
        return content(table);
    }
    qsizetype wholeReads() {
        return std::ranges::count_if(std::exchange(statements, {}), [](const QString &sql) {
            return sql.contains(u"FROM OSOBA WITH") && !sql.endsWith(u"[X_I]=?");
        });
    }
    void asAnotherProgram(const QString &sql, bool counted = true) {
        server.open(u"T_dane_1"_s)->execute(sql);
        if (counted)
            server.open(u"T_bin"_s)->execute(u"UPDATE REFS SET X_LASTREF=X_LASTREF+1"_s);
    }
};

TEST_F(FollowedRows, APostAndItsTwinReadOnlyWhatItChanged) {
    RADOTable &table = view(u"PracownikT"_s), &twin = view(u"LkPracownikT"_s);
    table.Locate(u"X_I"_s, 1);
    wholeReads();
    change(table, {{u"Nazwisko"_s, u"Adamska"_s}});
    EXPECT_EQ(table[u"X_I"].AsInteger(), 1);
    insert(table, {{u"Nazwisko"_s, u"Lis"_s}, {u"X_ISzef"_s, 1}, {u"X_IDzial"_s, 2}});
    EXPECT_EQ(table[u"Dzial"].AsString(), u"Płace");
    table.Locate(u"X_I"_s, 3);
    change(table, {{u"Nazwisko"_s, u"były"_s}});
    twin.CheckedRequery();
    for (RADOTable *each : {&table, &twin}) {
        EXPECT_EQ(shown(*each, u"Nazwisko"), u"Adamska,kowal,Kowalski,Lis");
        EXPECT_EQ(shown(*each, u"Szef"), u",Adamska,Adamska,Adamska");
    }
    EXPECT_EQ(wholeReads(), 0);

    asAnotherProgram(u"UPDATE OSOBA SET Nazwisko='Obcy' WHERE X_I=4"_s);
    change(table, {{u"Nazwisko"_s, u"Wilk"_s}});
    twin.CheckedRequery();
    EXPECT_EQ(shown(twin, u"Nazwisko"), u"Adamska,Kowalski,Obcy,Wilk");
    EXPECT_EQ(wholeReads(), 2);
}

TEST_F(FollowedRows, AForcedRequeryMissesNothingThatNoCounterTells) {
    tellsOfOthers = true;
    RADOTable &table = view(u"PracownikT"_s);
    wholeReads();
    run(u"UPDATE OSOBA SET Nazwisko='Własny' WHERE Nazwisko='kowal'"_s);
    table.Requery();
    EXPECT_EQ(shown(table, u"Nazwisko"), u"Kowalski,Nowak,Własny,Żak");
    EXPECT_EQ(wholeReads(), 0);

    asAnotherProgram(u"DELETE FROM OSOBA WHERE X_I=2"_s, false);
    change(table, {{u"X_IDzial"_s, 2}});
    table.Requery();
    EXPECT_EQ(shown(table, u"Nazwisko"), u"Nowak,Własny,Żak");
}

TEST_F(FollowedRows, AnyMixOfChangesGivesWhatAWholeReadingGives) {
    tellsOfOthers = true;
    const QString withContract = u"[X_I] IN (select X_IOsoba from UMOWA)"_s;
    RADOTable &writer = view(u"PracownikT"_s), &twin = view(u"LkPracownikT"_s), &whole = view(u"TmpT"_s),
              &wholeTwin = view(u"LkTmpT"_s), &hired = view(u"LkZatrT"_s, withContract),
              &wholeHired = view(u"LkTmpZatrT"_s, withContract);
    twin.SetFilter(u"[X_IDzial]=1"_s, {});
    QRandomGenerator random(7);
    const auto any = [&](int most) { return random.bounded(most) + 1; };
    const auto name = [&] {
        return QStringList{u"Lis"_s, u"lis"_s, u"Sowa"_s, u"Bąk"_s, u"były"_s}[any(5) - 1];
    };
    const auto values = [&] {
        return SqlParameters{{u"Nazwisko"_s, name()}, {u"X_ISzef"_s, any(12)}, {u"X_IDzial"_s, any(3)}};
    };
    const std::function<void()> changes[] = {
        [&] { insert(writer, values()); },
        [&] { change(writer, values()); },
        [&] { writer.HasRecords() ? writer.Delete() : void(); },
        [&] { writer.SetIntegerField(u"X_ISzef"_s, any(12)); },
        [&] { run(u"UPDATE OSOBA SET Nazwisko='%1' WHERE X_I % 7=%2"_s.arg(name()).arg(any(6))); },
        [&] { run(u"UPDATE DZIAL SET Nazwa='%1' WHERE X_I=%2"_s.arg(name()).arg(any(2))); },
        [&] { run(u"INSERT INTO UMOWA (X_IOsoba) VALUES (%1)"_s.arg(any(30))); },
        [&] { run(any(9) == 1 ? u"DELETE FROM UMOWA"_s : u"DELETE FROM OSOBA WHERE X_I=%1"_s.arg(any(30))); },
        [&] {
            run(u"BEGIN TRAN"_s);
            insert(writer, values());
            twin.Requery();
            run(u"ROLLBACK"_s);
        },
    };
    for (int step = 0; step < 150; ++step) {
        writer.SetRecNo(any(writer.RecordCount() + 1));
        changes[any(std::size(changes)) - 1]();
        writer.Requery();
        ASSERT_EQ(content(writer), afresh(whole)) << step;
        if (any(3) > 1)
            continue;
        twin.Requery();
        hired.Requery();
        afresh(wholeTwin);
        wholeTwin.ResetFilter(twin.Filter(), {});
        ASSERT_EQ(content(twin), content(wholeTwin)) << step;
        ASSERT_EQ(content(hired), afresh(wholeHired)) << step;
    }
}

TEST_F(FollowedRows, TheRulesAfterAPostStandOnThePostedRowUnderAnyFilter) {
    RADOTable &table = view(u"PracownikT"_s);
    QStringList seen;
    table.AfterPost = [&](TDataSet &) {
        if (table[u"X_ISzef"].IsNull()) // the same row once more, as rules do
            change(table, {{u"X_ISzef"_s, 1}});
        table.SetFilter(u"[X_I]>0"_s, table.CFilter);
        table.RestoreFilter();
        table._Requery(false, true, true);
        seen += table[u"Nazwisko"].AsString() + u'/' + table[u"Dzial"].AsString();
    };

    table.ResetFilter(u"[X_IDzial]=1"_s, {});
    insert(table, {{u"Nazwisko"_s, u"Lis"_s}, {u"X_IDzial"_s, 2}});
    EXPECT_EQ(table[u"X_I"].AsInteger(), 5);
    EXPECT_EQ(shown(table, u"Nazwisko"), u"Nowak,Żak");
    change(table, {{u"X_IDzial"_s, 2}});
    EXPECT_EQ(table[u"X_I"].AsInteger(), 3);
    EXPECT_EQ(shown(table, u"Nazwisko"), u"Nowak");
    table.Insert();
    table.Cancel();
    EXPECT_EQ(shown(table, u"Nazwisko"), u"Nowak");

    table.ResetFilter({}, u"[X_IDzial]=1"_s);
    insert(table, {{u"Nazwisko"_s, u"Wilk"_s}, {u"X_IDzial"_s, 2}});
    EXPECT_EQ(shown(table, u"Nazwisko"), u"Nowak");
    EXPECT_EQ(seen.join(u' '), u"Lis/Płace Lis/Płace Żak/Płace Wilk/Płace Wilk/Płace");
}

TEST_F(FollowedRows, RowsThatTwoProgramsInsertAtOnePlaceGetPlacesOfTheirOwn) {
    static constexpr tables::Table ordered = {
        .name = u"LISTA", .columns = {identity, {.name = u"X_J", .type = Type::integer}, {.name = u"Nazwa"}}};
    RADOTable &list = create(u"ListaT"_s, ordered);
    list.IndexFieldNames = u"X_J"_s;
    run(u"INSERT INTO LISTA (X_J, Nazwa) VALUES (1, 'a'), (2, 'b')"_s);
    list.Open();
    list.Insert();
    list[u"Nazwa"].SetAsString(u"mój"_s);
    asAnotherProgram(
        u"UPDATE LISTA SET X_J=X_J+1 WHERE X_J>1 INSERT INTO LISTA (X_J, Nazwa) VALUES (2, 'obcy')"_s);
    list.Post();
    EXPECT_EQ(list[u"Nazwa"].AsString(), u"mój");
    EXPECT_EQ(shown(list, u"Nazwa"), u"a,mój,obcy,b");
    EXPECT_EQ(shown(list, u"X_J"), u"1,2,3,4");
}

} // namespace
