#include "foundation/lib_codes.h"
#include "main/row_entry.h"
#include "main/siblings/sibling_rows.h"
#include "main/synchronisation_module.h"
#include "main/with_users.h"
#include "platform/system/machine.h"

#include <QDir>
#include <QScopedValueRollback>

using namespace Qt::StringLiterals;
using namespace MainVar;
using testing::ElementsAre;
using testing::IsEmpty;

namespace {

// Another installation serves as the bookkeeping program, whose tables are of the same kind.
class Siblings : public WithUsers {
protected:
    void SetUp() override {
        WithUsers::SetUp();
        const QDir books(bookkeeping.folder());
        ASSERT_TRUE(QFile::rename(books.filePath(u"Kadry_bin.db"_s), books.filePath(u"FK_Ksiegi_bin.db"_s)));
        place(u"FK"_s, u"FK"_s, u"Ksiegi"_s, bookkeeping.folder());
        DM->FirmT->Reopen();
        module.emplace();
        connection.ConnectionString = bookkeeping.connectionString(u"FK_Ksiegi_bin"_s);
    }
    void TearDown() override {
        connection.Close();
        module.reset();
        WithUsers::TearDown();
    }

    static void place(const QString &program, const QString &prefix, const QString &database,
                      const QString &server) {
        ExecQuery(u"INSERT INTO ZASync ([ProgramName],[Server],[WinAuth],[User],[Password],[Database],"
                  u"[Prefix]) VALUES (:Program,:Server,0,'sa',:Password,:Database,:Prefix)"_s,
                  {{u"Program"_s, program},
                   {u"Server"_s, server},
                   {u"Password"_s, CodeStringEx(u"Tajne"_s, 50)},
                   {u"Database"_s, database},
                   {u"Prefix"_s, prefix}},
                  true, 60);
    }

    void change(const QString &sql) { connection.Execute(sql); }
    QStringList rowsThere(const QString &select) {
        QStringList rows;
        for (auto query = siblings::openQuery(connection, select, {}); !query->Eof(); query->Next()) {
            QStringList values;
            for (const TField *field : query->Fields())
                values += field->AsString();
            rows += values.join(u'|');
        }
        return rows;
    }
    int counterOf(const QString &table) {
        return rowsThere(u"SELECT MAX([X_LASTREF]) FROM REFS WHERE [X_TABLENAME]='%1'"_s.arg(table))
            .value(0)
            .toInt();
    }

    const Installation bookkeeping;
    TADOConnection connection;
    std::optional<TdtmZASync> module;
};

const QString firmsThere = u"SELECT [X_I],[Nazwa] FROM FIRM ORDER BY [X_I]"_s;
const QString accountsThere = u"SELECT [X_IFirma],[Nazwa],[Konto] FROM BANKACC ORDER BY [X_I]"_s;

} // namespace

