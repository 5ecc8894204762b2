// The documents as rows: what users add, change and delete.

#include "documents/document_settings.h"
#include "documents/documents_module.h"
#include "documents/user_document.h"
#include "main/data.h"
#include "personnel/staff.h"
#include "platform/system/window_messages.h"
#include "tables/quiet_change.h"

#include <QScopedValueRollback>

using namespace Qt::StringLiterals;
using testing::ElementsAre;

namespace {

// The catalogue of such a program has one document.
class Contract final : public TRML {
public:
    Contract() : TRML(41, u"Umowa"_s, u"_um"_s, {.lewy_marg = 15}) {}
    void AddBody() override { Lines += u"<P>#TytułDokumentu#</P>"_s; }
    void DeclareTags() override { AddTag(u"#TytułDokumentu#"_s); }
};

struct DocumentRows : Staff {
    WithFields<RADOTable> documents = nullptr;

    void SetUp() override {
        Staff::SetUp();
        documents = RmlDM->MakietyT;
        startAgain();
    }

    void startAgain() {
        documents->Close();
        RmlDM->forgetDocuments();
        RmlDM->AddToCollection(ctFirma, {ctlDoc, ctlData});
        RmlDM->Add(TRML::Create<Contract>());
        RmlDM->CreateUserDefinedObjects();
        documents->Reopen();
    }

    int addDocument(const QString &name) {
        add(*documents, {{u"Dokument", name}});
        return documents[u"X_NrDokumentu"].AsInteger();
    }

