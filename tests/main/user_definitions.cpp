#include "main/row_entry.h"
#include "main/user_definitions/value_lists.h"
#include "platform/system/machine.h"
#include "tables/rado_buffer.h"

#include <QScopedValueRollback>

using namespace Qt::StringLiterals;
using testing::ElementsAre;

TEST(ValueLists, ATextIsFoundAgain) {
    const struct {
        QStringView former, present;
        std::vector<int> places;
    } cases[] = {
        {u"abc", u"ac", {0, -1, 1}},  {u"abc", u"axc", {0, 1, 2}}, {u"abc", u"acx", {0, -1, 1}},
        {u"abc", u"xabc", {1, 2, 3}}, {u"abc", u"cab", {1, 2, 0}}, {u"aab", u"aab", {0, 1, 2}},
        {u"abc", u"", {-1, -1, -1}},  {u"abc", u"xc", {0, -1, 1}}, {u"", u"ab", {}},
    };
    const auto letters = [](QStringView text) {
        QStringList texts;
        for (const QChar letter : text)
            texts += letter;
        return texts;
    };
    for (const auto &[former, present, places] : cases)
        EXPECT_EQ(newPlaces(letters(former), letters(present)), places) << present.toUtf8().toStdString();
}

class Definitions : public ConnectedModules {
protected:
    static Entries aField(const QString &name) {
        return {{u"TABLENAME", u"BANKI"_s}, {u"FIELDNAME", name}, {u"SIZE", 10}};
    }
};

TEST_F(Definitions, OlderDatabasesGetWhatTheyLack) {
    const std::pair<RADOTable *, QStringList> tables[] = {
        {DM->UserFieldsT, {u"X_IModul"_s}},
        {DM->UserTriggersT, {u"X_IModul"_s, u"X_J"_s}},
        {DM->UserViewsT, {}},
        {DM->UserFuncsT, {}},
        {DM->UserTablesT, {u"OPIS"_s, u"X_IModul"_s}},
        {DM->UserModulesT, {}},
        {DM->UserMessagesT, {}},
        {DM->GroupsUserMessagesT, {}},
        {DM->UserActionsT, {u"Trigger"_s, u"DocFile"_s, u"SMS"_s}},
        {DM->UserExportsT, {u"FONTDEF"_s}},
        {DM->AddonsT, {}},
        {DM->ModulesT, {}},
        {DM->ToolsT, {u"Machine"_s}},
        {DM->UserPracT, {}},
    };
    onCommon(u"INSERT INTO USERTRIGGERS ([TABLENAME]) VALUES ('A'), ('B'); "
             u"INSERT INTO OBIEGDOK ([Nazwa]) VALUES ('A'); "
             u"ALTER TABLE USERFIELDS ALTER COLUMN [TABLENAME] varchar(30)"_s);
    for (const auto &[table, laterColumns] : tables) {
        for (const QString &column : laterColumns)
            ASSERT_TRUE(table->DropField(column, true)) << (table->Name + column).toStdString();
        if (laterColumns.isEmpty())
            onCommon(u"DROP TABLE "_s + table->TableName);
    }
    onCommon(u"DELETE FROM VERS"_s);
    for (const auto &[table, laterColumns] : tables) {
        EXPECT_EQ(failureOf([&] {
                      table->Reopen();
                      table->Insert();
                      table->Cancel();
                  }),
                  QString())
            << table->Name.toStdString();
    }
    EXPECT_EQ(DM->UserFieldsT->FieldLength(u"TABLENAME"_s), 40);
    EXPECT_THAT(rowsOf(u"SELECT [X_J] FROM USERTRIGGERS ORDER BY [X_I]"_s), ElementsAre(u"1"_s, u"2"_s));
    EXPECT_THAT(rowsOf(u"SELECT [Trigger] FROM OBIEGDOK"_s), ElementsAre(u"0"_s)); // goes on after a post
}

