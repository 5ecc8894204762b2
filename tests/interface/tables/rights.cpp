#include "interface/table_host.h"

using namespace Qt::StringLiterals;

namespace {

// The administrator gives a new group its rights on the banks; then its member EWA works.
class RestrictedUser : public HostWithBanks {
protected:
    // The columns of TBRIGHTS that are true; the other rights on the table are taken away.
    void workWith(const QStringList &granted, const char16_t *filter = u"") {
        const int groups = OpenTable(u"GRUPY PRAW DOSTĘPU", false);
        ASSERT_TRUE(succeeded(TableInsert(groups) && SetTableFieldAsString(groups, u"NAZWA", u"Kadry") &&
                              TablePost(groups)));
        const int group = GetTableFieldAsInteger(groups, u"X_I");
        const int rights = OpenTableEx(u"PRAWA DOSTĘPU", false, u"");
        ASSERT_TRUE(
            succeeded(TableLocate(rights, u"TABLENAME", variant(u"BANKI"), false) && TableEdit(rights)));
        for (const QString &right : {u"F6"_s, u"F7"_s, u"F8"_s, u"F6A"_s, u"F8A"_s})
            SetTableFieldAsBoolean(rights, wide(right), granted.contains(right));
        SetTableFieldAsInteger(rights, u"F", *filter ? 1 : 0);
        SetTableFieldAsString(rights, u"FILTR", filter);
        ASSERT_TRUE(succeeded(TablePost(rights)));
        onCommon(u"INSERT INTO FDRIGHTS (X_I_TABLE, FIELDNAME, KIND) VALUES (%1, 'Nazwa', 0), (%1, "
                 u"'Nr_banku', 1), "
                 u"(%1, 'Swift', 2)"_s.arg(GetTableFieldAsInteger(rights, u"X_I")));
        onCommon(
            u"INSERT INTO USERS (X_I, Nazwa, Haslo, X_IRights) VALUES (7, 'EWA', 'tajne', %1)"_s.arg(group));

        ApiFinalize();
        ASSERT_TRUE(succeeded(connect() && LoginUser(u"EWA", u"tajne") && ConnectDaneX(1)));
        banks = OpenTable(u"BANKI", false);
    }
};

} // namespace

TEST_F(RestrictedUser, SeesHisRowsAndChangesNone) {
    workWith({}, u"[Nazwa]='Miejski'");
    EXPECT_EQ(walk(banks, u"Nr_banku"), u"1140,1160"_s);
    TableFilter(banks, u"", u"[X_I]=1 OR [X_I]=2");
    EXPECT_EQ(walk(banks, u"Nr_banku"), u"1140"_s);

    EXPECT_TRUE(refusedWith(TableCanInsert(banks), u"Nie masz praw do tworzenia nowych pozycji (BANKI)"_s));
    EXPECT_TRUE(refusedWith(TableCanEdit(banks), u"Nie masz praw do poprawiania (BANKI)"_s));
    EXPECT_TRUE(refusedWith(TableCanDelete(banks), u"Nie masz praw do usuwania (BANKI)"_s));
    EXPECT_TRUE(refusedWith(TableInsert(banks), u"Nie masz praw do tworzenia nowych pozycji (BANKI)"_s));
    EXPECT_TRUE(refusedWith(TableDelete(banks), u"Nie masz praw do usuwania (BANKI)"_s));
    EXPECT_TRUE(refusedWith(TableEdit(banks), u"Nie masz praw do poprawiania (BANKI)"_s));
    SetTableLFormHandle(banks, 1);
    EXPECT_TRUE(refusedWith(TableEdit(banks), u"Nie masz praw do poprawiania (BANKI)"_s));
    EXPECT_EQ(TableState(banks), 1);
}

