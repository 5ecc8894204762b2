/*
 * Takes whole sessions through the two other kinds of server: adding and removing a firm, master
 * and detail rows, settings, rights, long Polish and coded texts, opening the registered tables
 * and logging in a further user. Each test runs once for DB2 and once for Oracle. The fixture
 * writes the kind into the settings before the session starts, and the tests then use the same
 * global modules and tables as the program. Their SQL is written once for both kinds, with
 * bracketed names and True. Rows changed by direct SQL are seen by a table only after it is opened
 * again.
 */
#include "benefits/benefits_module.h"
#include "foundation/sql_helpers.h"
#include "hr/administration_module.h"
#include "legacy/earlier.h"
#include "legacy/foreign_server.h"
#include "main/data.h"
#include "main/r_data.h"
#include "modules/session.h"
#include "personnel/personnel_module.h"
#include "platform/system/settings_file.h"
#include "tables/description/table_data.h"
#include "tables/field_crypt.h"
#include "tables/select/lookup_queries.h"

#include <QScopedValueRollback>

using namespace Qt::StringLiterals;
using namespace MainVar;

namespace {

// ADMIN at work in the first firm, whose databases lie on DB2 (2) or on Oracle (3).
class OtherServers : public Earlier<Session>, public testing::WithParamInterface<int> {
protected:
    // The test framework calls SetUp only after the constructors, so whatever the session opens
    // there finds the kind already written.
    OtherServers() {
        SettingsFile(installation.folder() + u"/Dididiz.ini"_s)
            .writeInteger(u"Baza danych"_s, u"Rodzaj"_s, GetParam());
    }

    // The true chooses the database common to all firms; the tests pass false where they mean that
    // of the current firm.
    static void onCommon(const QString &sql) { ExecQuery(sql, true, 60); }

    // Being a member of the derived class, it is destroyed before the installation in whose folder
    // it works.
    ForeignInstallation foreign{GetParam(), installation.folder()};
};

} // namespace

INSTANTIATE_TEST_SUITE_P(Kinds, OtherServers, testing::Values(2, 3));

TEST_P(OtherServers, ServeAHostFromTheLoginToADetail) {
    // Firm 2 is added below and then connected to, so on DB2 its database has to stand before
    // that.
    if (GetParam() == 2) // there the site makes it
        installation.createDatabase(u"Kadry_dane_2"_s);
    RADOTable &firms = *DM->FirmT;
    firms.Append();
    firms[u"Nazwa"].SetAsString(u"Nowa"_s);
    firms.Post();
    // The new firm has to be number 2, since the database made above, the connection and the later
    // deletion all use that number.
    ASSERT_EQ(firms[u"X_I"].AsInteger(), 2);
    ASSERT_TRUE(RApi::ConnectDaneX(2)) << mainLastError.toStdString();

    RADOTable &sets = *BDM->ZestawyKwalifikacjiT, &skills = *BDM->ZK_KwalifikacjeT;
    sets.Reopen();
    skills.Reopen();
    // Each set is posted before its skill is appended, because the skill belongs to the set that
    // is current at that moment. Both sets get skill 7.
    for (const QString &name : {u"Biuro"_s, u"Hala"_s}) {
        sets.Append();
        sets[u"Nazwa"].SetAsString(name);
        sets.Post();
        skills.Append();
        skills[u"X_IKwalifikacji"].SetAsInteger(7);
        skills.Post();
    }
    sets.First();
    sets.Edit();
    sets[u"Nazwa"].SetAsString(u"Dział"_s);
    sets.Post();
    // Two skills exist by now, but the detail shows only the one of the first set.
    EXPECT_EQ(skills.RecordCount(), 1);
    skills.Edit();
    skills[u"X_IKwalifikacji"].SetAsInteger(8);
    skills.Post();
    sets.Last();
    // The skill of "Hala" goes before the set itself. What remains is the renamed first set with
    // its skill 8, which shows that neither the edit nor the deletions touched the wrong set.
    skills.Delete();
    sets.Delete();
    sets.ForceReopen();
    EXPECT_EQ(sets.RecordCount(), 1);
    EXPECT_EQ(sets[u"Nazwa"].AsString(), u"Dział");
    EXPECT_EQ(skills[u"X_IKwalifikacji"].AsInteger(), 8);

    // The apostrophe and the quotation marks would end a literal early if the text were put into a
    // statement as it is.
    DM->WriteProgramIniString(u"Sekcja"_s, u"Klucz"_s, u"d'Arc \"True\""_s);
    EXPECT_EQ(DM->ReadProgramIniString(u"Sekcja"_s, u"Klucz"_s, {}), u"d'Arc \"True\"");
    DM->WriteProgramIniString(u"Sekcja"_s, u"Liczba"_s, u"12"_s);
    EXPECT_EQ(DM->ReadProgramIniInt(u"Sekcja"_s, u"Liczba"_s, 0), 12) << "whatever it was written as";

    // The session goes back to firm 1 first, so that the firm being deleted is not the one in use.
    ASSERT_TRUE(RApi::ConnectDaneX(1));
    firms.Locate(u"X_I"_s, 2);
    firms.Delete();
    EXPECT_EQ(firms.RecordCount(), 1);
    EXPECT_EQ(DM->DaneXExists(2), GetParam() == 2) << "a DB2 database has another name here";
}