TEST_F(Definitions, WhatIsIncompleteStaysInEdit) {
    const struct {
        RADOTable *table;
        Entries entries;
        QString refusal;
    } cases[] = {
        {DM->UserFieldsT, {{u"FIELDNAME", u"A"_s}}, u"Nazwa tabeli nie może być pusta"_s},
        {DM->UserFieldsT, aField(u" !"_s), u"Nazwa pola nie może być pusta"_s},
        {DM->UserFieldsT,
         {{u"TABLENAME", u"BANKI"_s}, {u"FIELDNAME", u"A"_s}},
         u"Pole typu \"String\" nie może mieć zerowego rozmiaru"_s},
        {DM->UserTriggersT, {}, u"Nazwa tabeli nie może być pusta"_s},
        {DM->UserViewsT, {}, u"Nazwa widoku nie może być pusta"_s},
        {DM->UserFuncsT, {}, u"Nazwa funkcji nie może być pusta"_s},
        {DM->UserExportsT, {{u"TABLENAME", u"BANKI"_s}}, u"Nazwa eksportu nie może być pusta"_s},
        {DM->UserExportsT, {{u"NAME", u"A"_s}}, u"Nazwa tabeli nie może być pusta"_s},
        {DM->UserTablesT, {{u"NAME", u"A"_s}, {u"TABLENAME", u"! "_s}}, u"Nazwa tabeli nie może być pusta"_s},
        {DM->UserTablesT, {{u"TABLENAME", u"A"_s}}, u"Nazwa nie może być pusta"_s},
        {DM->UserTablesT,
         {{u"NAME", u"A"_s}, {u"TABLENAME", u"!1a"_s}},
         u"Nazwa tabeli nie może zaczynać się od cyfry (1a)"_s},
    };
    for (const auto &[table, entries, refusal] : cases) {
        EXPECT_EQ(failureOf([&] { addRow(*table, entries); }), refusal);
        EXPECT_EQ(table->State(), TDataSetState::Insert) << refusal.toStdString();
        table->Cancel();
    }
}

TEST_F(Definitions, AFieldIsNamedAfterWhatWasTyped) {
    addRow(*DM->UserFieldsT, aField(u"Data ważności!"_s));
    EXPECT_EQ(valuesOf(*DM->UserFieldsT, {u"FIELDNAME", u"DISPLAYLABEL", u"FTRIGGER"}),
              u"Dataważności|Data ważności!|3"_s);
}

TEST_F(Definitions, NamesAreUniqueInAnyLetterCase) {
    const std::pair<RADOTable *, Entries> tables[] = {
        {DM->UserViewsT, {{u"Nazwa", u"Żółty"_s}}},
        {DM->UserFuncsT, {{u"Nazwa", u"Żółty"_s}}},
        {DM->UserTablesT, {{u"NAME", u"Żółty"_s}, {u"TABLENAME", u"Kolory"_s}}},
    };
    for (const auto &[table, entries] : tables) {
        const QStringView name = entries.front().first;
        addRow(*table, entries);
        changeRow(*table, {{name, u"ŻÓŁTY"_s}});
        table->ResetFilter(u"[X_I]=0"_s, {}); // a host sees none of them
        table->Insert();
        EXPECT_EQ(refusalOf(*table, name, u"żółtY"_s), u"Nazwa musi być unikalna (żółtY)"_s);
        table->Cancel();
    }
}

TEST_F(Definitions, ACopyKeepsTheValuesOfItsOriginalButNotItsName) {
    const auto copy = [](RADOTable &table) {
        table.Buffer->SaveRecord();
        table._FromBufInsert = true;
        table.Insert();
    };
    RADOTable &fields = *DM->UserFieldsT, &views = *DM->UserViewsT, &texts = *DM->LangSetT;
    addRow(fields,
           {{u"TABLENAME", u"BANKI"_s}, {u"FIELDNAME", u"Od"_s}, {u"FIELDTYPE", 5}, {u"FTRIGGER", 0}});
    copy(fields);
    changeRow(fields, {{u"FIELDNAME", u"Do"_s}});
    EXPECT_EQ(valuesOf(fields, {u"FIELDNAME", u"FIELDTYPE", u"FTRIGGER"}), u"Do|5|0"_s);

    addRow(views, {{u"Nazwa", u"Premie"_s}, {u"Bin", true}});
    copy(views);
    EXPECT_EQ(failureOf([&] { views.Post(); }), u"Nazwa musi być unikalna (Premie)"_s);
    changeRow(views, {{u"Nazwa", u"Nagrody"_s}});
    EXPECT_EQ(valuesOf(views, {u"Nazwa", u"Bin"}), u"Nagrody|True"_s);

    onCommon(u"INSERT INTO LANGINIT_EN ([ORIGIN],[NATIVE]) VALUES ('Lista','List')"_s);
    texts.Reopen();
    copy(texts);
    texts.Post();
    texts.Delete(); // as it didn't come with the program
    EXPECT_EQ(texts.RecordCount(), 1);
}

