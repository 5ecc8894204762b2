#include "foundation/lib_codes.h"
#include "main/firms/firm_defaults.h"
#include "main/firms/working_period.h"
#include "main/listening_sibling.h"
#include "main/row_entry.h"
#include "platform/ado/ado_dataset.h"
#include "platform/system/window_messages.h"

#include <QScopedValueRollback>

using namespace Qt::StringLiterals;
using namespace MainVar;
using testing::ElementsAre;
using testing::IsEmpty;

namespace {

class FirmRows : public ConnectedModules {
protected:
    static RADOTable &firms() { return *DM->FirmT; }
    static QStringList tableLocks() { return rowsOf(u"SELECT [X_TABLENAME] FROM LOCKS WHERE [X_IDE]=-1"_s); }
};

} // namespace

TEST_F(FirmRows, ANewFirmGetsNumberDatabaseAccountAndDefaults) {
    connectCompany();
    DM->MailBookT->Reopen();
    onCommon(u"INSERT INTO FIRM ([X_I],[Nazwa]) VALUES (3,'Trzecia')"_s);
    onCommon(u"INSERT INTO VERS ([X_TABLENAME],[X_FIRMIDE]) VALUES ('PracownikT',2)"_s);
    createDatabase(u"Kadry_dane_2"_s);
    runScript(u"Kadry_dane_2"_s, u"CREATE TABLE LEFTOVER (A int)"_s);

    firms().Insert();
    EXPECT_THAT(tableLocks(), ElementsAre(u"FIRM"_s));
    DM->FirstFreeIde = 1; // as by a user who is inserted meanwhile
    enter(firms(), {{u"Nazwa", u"Druga"}, {u"Email", u"biuro@druga.example"}});
    firms().Post();

    EXPECT_EQ(valuesOf(firms(), {u"X_I", u"Katalog", u"NazwaPelna", u"NazwaPelnaPIT", u"Kraj", u"Ksiegowosc",
                                 u"RodzajPodatnika", u"X_ExportDok", u"Proc_chor", u"FirstPoz", u"srUkladNr",
                                 u"Aktywna", u"EnableVat"}),
              u"2|DANE.2|Druga|Druga|Polska|4|2|1|80|1|[KST]/[SG]/[NNNN]|True|True"_s);
    EXPECT_TRUE(TableExists(u"PRACOWNK"_s, true, u"Kadry_dane_2"_s));
    EXPECT_FALSE(TableExists(u"LEFTOVER"_s, true, u"Kadry_dane_2"_s));
    EXPECT_THAT(rowsOf(u"SELECT [X_IFirma],[Nazwa],[Domyslny] FROM BANKACC ORDER BY [X_I]"_s),
                ElementsAre(u"1|Główny|True"_s, u"2|Główny|True"_s));
    EXPECT_THAT(rowsOf(u"SELECT [X_TABLENAME] FROM VERS WHERE [X_FIRMIDE]=2"_s), IsEmpty());
    EXPECT_THAT(rowsOf(u"SELECT [X_IREC],[ADRES] FROM MAILBOOK"_s, false),
                ElementsAre(u"2|biuro@druga.example"_s));
    EXPECT_THAT(tableLocks(), IsEmpty());
    EXPECT_EQ(mainDaneXCount, 3);
    EXPECT_EQ(DM->LkFirmT->RecordCount(), 3);

    firms().Insert();
    firms().Cancel();
    EXPECT_THAT(tableLocks(), IsEmpty());
}

TEST_F(FirmRows, ANumberTakenMeanwhileCostsNobodyHisDatabase) {
    firms().Open();
    firms().Insert();
    enter(firms(), {{u"Nazwa", u"Moja"}});
    onCommon(u"INSERT INTO FIRM ([X_I],[Nazwa]) VALUES (2,'Cudza')"_s);
    createDatabase(u"Kadry_dane_2"_s);
    runScript(u"Kadry_dane_2"_s, u"CREATE TABLE THEIRS (A int)"_s);
    firms().Post();
    EXPECT_EQ(valuesOf(firms(), {u"X_I", u"Katalog"}), u"3|DANE.3"_s);
    EXPECT_TRUE(TableExists(u"THEIRS"_s, true, u"Kadry_dane_2"_s));
    EXPECT_THAT(rowsOf(u"SELECT [X_IFirma] FROM BANKACC ORDER BY [X_I]"_s), ElementsAre(u"1"_s, u"3"_s));
}