TEST_P(OtherServers, CountFindAndDeleteRows) {
    onCommon(u"INSERT INTO BANK ([Nazwa], [Nr_banku]) VALUES ('A', '1')"_s);
    onCommon(u"INSERT INTO BANK ([Nazwa], [Nr_banku]) VALUES ('B', '2')"_s);
    RADOTable &banks = *DM->BankT;
    banks.Reopen();
    EXPECT_EQ(banks.P_RecordCount(), 2);
    EXPECT_TRUE(banks.FirstRecord());
    // The cursor stands on the first of two rows, so the answer for the last one is no.
    EXPECT_FALSE(banks.LastRecord());
    EXPECT_EQ(banks.GetLookup(u"Nazwa"_s, u"B"_s, u"Nr_banku"_s), Variant(u"2"_s));
    banks.SetStringField(u"Nr_banku"_s, u"d'Arc"_s);
    banks._Requery(false, true, true);
    EXPECT_EQ(banks[u"Nr_banku"].AsString(), u"d'Arc");
    banks.SelectAllRecords();
    EXPECT_EQ(banks.SelectedRecordCount(), 2);
    banks.UnSelectAllRecords();
    // No row is selected any more, and the call then empties the whole table.
    EXPECT_TRUE(banks.DeleteRecords());
    EXPECT_TRUE(banks.IsEmpty());

    RADOTable &features = *BDM->CechyT;
    features.Reopen();
    for (const QString &name : {u"A"_s, u"C"_s}) {
        features.Append();
        features[u"Nazwa"].SetAsString(name);
        features.Post();
    }
    // The rows need their numbers in X_J before the table is sorted by them. "B" then takes 2
    // between "A" and "C", and "C" ends with 3.
    features.CheckJIndex({});
    features.SetSort(u"X_J"_s);
    features.First();
    features.Insert(); // after the first row
    features[u"Nazwa"].SetAsString(u"B"_s);
    features.Post();
    QString order;
    for (features.First(); !features.Eof(); features.Next())
        order += features[u"Nazwa"].AsString() + features[u"X_J"].AsString();
    EXPECT_EQ(order, u"A1B2C3");

    // A rule that begins a transaction around posts gets none.
    banks.SetTrans(tsOps::tsBegin);
    EXPECT_FALSE(mainBinConnection->InTransaction());
}

TEST_P(OtherServers, LogTheTablesThatTheRightsName) {
    // Rights 1 may have changes to BANKI logged. The lookup below is given the same two values,
    // first the number of the rights and then the table.
    onCommon(u"INSERT INTO TBRIGHTS ([X_I_WZOR], [TABLENAME], [W]) VALUES (1, 'BANKI', True)"_s);
    EXPECT_TRUE(askLookupQuery(*mainLQW, {1, u"BANKI"_s}));
    DM->FirmT->Reopen();
    DM->FirmT->Edit();
    DM->FirmT[u"LocalDef"].SetValue(true);
    DM->FirmT->Post();
    // The field was set to true, and a comparison with 1 has to find it whatever number the server
    // keeps for true.
    EXPECT_FALSE(ParseSQL(u"SELECT [X_I] FROM FIRM WHERE [LocalDef]=1"_s, true, 60)->IsEmpty());
}

// They count bytes, of which each of these letters takes two.
TEST_P(OtherServers, KeepAnEmployeesPolishTextsInTheirDeclaredLength) {
    const QScopedValueRollback complete(NoCreate, true);
    RADOTable &people = *PDM->PracownikT;
    people.Reopen();
    people.Append();
    // Every declared text column that has a writable field is filled to its last letter, so a
    // column made too short on the server makes the post fail.
    for (const tables::Field &column : tables::columnsOf(*tables::findTable(people.TableName)))
        if (TField *field = people.FindField(column.name.toString());
            field && column.type == tables::Type::string && !field->ReadOnly) {
            EXPECT_EQ(field->Size, tables::sizeOf(column)) << field->FieldName.toStdString();
            // The rules of the fields would reject or change such a filling, and only the lengths
            // matter here.
            field->OnValidate = field->OnChange = nullptr;
            field->SetAsString(QString(field->Size, u'ż'));
        }
    // Cleared first, so that any text found afterwards comes from this post.
    mainLastError.clear();
    people.Post();
    EXPECT_EQ(mainLastError, u"");
    people.ForceReopen();
    people.Last();
    EXPECT_EQ(people[u"Nazwisko"].AsString(), QString(people[u"Nazwisko"].Size, u'ż'));
    ZDM->BoT->Reopen();
    EXPECT_NO_THROW(ZDM->BoT->Append()) << "DB2 shows all months, whatever the balance's date";
}