TEST_F(RestrictedUser, ChangesOnlyHisOwnRowsAndColumns) {
    workWith({u"F6"_s, u"F7"_s, u"F8"_s});
    EXPECT_TRUE(
        refusedWith(TableCanDelete(banks),
                    u"Nie masz praw do usuwania pozycji utworzonej przez innego użytkownika (BANKI)"_s));
    EXPECT_FALSE(TableCanEdit(banks));
    EXPECT_TRUE(TableCanInsert(banks)); // leaves the older reason
    EXPECT_EQ(lastError(),
              u"Nie masz praw do poprawiania pozycji utworzonej przez innego użytkownika (BANKI)"_s);

    ASSERT_TRUE(succeeded(TableInsert(banks) && SetTableFieldAsString(banks, u"Nazwa", u"Swift")));
    for (const char16_t *field : {u"Nr_banku", u"Swift"}) {
        const QString reason = u"Nie masz praw do zmiany pola %1 w tabeli BANKI"_s.arg(field);
        EXPECT_TRUE(refusedWith(SetTableFieldAsInteger(banks, field, 1), reason));
        EXPECT_TRUE(refusedWith(SetTableFieldAsBytes(banks, field, "1"), reason));
        EXPECT_FALSE(SetTableFieldAsString(banks, field, u"1") || SetTableFieldClear(banks, field) ||
                     SetTableFieldFromFile(banks, field, u""));
    }
    SetTableFieldAsBoolean(banks, u"Zagr", true); // needs no number
    EXPECT_TRUE(succeeded(TablePost(banks)));
    EXPECT_TRUE(succeeded(TableCanEdit(banks) && TableCanDelete(banks)));
    EXPECT_THAT(onCommon(u"SELECT Nazwa, Nr_banku, Swift FROM BANK WHERE X_F7=7"_s),
                testing::ElementsAre(u"Swift||"_s));
}

TEST_F(RestrictedUser, ReadsWhyHeChangesNoOtherUser) {
    workWith({});
    const int users = OpenTable(u"UŻYTKOWNICY", false);
    ASSERT_TRUE(succeeded(TableLocate(users, u"Nazwa", variant(u"ADMIN"), false)));
    EXPECT_TRUE(
        refusedWith(TableInsert(users), u"Nie masz praw do tworzenia nowych pozycji (UŻYTKOWNICY)"_s));
    EXPECT_TRUE(refusedWith(TableEdit(users), u"Nie masz praw do poprawiania (UŻYTKOWNICY)"_s));
}

TEST_F(RestrictedUser, LearnsNothingOfAHiddenColumn) {
    workWith({});
    const int firms = OpenTable(u"FIRMY", false);
    const std::function<void()> attempts[] = {
        [&] { EXPECT_EQ(textIn(banks, u"swift"), QString()); },
        [&] { EXPECT_EQ(textOf(GetTableFieldAsDecodedString, banks, u"Swift"), QString()); },
        [&] { EXPECT_FALSE(GetTableFieldIsNull(banks, u"Swift")); },
        [&] { EXPECT_FALSE(GetTableFieldAsBytes(banks, u"Swift", QByteArray(20, 0).data())); },
        [&] { EXPECT_FALSE(TableLocate(banks, u"Swift", variant(u"SL"), false)); },
        [&] { EXPECT_FALSE(TableOrder(banks, u"Nazwa;[SWIFT] DESC")); },
        [&] { EXPECT_EQ(textOf(TableParseUserObject, banks, u"{#Swift}"), QString()); },
        [&] { EXPECT_EQ(textOf(TableParseUserObject, firms, u"{banki.$Swift}"), QString()); },
        [&] { TableFilter(banks, u"Swift = 'SL'", u""); },
        [&] { TableFilter(banks, u"", u"/* ' */ BANK.\"Swift\" LIKE 'S%'"); },
        [&] { TableFilter(firms, u"", u"[Nazwa]={BANKI.Swift}"); },
        [&] { EXPECT_EQ(OpenTableEx(u"BANKI", false, u"[Swift]='SL'"), 0); },
        [&] { TableClose(banks), TableLocate(banks, u"Swift", variant(u"SL"), false); },
    };
    for (const auto &attempt : attempts) {
        attempt();
        EXPECT_THAT(lastError().toStdString(),
                    testing::HasSubstr("Nie masz praw do odczytu pola Swift w tabeli BANKI"))
            << "attempt " << &attempt - attempts;
    }
    TableFilter(banks, u"", u"[Nazwa]<>'Swift'");
    EXPECT_EQ(walk(banks, u"Nr_banku"), u"1050,1140,2030,1160"_s);
}