TEST_F(FirmRows, OnlyATableThatIsReallyEmptyGetsAFirstFirm) {
    firms().RFilter = u"[X_I]=99"_s;
    firms().Open();
    EXPECT_THAT(rowsOf(u"SELECT [Nazwa] FROM FIRM"_s), ElementsAre(Installation::firmName.toString()));
    EXPECT_EQ(mainDaneXCount, 1);

    firms().Close();
    firms().RFilter.clear();
    onCommon(u"DELETE FROM FIRM"_s);
    firms().Open();
    EXPECT_EQ(valuesOf(firms(), {u"X_I", u"Nazwa"}), u"1|Nazwa Twojej Firmy"_s);
    EXPECT_TRUE(DM->DaneXExists(1));

    runScript(u"Kadry_dane_1"_s, u"INSERT INTO PRACOWNK ([Nazwisko],[Imie]) VALUES ('Żak','Ewa')"_s);
    firms().Close();
    onCommon(u"DELETE FROM FIRM"_s);
    firms().Open();
    EXPECT_TRUE(holdsEmployees(u"Kadry_dane_1"_s));
    EXPECT_EQ(mainDaneXCount, 0);
}

TEST_F(FirmRows, ANewFirmInheritsNothingFromOneThatWasGivenUp) {
    firms().Open();
    addRow(*DM->OwnerT, {{u"Nazwisko", u"Zostaje"}});
    firms().Insert();
    enter(firms(), {{u"Nazwa", u"Niedoszła"}});
    addRow(*DM->OwnerT, {{u"Nazwisko", u"Obcy"}});
    addRow(*DM->BankAccT, {{u"Nazwa", u"Obcy"}});
    firms().Cancel();
    onCommon(u"INSERT INTO USERPRAC ([X_IUser],[X_IPracownik],[X_IFirma]) VALUES (7,1,1),(7,1,2)"_s);
    onCommon(u"INSERT INTO DBASEINIT ([X_IUSER],[TYPE],[SECTION],[KEY],[VALUE]) VALUES "
             u"(0,3,'Płace/2','G','Tak'),(0,3,'Płace/12','G','Tak'),(200000002,1,'A','B','1'),"
             u"(0,3,'F2Ewidencje','checkUrlopy','Tak'),(0,3,'F12Ewidencje','checkUrlopy','Tak')"_s);
    onCommon(u"INSERT INTO LOCKS ([X_IDE],[X_TABLENAME],[X_IUSER],[X_FIRMIDE]) VALUES (5,'LISTA',7,2); "
             u"INSERT INTO SERVER ([OPIS],[X_I_FIRMA]) VALUES ('Obce',2),('Własne',1); "
             u"INSERT INTO SRV_PRINT ([X_ITRANS]) SELECT [X_I] FROM SERVER"_s);

    EXPECT_EQ(addRow(firms(), {{u"Nazwa", u"Druga"}}), 2);
    EXPECT_THAT(rowsOf(u"SELECT [X_IFirma] FROM USERPRAC"_s), ElementsAre(u"1"_s));
    EXPECT_THAT(rowsOf(u"SELECT [SECTION] FROM DBASEINIT WHERE [SECTION]='A' OR [SECTION] LIKE 'Płace%' OR "
                       u"[SECTION] LIKE '%Ewidencje'"_s),
                ElementsAre(u"Płace/12"_s, u"F12Ewidencje"_s));
    EXPECT_THAT(rowsOf(u"SELECT [X_TABLENAME] FROM LOCKS"_s), IsEmpty());
    EXPECT_THAT(rowsOf(u"SELECT S.[OPIS] FROM SERVER S JOIN SRV_PRINT P ON P.[X_ITRANS]=S.[X_I]"_s),
                ElementsAre(u"Własne"_s));
    EXPECT_THAT(rowsOf(u"SELECT COUNT(*) FROM SRV_PRINT"_s), ElementsAre(u"1"_s));
    EXPECT_THAT(rowsOf(u"SELECT [X_IFirma],[Nazwa] FROM BANKACC ORDER BY [X_I]"_s),
                ElementsAre(u"1|Główny"_s, u"2|Główny"_s));
    EXPECT_THAT(rowsOf(u"SELECT [Nazwisko] FROM Owners"_s), ElementsAre(u"Zostaje"_s));
    EXPECT_TRUE(DM->OwnerT->IsEmpty());
}