TEST_P(OtherServers, KeepCodedTextsInTheirDeclaredLength) {
    setFieldKey(QByteArray(128, 'k'));
    // The key holds for the whole program. It is taken away even when the test ends early, or
    // later tests would read and write coded texts.
    const Finally plain([] { setFieldKey({}); });
    RADOTable &people = *PDM->PracownikT;
    people.EncryptFieldsLength(); // as each opening does
    const QScopedValueRollback complete(NoCreate, true);
    people.Reopen();
    people.Append();
    // The width counts letters of the plain text. The stored code is longer by codedTextGrowth,
    // which the column has to hold as well.
    const QString surname(people[u"Nazwisko"].DisplayWidth(), u'ż');
    people[u"Nazwisko"].SetAsString(surname);
    people[u"Imie"].SetAsString(u"Ewa"_s);
    mainLastError.clear();
    people.Post();
    EXPECT_EQ(mainLastError, u"");
    people.ForceReopen();
    people.Last();
    EXPECT_EQ(people[u"Nazwisko"].AsString(), surname);
    setFieldKey(
        {}); // which shows it as it is stored. LEN leaves out blanks at the end, and a code may be one.
    // The newest row comes first, and that is the one just posted.
    const auto stored = ParseSQL(u"SELECT [Nazwisko] FROM PRACOWNK ORDER BY [X_I] DESC"_s, false, 60);
    EXPECT_EQ(stored->Fields().front()->AsString().size(), surname.size() + codedTextGrowth);
}

TEST_P(OtherServers, OpenEveryTable) {
    const QScopedValueRollback complete(NoCreate, true); // asking for each column takes long here
    const std::vector<RADOTable *> tables = RADOTable::all();
    // An empty list would let the loop below pass without opening anything.
    EXPECT_GT(tables.size(), 300);
    for (RADOTable *table : tables) {
        if (table->TableName.isEmpty())
            continue;
        EXPECT_NO_THROW(table->Reopen(); table->FirstRecord()) << table->Name.toStdString();
        // Tables kept in memory may stay closed; the others have to be open by now.
        EXPECT_TRUE(table->Active() || table->InMemory) << table->Name.toStdString();
    }
}

TEST_P(OtherServers, AdmitAFurtherUser) {
    DM->UserT->Reopen();
    DM->UserT->Append();
    DM->UserT[u"Nazwa"].SetAsString(u"EWA"_s);
    DM->UserT[u"X_IRights"].SetAsInteger(2);
    DM->UserT[u"Haslo"].SetText(u"Tajne#124"_s);
    DM->UserT->Post();
    EXPECT_FALSE(DM->CheckIfUserBlocked(2));
    // From here on EWA is the current user, so mainUserIde in the statements below is hers.
    EXPECT_TRUE(RApi::LoginUser(u"EWA"_s, u"Tajne#124"_s)) << mainLastError.toStdString();
    EXPECT_TRUE(RApi::ConnectDaneX(1)) << mainLastError.toStdString();

    // One whose rights reach to the employees below his own
    onCommon(u"UPDATE RIGHTS SET [GO_PR_FILTR]=True, [GO_PR_FILTR_POZ]=2 WHERE [X_I]=2"_s);
    onCommon(
        u"INSERT INTO USERPRAC ([X_IFirma], [X_IUser], [X_IPracownik]) VALUES (1, %1, 5)"_s.arg(mainUserIde));
    // EWA is tied to employee 5 in firm 1, and this new employee has 5 as his superior. The list
    // of employees below her own must therefore hold just his number.
    ExecQuery(u"INSERT INTO PRACOWNK ([X_IPrzelozony]) VALUES (5)"_s, false, 60);
    // The rights were changed by direct SQL, so the table has to fetch them again before
    // CheckUserRights works from it.
    RDM->RightsT->ForceReopen();
    DM->CheckUserRights();
    EXPECT_EQ(mainUserSuperiorList,
              ParseSQL(u"SELECT [X_I] FROM PRACOWNK WHERE [X_IPrzelozony]=5"_s, false, 60)
                  ->Fields()
                  .front()
                  ->AsString());
    EXPECT_NE(mainUserSuperiorList, u"-1");
}