    QStringList listed() {
        QStringList rows;
        for (documents->First(); !documents->Eof(); documents->Next())
            rows += u"%1 %2 %3 %4"_s.arg(documents[u"X_Index"].AsInteger())
                        .arg(documents[u"X_NrDokumentu"].AsInteger())
                        .arg(documents[u"Dokument"].AsString(), documents[u"Makieta"].AsString());
        return rows;
    }
};

TEST_F(DocumentRows, UsersDocumentsOutliveTheProgram) {
    EXPECT_EQ(listed(), QStringList{u"0 41 Umowa 0041.rml"_s});
    EXPECT_EQ(addDocument(u"List"_s), 900);
    EXPECT_EQ(addDocument(u"Prośba"_s), 901);
    EXPECT_EQ(RmlDM->document(901)->Nazwa, u"Prośba");
    EXPECT_EQ(RmlDM->GetNazwa(u"0901.rml"_s), u"Prośba");

    startAgain();
    const QStringList all = {u"0 41 Umowa 0041.rml"_s, u"1 900 List 0900.rml"_s, u"2 901 Prośba 0901.rml"_s};
    EXPECT_EQ(listed(), all);

    documents->Locate(u"X_NrDokumentu"_s, 900);
    documents->Delete();
    EXPECT_EQ(listed(), (QStringList{u"0 41 Umowa 0041.rml"_s, u"1 901 Prośba 0901.rml"_s}));
    EXPECT_EQ(RmlDM->document(900), nullptr);
    EXPECT_TRUE(RmlDM->templatesOf(900).isEmpty());
    startAgain();
    EXPECT_EQ(listed(), (QStringList{u"0 41 Umowa 0041.rml"_s, u"1 901 Prośba 0901.rml"_s}));
    EXPECT_EQ(addDocument(u"List"_s), 900); // the smallest number that is free
}

TEST_F(DocumentRows, DocumentThatIsGivenUpTakesOnlyItsOwnTemplateAlong) {
    RmlDM->writeTemplate(u"0900_mine.rml"_s, {u"mine"_s});
    documents->Insert();
    EXPECT_EQ(RmlDM->CurrentItemIndex(), 1);
    EXPECT_TRUE(RmlDM->readTemplate(u"0900.rml"_s));
    documents->Cancel();
    EXPECT_EQ(RmlDM->templatesOf(900), QStringList{u"0900_mine.rml"_s});
    EXPECT_EQ(RmlDM->Count(), 1);
    startAgain();
    EXPECT_EQ(RmlDM->Count(), 1);
}

TEST_F(DocumentRows, DocumentIsThereAlsoWhenAllWereMadeAnewMeanwhile) {
    documents->Insert();
    documents[u"Dokument"].SetAsString(u"List"_s);
    RmlDM->forgetDocuments();
    RmlDM->CreateUserDefinedObjects();
    if (documents->Editing())
        documents->Post();
    ASSERT_TRUE(RmlDM->document(900));
    EXPECT_EQ(RmlDM->document(900)->Nazwa, u"List");
}

TEST_F(DocumentRows, NewDocumentGetsTheSmallestFreeNumber) {
    const auto nextNumber = [&] {
        documents->Insert();
        const int number = documents[u"X_NrDokumentu"].AsInteger();
        documents->Cancel();
        return number;
    };
    const auto take = [](int number) {
        ExecQuery(u"INSERT INTO DOKUMENTY ([X_NrDokumentu]) VALUES (%1)"_s.arg(number), true, 60);
    };
    for (const int number : {900, 901, 903})
        take(number);
    EXPECT_EQ(nextNumber(), 902);
    storeDocumentSettings(902, {.activeTemplate = u"0902.rml"_s}); // by another program
    EXPECT_EQ(nextNumber(), 904);
    for (int number = 904; number <= 999; ++number)
        take(number);
    EXPECT_EQ(nextNumber(), 0);
}

TEST_F(DocumentRows, TwoProgramsThatAddADocumentAtOnceGetTwo) {
    documents->Insert();
    documents[u"Dokument"].SetAsString(u"List"_s);
    storeDocumentSettings(900, {.activeTemplate = u"0900.rml"_s, .name = u"Prośba"_s});
    documents->Post();
    startAgain();
    EXPECT_EQ(listed(),
              (QStringList{u"0 41 Umowa 0041.rml"_s, u"1 900 Prośba 0900.rml"_s, u"2 901 List 0901.rml"_s}));
}

TEST_F(DocumentRows, DocumentsOfTheSystemStay) {
    EXPECT_EQ(refusalOf([&] { documents->Delete(); }), u"Dokumentów systemowych nie można usunąć");
    EXPECT_EQ(documents->RecordCount(), 1);
}

TEST_F(DocumentRows, ManagerSeesTheTemplatesOfADocument) {
    QList<int> messages;
    documents->_LFormHandle = registerWindow([&](int message, qint64, qint64) {
        messages += message;
        return 0;
    });
    const auto templates = [&] {
        RmlDM->UpdateTemplate();
        QStringList rows;
        const auto &list = RmlDM->DMakietyT;
        for (list->First(); !list->Eof(); list->Next())
            rows += u"%1|%2|%3|%4|%5"_s
                        .arg(list[u"Makieta"].AsString(), list[u"Opis"].AsString(),
                             list[u"Standardowa"].AsString())
                        .arg(list[u"Aktywna"].AsBoolean())
                        .arg(list[u"Menu"].AsBoolean());
        return rows;
    };
    RmlDM->writeTemplate(u"0041_krótka.rml"_s,
                         {u""_s, u"  nazwa dokumentu #Umowa"_s, u"  opis            #Krótka"_s});
    EXPECT_THAT(templates(), ElementsAre(u"0041_krótka.rml|Krótka||0|0"_s, u"0041.rml|Standard|X|1|1"_s));
    EXPECT_FALSE(messages.contains(1129)); // filling the list is no insert
    messages.clear();
    RmlDM->DMakietyT->Insert();
    EXPECT_TRUE(messages.contains(1129));
    RmlDM->DMakietyT->Cancel();

    RmlDM->deleteTemplate(u"0041.rml"_s);
    RmlDM->deleteTemplate(u"0041_krótka.rml"_s);
    changeQuietly(*documents, [&] { documents[u"Makieta"].SetAsString(u"0041_krótka.rml"_s); });
    EXPECT_THAT(templates(), ElementsAre(u"0041.rml|Standard|X|1|1"_s));
    EXPECT_EQ(documents[u"Makieta"].AsString(), u"0041.rml");
    unregisterWindow(std::exchange(documents->_LFormHandle, 0));
}

TEST_F(DocumentRows, TemplateThatIsGoneGivesWayToTheStandardOne) {
    storeDocumentSetting(&DocumentSettings::activeTemplate, 41, u"0041_x.rml"_s);
    EXPECT_EQ(RmlDM->document(41)->Makieta(), u"0041.rml");
    EXPECT_EQ(MainVar::mainLastError, u"Makieta 0041_X.RML wybrana dla dokumentu UMOWA nie istnieje.\r\n"
                                      u"Zostanie użyta makieta standardowa. (Ostrzeżenie)");
    EXPECT_EQ(documentSetting(&DocumentSettings::activeTemplate, 41), u"0041.rml");
}

TEST_F(DocumentRows, HostHearsHowAChosenTemplateIsPrinted) {
    QList<std::array<qint64, 3>> messages;
    const QScopedValueRollback window(MainVar::MainFormHandle,
                                      registerWindow([&](int message, qint64 number, qint64 index) {
                                          messages += {message, number, index};
                                          return 0;
                                      }));
    TRML &contract = *RmlDM->document(41);
    TRMLCfg settings = contract.stdCfg;
    settings.opis = u"Bez stopki"_s;
    settings.headerfooter = false;
    settings.other = 9;
    RmlDM->writeTemplate(u"0041_x.rml"_s, {u""_s});
    contract.WriteCfg(u"0041_x.rml"_s, settings);

    RmlDM->SetAktywnaMakieta(41, u"0041.rml"_s, true);
    RmlDM->SetAktywnaMakieta(41, u"0041_x.rml"_s, true);
    EXPECT_THAT(messages,
                ElementsAre(std::array<qint64, 3>{1124, 41, 0}, std::array<qint64, 3>{1132, 41, 0}));
    EXPECT_EQ(contract.ChosenMakieta, u"0041_x.rml");
    EXPECT_EQ(RmlDM->PrintHeaderAndFooter(41), 14);
    EXPECT_EQ(RmlDM->PrintHeaderAndFooter(42), 0);
    RmlDM->deleteTemplate(u"0041_x.rml"_s);
    EXPECT_EQ(RmlDM->PrintHeaderAndFooter(41), 6);
    unregisterWindow(MainVar::MainFormHandle);
}

TEST_F(DocumentRows, TemplatesFromElsewhereBecomeDocuments) {
    const QStringList letter = {u""_s, u"  nazwa dokumentu #List"_s};
    for (const QString &name : {u"0905.rml"_s, u"0906.rml"_s, u"0906_kopia.rml"_s, u"09ab.rml"_s})
        RmlDM->writeTemplate(name, letter);
    storeDocumentSettings(906, {.activeTemplate = u"0906_kopia.rml"_s, .name = u"Prośba"_s});
    startAgain();
    EXPECT_EQ(RmlDM->Count(), 2);
    const QScopedValueRollback import(MainVar::mainImportUserTemplates, true);
    startAgain();
    EXPECT_THAT(listed(), ElementsAre(u"0 41 Umowa 0041.rml"_s, u"1 905 List 0905.rml"_s,
                                      u"2 906 Prośba 0906_kopia.rml"_s));
}

TEST_F(DocumentRows, FirmWithOwnDefinitionsBeginsWithTheDocumentsOfAll) {
    addDocument(u"List"_s);
    ExecQuery(u"UPDATE FIRM SET [LocalDef]=1"_s, true, 60);
    DM->FirmT->Requery();
    startAgain();
    EXPECT_FALSE(documents->_Bin);
    EXPECT_EQ(listed().size(), 2);
    addDocument(u"Prośba"_s);
    ExecQuery(u"UPDATE FIRM SET [LocalDef]=0"_s, true, 60);
    DM->FirmT->Requery();
    startAgain();
    EXPECT_THAT(listed(), ElementsAre(u"0 41 Umowa 0041.rml"_s, u"1 900 List 0900.rml"_s));
}

TEST_F(DocumentRows, OlderDatabasesGetRoomForNamesAndLetters) {
    documents->Close();
    ExecQuery(u"ALTER TABLE MAKIETY ALTER COLUMN [MAKIETA] text"_s, true, 60);
    ExecQuery(u"ALTER TABLE DOKUMENTY ALTER COLUMN [Dokument] varchar(50)"_s, true, 60);
    const QScopedValueRollback whateverTheVersion(MainVar::ForceCreate, true);
    RmlDM->MakT->Close();
    RmlDM->MakT->Open();
    const QStringList text = {u"#˙# Ж"_s};
    RmlDM->writeTemplate(u"0041_x.rml"_s, text);
    EXPECT_EQ(RmlDM->readTemplate(u"0041_x.rml"_s), text);
    startAgain();
    addDocument(QString(80, u'x'));
    EXPECT_EQ(documents[u"Dokument"].AsString().size(), 80);
}

} // namespace