TEST_F(FirmRows, WithItsDetailsDetachedAFirmTouchesNoOtherFirmsRows) {
    firms().Open();
    addRow(*DM->OwnerT, {{u"Nazwisko", u"Zostaje"}});
    firms().DisableMasterDetail = true;
    firms().DisableControls();
    const QString accounts = u"SELECT [X_IFirma],[Domyslny] FROM BANKACC ORDER BY [X_I]"_s;
    addRow(firms(), {{u"Nazwa", u"Druga"}});
    EXPECT_THAT(rowsOf(accounts), ElementsAre(u"1|True"_s, u"2|True"_s));
    firms().Delete();
    EXPECT_THAT(rowsOf(accounts), ElementsAre(u"1|True"_s));
    EXPECT_THAT(rowsOf(u"SELECT [Nazwisko] FROM Owners"_s), ElementsAre(u"Zostaje"_s));
}

TEST_F(FirmRows, AFirmKeepsItsNumber) {
    addRow(firms(), {{u"Nazwa", u"Druga"}});
    firms().Edit();
    EXPECT_EQ(refusalOf(firms(), u"X_I", 2), QString());
    EXPECT_EQ(refusalOf(firms(), u"X_I", 1), u"Nie można zmienić numeru firmy"_s);
    firms().Delete();
    EXPECT_TRUE(DM->DaneXExists(1));
    EXPECT_FALSE(DM->DaneXExists(2));
}

TEST_F(FirmRows, ADeletedFirmTakesEverythingAlongButNotEverybodyMayDeleteIt) {
    const auto deleting = [] { return failureOf([] { firms().Delete(); }); };
    firms().Open();
    EXPECT_EQ(deleting(), AbortException().message()) << "the only firm";
    addRow(*DM->OwnerT, {{u"Nazwisko", u"Zostaje"}});
    connectCompany();
    EXPECT_EQ(deleting(), u"Ta firma jest używana"_s);

    onCommon(u"INSERT INTO FIRM ([X_I],[Nazwa]) VALUES (2,'Druga'); "
             u"INSERT INTO BANKACC ([X_IFirma],[Nazwa]) VALUES (2,'A'),(2,'B'); "
             u"INSERT INTO Owners ([X_IFirma],[Nazwisko]) VALUES (2,'Znika')"_s);
    createDatabase(u"Kadry_dane_2"_s);
    firms().Requery();
    DM->BankAccT->SetFilter(u"Nazwa = 'A'"_s, {});
    const QScopedValueRollback fast(mainFastNavig, true);
    firms().CloseMasterDetail(); // they stay on the first firm
    ASSERT_TRUE(firms().Locate(u"X_I"_s, 2));
    mainUserIde = 2;
    EXPECT_EQ(deleting(), u"Tylko ADMINISTRATOR może usunąć firmę"_s);
    mainUserIde = 1;
    EXPECT_EQ(deleting(), QString());

    EXPECT_FALSE(DM->DaneXExists(2));
    EXPECT_THAT(rowsOf(u"SELECT [X_I] FROM FIRM"_s), ElementsAre(u"1"_s));
    EXPECT_THAT(rowsOf(u"SELECT [Nazwa] FROM BANKACC"_s), ElementsAre(u"Główny"_s));
    EXPECT_THAT(rowsOf(u"SELECT [Nazwisko] FROM Owners"_s), ElementsAre(u"Zostaje"_s));
    EXPECT_EQ(DM->firmaLastNazwa, u"Druga"_s);
    EXPECT_EQ(mainDaneXCount, 1);
}

TEST_F(FirmRows, SiblingProgramsHearOfFirmsAndAccounts) {
    ListeningSibling sibling;
    addRow(firms(), {{u"Nazwa", u"Druga"}}); // its account goes along with it
    changeRow(*DM->BankAccT, {{u"Nazwa", u"Płace"}});
    firms().Delete();
    EXPECT_THAT(sibling.heard, ElementsAre(u"opened"_s, u"firm:"_s, u"account:Główny"_s,
                                           u"account deleted:Płace"_s, u"firm deleted:Druga"_s));
}

