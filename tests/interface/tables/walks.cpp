// A host goes through a sorted table and changes what it is sorted by.

#include "interface/table_host.h"

using namespace Qt::StringLiterals;

namespace {

class HostWhoWalks : public HostWithBanks {
protected:
    void SetUp() override {
        HostWithBanks::SetUp();
        onCommon(u"DELETE FROM BANK"_s);
        for (int i = 1; i <= 6; ++i)
            onCommon(u"SET IDENTITY_INSERT BANK ON INSERT INTO BANK (X_I, Nazwa, Nr_banku, Swift) "
                     u"VALUES (%1, 'M%1', '2030100%1', 'S') SET IDENTITY_INSERT BANK OFF"_s.arg(i));
        TableRequery(banks);
    }

    // The first goes to the end, the second to the beginning, and so on; each leaves its filter.
    bool rename(int number) const {
        const QString name = (number % 2 == 1 ? u"X%1"_s : u"A%1"_s).arg(textIn(banks, u"Nazwa"));
        return TableEdit(banks) && SetTableFieldAsString(banks, u"Nazwa", wide(name)) &&
               SetTableFieldAsString(banks, u"Swift", u"T") && TablePost(banks);
    }
};

} // namespace

TEST_F(HostWhoWalks, ChangesEachRowOnceWhereverItGoes) {
    struct Way {
        decltype(&TableFirst) begin;
        decltype(&TableEOF) hasEnded;
        decltype(&TableNext) step;
    };
    const Way upwards = {TableFirst, TableEOF, TableNext}, downwards = {TableLast, TableBOF, TablePrior};
    const auto byAnother = [this](const QString &sql) {
        onCommon(sql + u" UPDATE REFS SET X_LASTREF=X_LASTREF+1"_s);
    };
    const struct {
        const char *what;
        QString met;
        Way way;
        const dadeve_char *order = u"Nazwa";
        std::function<void()> narrow = [] {};
        std::function<void()> atThird = [] {};
    } cases[] = {
        {"upwards", u"1,2,3,4,5,6"_s, upwards},
        {"downwards", u"6,5,4,3,2,1"_s, downwards},
        {"descending", u"6,5,4,3,2,1"_s, upwards, u"Nazwa DESC"},
        {"filtered", u"1,2,3,4,5,6"_s, upwards, u"Nazwa", [&] { TableFilter(banks, u"Swift='S'", u""); }},
        {"on condition", u"1,2,3,4,5,6"_s, upwards, u"Nazwa",
         [&] { TableFilter(banks, u"", u"[Swift]='S'"); }},
        {"others add and delete", u"1,2,3,4,6,7,8"_s, upwards, u"Nazwa", [] {},
         [&] {
             byAnother(u"SET IDENTITY_INSERT BANK ON INSERT INTO BANK (X_I, Nazwa, Nr_banku) "
                       u"VALUES (7, 'A', '20301007'), (8, 'Z', '20301008') SET IDENTITY_INSERT BANK OFF "
                       u"DELETE FROM BANK WHERE X_I=5"_s);
         }},
        {"others rename", u"1,2,3,4,5,6"_s, upwards, u"Nazwa", [] {},
         [&] {
             byAnother(u"UPDATE BANK SET Nazwa='Z' WHERE X_I=2 UPDATE BANK SET Nazwa='A' WHERE X_I=5"_s);
         }},
        {"he reads again", u"1,2,3,4,5,6"_s, upwards, u"Nazwa", [] {}, [&] { TableRequery(banks); }},
    };
    for (const auto &[what, met, way, order, narrow, atThird] : cases) {
        SCOPED_TRACE(what);
        TableFilter(banks, u"", u"");
        onCommon(u"DELETE FROM BANK WHERE X_I>6"_s);
        if (onCommon(u"SELECT X_I FROM BANK WHERE X_I=5"_s).isEmpty())
            onCommon(u"SET IDENTITY_INSERT BANK ON INSERT INTO BANK (X_I, Nr_banku) VALUES (5, '20301005') "
                     u"SET IDENTITY_INSERT BANK OFF"_s);
        byAnother(u"UPDATE BANK SET Swift='S', Nazwa='M'+CAST(X_I AS varchar(5))"_s);
        TableRequery(banks);
        narrow();
        ASSERT_TRUE(succeeded(TableOrder(banks, order)));

        const auto &[begin, hasEnded, step] = way;
        QStringList keys;
        for (begin(banks); !hasEnded(banks) && keys.size() < 20; step(banks)) {
            keys += textIn(banks, u"X_I");
            if (keys.size() == 3)
                atThird();
            ASSERT_TRUE(succeeded(rename(int(keys.size()))));
        }
        EXPECT_EQ(keys.join(u','), met);
    }
    QStringList names = walk(banks, u"Nazwa").split(u',');
    EXPECT_TRUE(std::ranges::is_sorted(names)) << "the next walk goes by the new names";
}

TEST_F(HostWhoWalks, TurnsRoundAndDeletesInTheSameOrder) {
    ASSERT_TRUE(succeeded(TableOrder(banks, u"Nazwa")));
    TableFirst(banks);
    for (int number = 1; number <= 3; ++number, TableNext(banks))
        ASSERT_TRUE(succeeded(rename(number)));
    EXPECT_EQ(textIn(banks, u"X_I"), u"4"_s);
    ASSERT_TRUE(succeeded(TableDelete(banks)));
    EXPECT_EQ(textIn(banks, u"X_I"), u"5"_s);
    for (const QString &key : {u"3"_s, u"2"_s, u"1"_s}) {
        TablePrior(banks);
        EXPECT_EQ(textIn(banks, u"X_I"), key);
    }
    TablePrior(banks);
    EXPECT_TRUE(TableBOF(banks));
}