TEST_F(Siblings, ANewFirmArrivesWithItsAccountAndStaysWhenDeletedHere) {
    onCommon(u"INSERT INTO URZSKARB ([Nazwa],[CIT],[X_IBank]) VALUES ('US Ełk','123',5)"_s);
    change(u"INSERT INTO URZSKARB ([Nazwa]) VALUES ('US Olecko')"_s);
    const int office = rowsOf(u"SELECT MAX([X_I]) FROM URZSKARB"_s).value(0).toInt();
    const int changes = counterOf(u"FIRM"_s);
    addRow(*DM->FirmT, {{u"Nazwa", u"O'Hara"}, {u"X_IUrzad", office}, {u"Rodzaj_jednostki", 2}});

    EXPECT_THAT(rowsThere(u"SELECT F.[X_I],F.[Nazwa],F.[Rodzaj_jednostki],F.[srUkladNr],U.[Nazwa],U.[CIT],"
                          u"U.[X_IBank] FROM FIRM F JOIN URZSKARB U ON U.[X_I]=F.[X_IUrzad]"_s),
                ElementsAre(u"2|O'Hara|1|[KST]/[SG]/[NNNN]|US Ełk|123|"_s));
    EXPECT_THAT(rowsThere(u"SELECT [X_I],[Nazwa],[Domyslny],[Aktywny],[Pierwszy],[Uklad],[PozwolNaLuki] "
                          u"FROM BANKACC WHERE [X_IFirma]=2"_s),
                ElementsAre(DM->BankAccT[u"X_I"].AsString() + u"|Główny|True|True|1|#/RR|False"_s));
    EXPECT_GT(counterOf(u"FIRM"_s), changes);
    EXPECT_TRUE(mainLastError.isEmpty()) << mainLastError.toStdString();

    DM->FirmT->Delete();
    EXPECT_TRUE(mainLastError.endsWith(
        u"Firma O'HARA nie została automatycznie usunięta z programu ZAFK/ZAKSIEGA (FK_Ksiegi na %1).\r"
        u"Uruchom program ZAFK/ZAKSIEGA i usuń w nim tę firmę. (Ostrzeżenie)"_s.arg(bookkeeping.folder())));
    EXPECT_THAT(rowsThere(firmsThere), ElementsAre(u"1|Żuraw"_s, u"2|O'Hara"_s));
}

TEST_F(Siblings, ANewFirmReachesEachProgramInItsOwnForm) {
    change(u"INSERT INTO ZASync ([ProgramName],[ZAksiega]) VALUES ('FK',1)"_s);
    connection.Close();
    const QDir folder(bookkeeping.folder());
    ASSERT_TRUE(QFile::copy(folder.filePath(u"FK_Ksiegi_bin.db"_s), folder.filePath(u"ZF_Sklep_bin.db"_s)));
    place(u"Fak"_s, u"ZF"_s, u"Sklep"_s, bookkeeping.folder());
    addRow(*DM->FirmT, {{u"Nazwa", u"Druga"}});

    const QString firm = u"SELECT F.[Nazwa],F.[Ksiegowosc],A.[Nazwa] FROM FIRM F JOIN BANKACC A ON "
                         u"A.[X_IFirma]=F.[X_I] WHERE F.[X_I]=2"_s;
    EXPECT_THAT(rowsThere(firm), ElementsAre(u"Druga|0|Główny"_s)) << "simple books";
    connection.Close();
    connection.ConnectionString = bookkeeping.connectionString(u"ZF_Sklep_bin"_s);
    EXPECT_THAT(rowsThere(firm), ElementsAre(u"Druga|4|Główny"_s));
}

TEST_F(Siblings, AFirmIsKnownByItsNumberAndFormerName) {
    changeRow(*DM->FirmT, {{u"Nazwa", u"Bocian"}});
    EXPECT_THAT(rowsThere(firmsThere), ElementsAre(u"1|Bocian"_s));

    change(u"UPDATE FIRM SET [Nazwa]='Czapla'"_s);
    changeRow(*DM->FirmT, {{u"Nazwa", u"Dudek"}});
    EXPECT_THAT(rowsThere(firmsThere), ElementsAre(u"1|Czapla"_s));
    change(u"DELETE FROM FIRM"_s);
    changeRow(*DM->FirmT, {{u"Nazwa", u"Gil"}});
    EXPECT_THAT(rowsThere(firmsThere), IsEmpty()) << "deleted there, and only edited here";

    // Neither the firm nor its account may take the place of another one.
    change(u"INSERT INTO FIRM ([X_I],[Nazwa]) VALUES (2,'Obca'); DELETE FROM BANKACC; "
           u"SET IDENTITY_INSERT BANKACC ON "
           u"INSERT INTO BANKACC ([X_I],[X_IFirma],[Nazwa],[Konto]) VALUES (2,2,'Główny','obce') "
           u"SET IDENTITY_INSERT BANKACC OFF"_s);
    addRow(*DM->FirmT, {{u"Nazwa", u"Druga"}});
    ASSERT_EQ(valuesOf(*DM->BankAccT, {u"X_I", u"X_IFirma"}), u"2|2"_s);
    changeRow(*DM->BankAccT, {{u"Konto", u"94109015220000000052255177"}});
    EXPECT_THAT(rowsThere(firmsThere), ElementsAre(u"2|Obca"_s));
    EXPECT_THAT(rowsThere(accountsThere), ElementsAre(u"2|Główny|obce"_s));
    DM->BankAccT->Delete();
    EXPECT_EQ(mainLastError, QString()) << "nobody is told to delete it there";
}

