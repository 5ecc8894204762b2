// The documents as rows: what users add, change and delete.

#include "documents/document_settings.h"
#include "documents/documents_module.h"
#include "documents/user_document.h"
#include "personnel/staff.h"

using namespace Qt::StringLiterals;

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

} // namespace