TEST_F(FirmRows, FieldsFollowEachOtherAndRefuseWhatIsWrong) {
    connectCompany();
    firms().Edit();
    enter(firms(), {{u"NazwaPelna", u""},
                    {u"Nazwa_1", u"Żuraw"},
                    {u"Nazwa_2", u"sp. z o.o."},
                    {u"Nazwa_2", u"S.A."},
                    {u"Miejscowosc", u"Ełk"},
                    {u"Miejscowosc", u"Olecko"},
                    {u"srPMPK", true},
                    {u"srMPK", false},
                    {u"RodzajPodatnika", 1},
                    {u"EPodpis", 1}});
    EXPECT_EQ(valuesOf(firms(), {u"NazwaPelna", u"Poczta", u"srPMPK"}), u"Żuraw sp. z o.o.|Ełk|False"_s);
    EXPECT_TRUE(DM->Autoryzacja());
    enter(firms(), {{u"RodzajPodatnika", 2}});
    EXPECT_EQ(valuesOf(firms(), {u"EPodpis"}), u"0"_s);

    const struct {
        QStringView field;
        Variant value;
        QStringView refusal;
    } cases[] = {
        {u"NIP", u"526-025-02-75", u"Niepoprawny numer NIP"},
        {u"NIP", u"526-025-02-74", u""},
        {u"PPK", 1.0, u"Podstawowa składka PPK może przyjąć wartość 0.0% lub 1.5%"},
        {u"PPK", 0.0, u""},
        {u"PPK", 1.5, u""},
        {u"PPK_Dod", 2.6, u"Dodatkowa składka PPK nie może być większa niż 2.5%"},
        {u"PPK_Dod", 2.5, u""},
    };
    for (const auto &[field, value, refusal] : cases)
        EXPECT_EQ(refusalOf(firms(), field, value), refusal.toString()) << value.toString().toStdString();

    for (const QStringView secret : {u"HasloPUE", u"EksportPPKHaslo"})
        firms().FieldByName(secret).SetText(u"Żółw7"_s);
    enter(firms(), {{u"NazwaPelna", u""}, {u"LocalDef", true}, {u"KontoZus", u"123"}});
    EXPECT_EQ(failureOf([] { firms().Post(); }), u"Konto ZUS musi się składać z 26 cyfr"_s);
    enter(firms(), {{u"KontoZus", u"55600000020260015260250275"}}); // another NIP: asked about, and accepted
    firms().Post();
    EXPECT_EQ(mainLastError,
              u"Lokalne definicje naliczania będą dostępne dopiero po powtórnym zalogowaniu (Ostrzeżenie)"_s);
    EXPECT_EQ(DM->FirmCfg(u"NazwaPelna"_s), Variant(u"Żuraw\r\nS.A."));
    EXPECT_EQ(firms().FieldByName(u"HasloPUE").Text(), u"Żółw7"_s);
    EXPECT_THAT(rowsOf(u"SELECT [HasloPUE] FROM FIRM UNION ALL SELECT [EksportPPKHaslo] FROM FIRM"_s),
                testing::Each(CodeString(u"Żółw7"_s)));
    EXPECT_TRUE(DM->FirmCfg(u"CloseDate"_s).isNull());
    mainFirmaIde = 7;
    EXPECT_EQ(DM->FirmCfg(u"Nazwa"_s), Variant(QString()));
}

TEST_F(FirmRows, TheWayOfSettlingPpkChangesInItsMonth) {
    connectCompany();
    firms().Edit();
    // With and without PPM: May, June and July 2023, June 2024.
    const auto answers = [](const Entries &entries) {
        enter(firms(), entries);
        QString marks;
        for (const bool PPM : {true, false})
            for (const int months : {-1, 0, 1, 12})
                marks += DM->IsPPKValid(PPM, addMonths(encodeDate(2023, 6, 1), months)) ? u'+' : u'-';
        return marks;
    };
    const Variant june = Variant::dateTime(encodeDate(2023, 6, 15));
    EXPECT_EQ(answers({}), u"----++++"_s);
    EXPECT_EQ(answers({{u"PPKPM", true}}), u"++++----"_s);
    EXPECT_EQ(answers({{u"PPK_D0", june}}), u"--+-+---"_s);
    EXPECT_EQ(answers({{u"PPK_D2", june}}), u"++---++-"_s);
}