TEST_F(Siblings, AnAccountKeepsWhatTheSiblingAddedToIt) {
    onCommon(u"INSERT INTO BANK ([Nazwa],[Nr_banku]) VALUES ('Nasz','10901522')"_s);
    change(u"INSERT INTO BANK ([Nazwa],[Nr_banku]) VALUES ('Inny','10200000'),('Ten sam','10901522-')"_s);
    DM->LkBankT->Requery();
    change(u"UPDATE BANKACC SET [Uklad]='#/MM', [X_IRejestru]=7"_s);
    changeRow(*DM->BankAccT, {{u"Nazwa", u"Płace"}, {u"Konto", u"94109015220000000052255177"}});
    const QString accounts =
        u"SELECT A.[Nazwa],A.[Uklad],A.[X_IRejestru],B.[Nazwa] FROM BANKACC A LEFT JOIN BANK B ON "
        u"B.[X_I]=A.[X_IBank] ORDER BY A.[X_I]"_s;
    EXPECT_THAT(rowsThere(accounts), ElementsAre(u"Płace|#/MM|7|Ten sam"_s));

    addRow(*DM->BankAccT, {{u"Nazwa", u"Nowy"}});
    EXPECT_THAT(rowsThere(accounts), ElementsAre(u"Płace|#/MM|7|Ten sam"_s, u"Nowy|#/RR||"_s));
    DM->BankAccT->Delete();
    EXPECT_TRUE(mainLastError.startsWith(u"Rachunek bankowy NOWY nie został automatycznie usunięty"_s));
    EXPECT_EQ(rowsThere(accounts).size(), 2);

    change(u"SET IDENTITY_INSERT BANKACC ON "
           u"INSERT INTO BANKACC ([X_I],[X_IFirma],[Nazwa],[Domyslny]) VALUES (99,5,'Cudzy',1) "
           u"SET IDENTITY_INSERT BANKACC OFF"_s);
    addRow(*DM->BankAccT, {{u"Nazwa", u"Główny"}, {u"Domyslny", true}});
    EXPECT_THAT(rowsThere(u"SELECT [Nazwa] FROM BANKACC WHERE [Domyslny]=1 ORDER BY [X_IFirma]"_s),
                ElementsAre(u"Główny"_s, u"Cudzy"_s));
}

TEST_F(Siblings, AUserFollowsUnlessHisGroupIsAnotherOneThere) {
    const QString users = u"SELECT [Nazwa],[Email] FROM USERS WHERE [X_I]>1 ORDER BY [X_I]"_s;
    const int group = addGroup(u"Kadry"_s), jan = addUser(u"JAN"_s, u"Kadry");
    EXPECT_THAT(rowsThere(users), ElementsAre(u"JAN|"_s));
    EXPECT_THAT(rowsThere(u"SELECT [NAZWA] FROM RIGHTS WHERE [X_I]=%1"_s.arg(group)),
                ElementsAre(u"Kadry"_s));

    // He works here and not there, or the other way round.
    setColumns(jan, u"X_InUse=1, Machine_Name='TU'"_s);
    DM->UserT->Requery();
    editUser(jan);
    enter(*DM->UserT, {{u"Nazwa", u"JANEK"}, {u"Email", u"jan@example.org"}});
    DM->UserT->Post();
    EXPECT_THAT(
        rowsThere(u"SELECT [Nazwa],[Email],[X_InUse],[Machine_Name] FROM USERS WHERE [X_I]=%1"_s.arg(jan)),
        ElementsAre(u"JANEK|jan@example.org|False|"_s));

    change(u"UPDATE RIGHTS SET [NAZWA]='Magazyn' WHERE [X_I]=%1"_s.arg(group));
    addUser(u"EWA"_s, u"Kadry");
    EXPECT_THAT(rowsThere(users), ElementsAre(u"JANEK|jan@example.org"_s));
}