// Whichever table opens first, no statement is lost.
class OldDefinitions : public Definitions, public testing::WithParamInterface<bool> {};

TEST_P(OldDefinitions, AreConvertedOnce) {
    onCommon(u"DELETE FROM DBASEINIT; INSERT INTO USERFIELDS ([TABLENAME],[TRIGGER],[DEF]) VALUES "
             u"('BANKI',5,'EXEC:update A'), ('FIRMY',0,'SQL:select 1'), ('FIRMY',0,'[A]+1')"_s);
    RADOTable *tables[] = {DM->UserFieldsT, DM->UserTriggersT};
    if (GetParam())
        std::swap(tables[0], tables[1]);
    for (int opening = 0; opening < 2; ++opening) {
        for (RADOTable *table : tables)
            table->ForceReopen();
        EXPECT_THAT(rowsOf(u"SELECT [DEF],[DEFTYPE] FROM USERFIELDS ORDER BY [X_I]"_s),
                    ElementsAre(u"|"_s, u"select 1|1"_s, u"[A]+1|"_s));
        EXPECT_THAT(rowsOf(u"SELECT [TABLENAME],[TRIGGER],[DEF],[ACTIVE]+0,[TYPE],[X_J] FROM USERTRIGGERS"_s),
                    ElementsAre(u"BANKI|5|update A|1|0|1"_s));
    }
    onCommon(u"UPDATE USERFIELDS SET [DEF]='SQL:later'"_s);
    DM->UserFieldsT->ForceReopen();
    EXPECT_EQ(valuesOf(*DM->UserFieldsT, {u"DEF"}), u"SQL:later"_s);
}

INSTANTIATE_TEST_SUITE_P(TriggersFirst, OldDefinitions, testing::Bool());

TEST_F(Definitions, AUserTableStaysWhileItsFieldsDo) {
    addRow(*DM->UserTablesT, {{u"NAME", u"Okulary"_s}, {u"TABLENAME", u"Okulary do pracy!"_s}});
    EXPECT_EQ(valuesOf(*DM->UserTablesT, {u"TABLENAME"}), u"Okularydopracy"_s);
    addRow(*DM->UserTriggersT, {{u"TABLENAME", u"OKULARY"_s}});
    EXPECT_EQ(failureOf([] { DM->UserTablesT->Delete(); }),
              u"Tabela jest używana w polach lub wyzwalaczach użytkownika"_s);
    DM->UserTriggersT->Delete();
    EXPECT_FALSE(DM->UserTablesChanged);
    addRow(*DM->RightsUserTablesT, {{u"X_I_GRUPY", 1}});
    EXPECT_TRUE(std::exchange(DM->UserTablesChanged, false));
    DM->RightsUserTablesT->Delete();
    EXPECT_TRUE(DM->UserTablesChanged);
    DM->UserTablesT->Delete();
    EXPECT_TRUE(DM->UserTablesT->IsEmpty());
}

TEST_F(Definitions, GroupsAreNotifiedAsSoonAsTheirNotificationIsStored) {
    addRow(*DM->UserMessagesT, {{u"Nazwa", u"Urodziny"_s}});
    EXPECT_EQ(DM->UserMessagesT[u"OneDate"].AsDateTime(), MainVar::mainCurDate + 1);
    addRow(*DM->GroupsUserMessagesT, {{u"X_I_GRUPY", 1}});
    EXPECT_EQ(valuesOf(*DM->GroupsUserMessagesT, {u"X_I_TABLE"}), u"1"_s);
}

TEST_F(Definitions, AnActionTakesOnlyItsOwnStepsAlong) {
    onCommon(u"INSERT INTO OBIEGDOK ([Nazwa]) VALUES ('A'), ('B'); "
             u"INSERT INTO POZOBIEGDOK ([X_IAction]) VALUES (1), (1), (2)"_s);
    onCommon(u"UPDATE FIRM SET [LocalDef]=1"_s);
    connectCompany();
    DM->PozUserActsT->Reopen(); // a host may begin with the steps
    DM->UserActionsT->Reopen();
    ASSERT_TRUE(DM->UserActionsT->Locate(u"X_I"_s, 1));
    DM->UserActionsT->Delete();
    const QString steps = u"SELECT [X_IAction] FROM POZOBIEGDOK ORDER BY [X_I]"_s;
    EXPECT_THAT(rowsOf(steps, false), ElementsAre(u"2"_s));
    EXPECT_THAT(rowsOf(steps), ElementsAre(u"1"_s, u"1"_s, u"2"_s));
}