TEST_F(FirmRows, AnOlderDatabaseIsBroughtUpOnce) {
    for (const QString &column : {u"RWP"_s, u"PPKPM"_s, u"KontoZus"_s})
        firms().DropField(column, true);
    onCommon(
        u"ALTER TABLE FIRM ALTER COLUMN [FP2] varchar(2); ALTER TABLE FIRM ALTER COLUMN [Email] varchar(30); "
        u"DELETE FROM VERS; DELETE FROM DBASEINIT; UPDATE FIRM SET srONW='071', srNKUP='402'"_s);
    DM->WriteProgramIniBool(u"Zaawansowane"_s, u"PPKPoprzMies"_s, true);
    connectCompany();
    EXPECT_EQ(valuesOf(firms(), {u"RWP", u"PPKPM", u"srWNIPNW", u"srNWNIP", u"srNONW", u"srNWNIPNW"}),
              u"True|True|071|402|402|402"_s);
    EXPECT_THAT(
        rowsOf(u"SELECT length FROM syscolumns WHERE id=object_id('FIRM') AND name IN ('FP2','Email') "
               u"ORDER BY 1"_s),
        ElementsAre(u"3"_s, u"50"_s));

    changeRow(firms(), {{u"srWNIPNW", u"075"}});
    mainFirmIdSection = u"Firma_2"_s;
    firms().ForceReopen();
    EXPECT_EQ(valuesOf(firms(), {u"srWNIPNW"}), u"075"_s);
}

TEST_F(FirmRows, ASiblingsRowGetsTheDefaultsOfTheColumnsThatItHas) {
    TADODataSet row;
    for (const QString &name :
         {u"Ksiegowosc"_s, u"RodzajPodatnika"_s, u"X_ExportDok"_s, u"X_IKraj"_s, u"VS"_s})
        row.AddField(TFieldType::Integer, name);
    row.Open();
    row.Insert();
    const struct {
        QString program;
        Variant books;
        QStringView result;
    } cases[] = {
        {u"Fak"_s, {}, u"0|0|0"}, {u"Fak"_s, 4, u"4|0|1"}, {u"FK"_s, {}, u"4|2|1"},
        {u"FK"_s, 1, u"1|2|0"},   {{}, 1, u"4|2|1"},
    };
    for (const auto &[program, books, result] : cases) {
        enter(row, {{u"Ksiegowosc", books}, {u"RodzajPodatnika", {}}});
        firmaSetCommonFields(row, program);
        EXPECT_EQ(valuesOf(row, {u"Ksiegowosc", u"RodzajPodatnika", u"X_ExportDok"}), result.toString())
            << program.toStdString() << books.toInt();
    }
    enter(row, {{u"VS", 3}});
    firmaSetFKFields(row, true);
    EXPECT_EQ(valuesOf(row, {u"VS", u"X_IKraj"}), u"3|141"_s);
    firmaSetFKFields(row, false);
    EXPECT_EQ(valuesOf(row, {u"VS"}), u"10"_s);
}

TEST_F(FirmRows, TheWorkingPeriodFollowsADateOutsideIt) {
    const QScopedValueRollback begin(mainBeginDate, encodeDate(2024, 1, 1)),
        end(mainEndDate, encodeDate(2024, 1, 31));
    const QScopedValueRollback year(mainActYear), month(mainActMonth);
    std::vector<int> messages;
    DM->PMainHandle =
        registerWindow([&](int message, qint64, qint64) { return messages.emplace_back(message); });
    AdjustMonthAndYear(mainEndDate);
    AdjustMonthAndYear(encodeDate(2024, 2, 10));
    unregisterWindow(DM->PMainHandle);
    EXPECT_THAT(messages, ElementsAre(1083));
    EXPECT_EQ(std::tuple(mainActYear, mainActMonth, mainBeginDate, mainEndDate),
              std::tuple(2024, 2, encodeDate(2024, 2, 1), encodeDate(2024, 2, 29)));
}