TEST_F(Siblings, TheAdministratorsPasswordStaysWhileTheSiblingHasAnother) {
    const auto newPassword = [] {
        editUser(1);
        userField(u"Haslo").SetText(u"Nowe#4567"_s);
        const QString failure = failureOf([] { DM->UserT->Post(); });
        DM->UserT->Cancel();
        return failure;
    };
    EXPECT_EQ(newPassword(), aborted);
    module->Synchronizing = true;
    EXPECT_EQ(newPassword(), QString());
}

TEST_F(Siblings, OnlyADatabaseOfTheRightProgramIsUsed) {
    const auto connected = [&](const QString &program) {
        mainLastError.clear();
        module->RefreshConnections();
        return module->GetConnection(program)->Connected();
    };
    const auto setting = [&](const QString &key, int type, const QString &value) {
        change(u"DELETE FROM DBASEINIT WHERE [KEY]='%1' INSERT INTO DBASEINIT "
               u"([X_IUSER],[SECTION],[KEY],[TYPE],[VALUE]) VALUES (0,'Modules','%1',%2,'%3')"_s.arg(
                   key, QString::number(type), value));
    };
    EXPECT_TRUE(connected(u"FK"_s));
    setting(u"Module"_s, 1, u"2"_s);
    EXPECT_TRUE(connected(u"FK"_s)) << "half of the answer is none";
    setting(u"Erp"_s, 3, u"Nie"_s);
    EXPECT_FALSE(connected(u"FK"_s));
    EXPECT_EQ(mainLastError, QString());
    setting(u"Erp"_s, 3, u"Tak"_s);
    EXPECT_TRUE(connected(u"FK"_s));

    place(u"Fak"_s, u"ZF"_s, u"Brak"_s, bookkeeping.folder());
    EXPECT_FALSE(connected(u"Fak"_s));
    EXPECT_EQ(mainLastError,
              u"Nie udało się nawiązać połączenia z programem ZAFAKTURY (ZF_Brak na %1).\r"
              u"Integracja danych nie będzie możliwa. (Ostrzeżenie)"_s.arg(bookkeeping.folder()));
    module->frmZASyncVisible = true;
    EXPECT_FALSE(connected(u"Fak"_s));
    EXPECT_EQ(mainLastError, QString());

    const QScopedValueRollback server(mainSQLServer, bookkeeping.folder()),
        database(mainSQLDatabase, u"FK_Ksiegi"_s);
    EXPECT_FALSE(connected(u"FK"_s)) << "our own, which all programs share";
}

TEST_F(Siblings, TheRowOfThisProgramGoesWhenItNamesAnotherDatabase) {
    const auto kept = [&](const QString &database) {
        place(u"Pla"_s, u"ZP"_s, database, u"(LOCAL)"_s);
        module->RefreshConnections();
        const bool found = !rowsOf(u"SELECT * FROM ZASync WHERE [ProgramName]='Pla'"_s).isEmpty();
        EXPECT_EQ(module->tblZASync->RecordCount(), found ? 2 : 1);
        return found;
    };
    const QScopedValueRollback server(mainSQLServer, computerName().toLower()),
        database(mainSQLDatabase, u"zp_Kadry"_s);
    EXPECT_FALSE(kept(u"Inne"_s));
    EXPECT_TRUE(kept(u"Kadry"_s));
}