TEST_F(Definitions, ProgramsWithoutANameDisappear) {
    MainVar::mainUserIde = 7;
    for (RADOTable *programs : {DM->ToolsT, DM->AddonsT}) {
        addRow(*programs, {{u"Nazwa", u"Kalkulator"_s}, {u"Path", u"C:\\kalk.exe"_s}});
        addRow(*programs, {{u"Path", u"C:\\kalk.exe"_s}});
        EXPECT_EQ(programs->RecordCount(), 1) << programs->Name.toStdString();
    }
    EXPECT_EQ(valuesOf(*DM->ToolsT, {u"X_IUser"}), u"7"_s);

    const auto status = [] {
        DM->AddonsT->Requery();
        return DM->AddonsT[u"Uruchomiony"].DisplayText();
    };
    EXPECT_EQ(status(), QString());
    const QScopedValueRollback attached(MainVar::mainAddon,
                                        std::vector<MainVar::TAddon>{{.Path = u"C:\\kalk.exe"_s}});
    EXPECT_EQ(status(), u"Działa"_s);
}

TEST_F(Definitions, OnlyServicesOfThisComputerHaveAState) {
    const auto stateOn = [](const QString &machine) {
        addRow(*DM->ModulesT, {{u"Machine", machine}, {u"Service", u"dadeve-no-such"_s}, {u"Typ", 0}});
        return DM->ModulesT[u"ServiceState"].DisplayText();
    };
    EXPECT_EQ(stateOn(u"ELSEWHERE"_s), u"N/A"_s);
    EXPECT_EQ(stateOn(computerName().toLower()), u"N/A"_s);
}

TEST_F(Definitions, TextsOfTheProgramCannotBeDeletedUntilTheyAreTranslated) {
    onCommon(u"INSERT INTO LANGINIT_EN ([ORIGIN],[NATIVE]) VALUES ('Lista','List')"_s);
    RADOTable &texts = *DM->LangSetT;
    texts.Reopen();
    EXPECT_THROW(texts.Delete(), AbortException);
    changeRow(texts, {{u"GOOGLED", true}});
    EXPECT_EQ(texts[u"CHANGED"].DisplayText(), QString());
    changeRow(texts, {{u"NATIVE", u"Roll"_s}});
    EXPECT_EQ(texts[u"CHANGED"].DisplayText(), u"X"_s);
    texts.Delete();
    addRow(texts, {{u"ORIGIN", u"Premia"_s}});
    EXPECT_EQ(valuesOf(texts, {u"ORIGIN2"}), u"Premia"_s);
    texts.Delete();
    EXPECT_TRUE(texts.IsEmpty());
}

TEST_F(Definitions, EachUserChoosesTheLanguagesOfHisDocuments) {
    onCommon(u"INSERT INTO DOCLANG ([X_IUSER],[X_ILANG]) VALUES (1,0), (2,1)"_s);
    MainVar::mainUserIde = 2;
    addRow(*DM->DocLangT, {{u"DOCNAZWA", u"Umowa"_s}});
    EXPECT_EQ(DM->DocLangT->RecordCount(), 2);
    TField &language = DM->DocLangT[u"X_ILANG"];
    EXPECT_TRUE(language.IsNull());
    DM->DocLangT->Edit();
    language.SetText(u"Angielski"_s);
    EXPECT_EQ(language.AsInteger(), 4);
    language.SetText({});
    EXPECT_TRUE(language.IsNull());
}

TEST_F(Definitions, AUserIsShownAsTheEmployeeThatHeIs) {
    connectCompany();
    onCompany(u"INSERT INTO PRACODAWCY ([Pracodawca]) VALUES ('Filia '); "
              u"INSERT INTO PRACOWNK ([Nazwisko],[Imie],[X_IPracodawcy]) VALUES ('Nowak ','Anna',1)"_s);
    const auto shown = [](const Variant &firm) {
        addRow(*DM->UserPracT, {{u"X_IFirma", firm}, {u"X_IPracownik", 1}});
        return DM->UserPracT[u"PracName"].DisplayText() + u'|' + DM->UserPracT[u"Pracodawca"].DisplayText();
    };
    EXPECT_EQ(shown(1), u"Nowak Anna|Filia"_s);
    EXPECT_EQ(shown(Variant()), u"|"_s);
    EXPECT_EQ(shown(99), u"|"_s); // a firm that is gone
}
