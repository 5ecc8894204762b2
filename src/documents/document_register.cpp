#include "documents/document_register.h"

#include "documents/document_settings.h"
#include "documents/documents_module.h"
#include "documents/user_document.h"
#include "foundation/lib_text.h"
#include "foundation/messages.h"
#include "foundation/window_message_numbers.h"
#include "main/data.h"
#include "tables/description/upkeep.h"
#include "tables/quiet_change.h"
#include "tables/rows_by_sql.h"

#include <QScopedValueRollback>

using namespace Qt::StringLiterals;

namespace {

const QString nameOfNewDocument = u"Nowy dokument"_s;

// A firm that begins to keep definitions of its own starts with the documents that all firms had.
void copySettingsToFirm() {
    constexpr int commonScope = 100 + MAKSYSINI;
    const int ownScope = DM->GetSysIde(MAKSYSINI).toInt();
    if (ownScope == commonScope)
        return;
    inTransaction(commonDatabase, [&] {
        // Of a former firm with the same number.
        changeRows(commonDatabase, u"DELETE FROM DBASEINIT WHERE [X_IUSER]=:Own"_s, {{u"Own"_s, ownScope}});
        changeRows(commonDatabase,
                   u"INSERT INTO DBASEINIT ([X_IUSER],[TYPE],[SECTION],[KEY],[VALUE]) "
                   u"SELECT :Own,[TYPE],[SECTION],[KEY],[VALUE] FROM DBASEINIT WHERE [X_IUSER]=:Common"_s,
                   {{u"Own"_s, ownScope}, {u"Common"_s, commonScope}});
    });
}

SqlParameters rowOf(TRML &document, int index) {
    document.stdCreateFile();
    const QString active = document.Makieta();
    return {{u"Dokument"_s, document.Nazwa},
            {u"Makieta"_s, active},
            {u"Opis"_s, RmlDM->GetOpis(active)},
            {u"Number"_s, document.Ide},
            {u"Systemowy"_s, document.Ide < RMLUserDefined::firstNumber},
            {u"Okna"_s, document.Collection()},
            {u"Index"_s, index}};
}

} // namespace

DocumentRegister::DocumentRegister() {
    MakietyT->BeforeOpen = handler(this, &DocumentRegister::chooseDatabase);
    MakietyT->AfterOpen = handler(this, &DocumentRegister::MakietyTAfterOpen);
    MakietyT->BeforeInsert = handler(this, &DocumentRegister::MakietyTBeforeInsert);
    MakietyT->OnNewRecord = handler(this, &DocumentRegister::MakietyTNewRecord);
    MakietyT->BeforeCancel = handler(this, &DocumentRegister::MakietyTBeforeCancel);
    MakietyT->BeforePost = handler(this, &DocumentRegister::MakietyTBeforePost);
    MakietyT->AfterPost = handler(this, &DocumentRegister::MakietyTAfterPost);
    MakietyT->BeforeDelete = handler(this, &DocumentRegister::MakietyTBeforeDelete);
    MakietyT->AfterDelete = handler(this, &DocumentRegister::MakietyTAfterDelete);

    const auto tellManager = [this](SubjectMessage message) {
        return [this, message](TDataSet &) {
            if (MakietyT->_LFormHandle != 0)
                MakietyT->SendMessage(MakietyT->_LFormHandle, message);
        };
    };
    DMakietyT->AfterDelete = tellManager(templateDeletedMessage);
    DMakietyT->AfterScroll = tellManager(otherTemplateMessage);
    DMakietyT->BeforeDelete = tellManager(beforeTemplateDeleteMessage);
    DMakietyT->BeforeEdit = tellManager(beforeTemplateEditMessage);
    DMakietyT->BeforeInsert = tellManager(beforeTemplateInsertMessage);
}

void DocumentRegister::chooseDatabase() {
    if (DM->MakeLocalTable(*MakietyT)) {
        try {
            copySettingsToFirm();
        } catch (const Exception &) {
            MakietyT->DropTable(); // its copy would never be made again
            throw;
        }
    }
    upkeep::widen(*MakietyT, u"Dokument");
}

// --- The list of documents

void DocumentRegister::InitializeTable() {
    MakietyT->Reopen();
    listDocuments(); // it may have been open
    if (MakietyT->Active())
        UpdateTemplate();
}

void DocumentRegister::MakietyTAfterOpen() {
    listDocuments(); // first: it writes a template for each document
    MakT->Reopen();
}

void DocumentRegister::listDocuments() {
    if (MakietyCreated || !MakietyT->Active() || RmlDM->Count() == 0)
        return;
    std::vector<SqlParameters> rows;
    for (const auto &document : RmlDM->Items)
        rows.push_back(rowOf(*document, int(rows.size())));
    inTransaction(MakietyT->_Bin, [&] {
        changeRows(databaseOf(*MakietyT), u"DELETE FROM DOKUMENTY"_s);
        for (const SqlParameters &row : rows)
            changeRows(databaseOf(*MakietyT),
                       u"INSERT INTO DOKUMENTY ([Dokument],[Makieta],[Opis],[X_NrDokumentu],[Systemowy],"
                       u"[X_Okna],[X_Index],[AutoTranslate]) "
                       u"VALUES (:Dokument,:Makieta,:Opis,:Number,:Systemowy,:Okna,:Index,0)"_s,
                       row);
    });
    MakietyCreated = true;
    MakietyT->Requery();
    MakietyT->First();
}

int DocumentRegister::CurrentItemIndex() const {
    return MakietyT->State() == TDataSetState::Insert
               ? RmlDM->Count() - 1
               : RmlDM->indexOf(MakietyT[u"X_NrDokumentu"].AsInteger());
}

// --- The templates of the current document

void DocumentRegister::UpdateTemplate() {
    DMakietyT->Open(); // without rows
    const int index = CurrentItemIndex();
    if (index < 0 || index >= RmlDM->Count())
        return;
    TRML &document = *RmlDM->Items[size_t(index)];
    const QScopedValueRollback noMessages(DMakietyT->BeforeInsert, {});

    QStringList names = RmlDM->templatesOf(document.Ide);
    if (names.isEmpty()) {
        WarningMsg(
            u"Nie znaleziono żadnej makiety dokumentu %1.\r\nZostanie utworzona makieta standardowa."_s.arg(
                Lib::PLUpperCase(document.Nazwa)));
        names += document.stdCreateFile();
        if (MakietyT[u"Makieta"].AsString() != names.front())
            changeQuietly(*MakietyT, [&] {
                MakietyT[u"Makieta"].SetAsString(names.front());
                MakietyT[u"Opis"].SetAsString(document.stdCfg.opis);
            });
    }
    const QString active = MakietyT[u"Makieta"].AsString();
    for (const QString &name : names) {
        DMakietyT->Append();
        DMakietyT[u"Makieta"].SetAsString(name);
        DMakietyT[u"Opis"].SetAsString(RmlDM->GetOpis(name));
        DMakietyT[u"Standardowa"].SetAsString(isStandardTemplateName(name) ? u"X"_s : QString());
        DMakietyT[u"Aktywna"].SetAsBoolean(name.compare(active, Qt::CaseInsensitive) == 0);
        DMakietyT[u"Menu"].SetAsBoolean(RmlDM->GetMenuPrint(name));
        DMakietyT->Post();
    }
    DMakietyT->Locate(u"Aktywna"_s, true);
}

// --- Documents that users add

void DocumentRegister::MakietyTBeforeInsert() {
    // Another program may have stored a document that this list doesn't have.
    const std::vector<int> listed =
        selectNumbers(databaseOf(*MakietyT), u"SELECT [X_NrDokumentu] FROM DOKUMENTY"_s);
    const std::vector<int> stored = documentsWithSettings();
    FirstFreeNrDokumentu = RMLUserDefined::firstNumber;
    while (std::ranges::count(listed, FirstFreeNrDokumentu) +
               std::ranges::count(stored, FirstFreeNrDokumentu) >
           0)
        ++FirstFreeNrDokumentu;
    if (FirstFreeNrDokumentu > RMLUserDefined::lastNumber)
        FirstFreeNrDokumentu = 0;
}

void DocumentRegister::MakietyTNewRecord() {
    const int number = FirstFreeNrDokumentu;
    RmlDM->remove(number); // left by an insert that failed
    RmlDM->Add(TRML::Create<RMLUserDefined>(number, nameOfNewDocument, RmlDM->DataCollection));
    TRML &document = *RmlDM->Items.back();
    MakietyT[u"Dokument"].SetAsString(document.Nazwa);
    MakietyT[u"Opis"].SetAsString(u"makieta standardowa"_s);
    MakietyT[u"X_NrDokumentu"].SetAsInteger(number);
    MakietyT[u"Makieta"].SetAsString(document.stdFileName);
    MakietyT[u"Systemowy"].SetAsBoolean(false);
    MakietyT[u"X_Index"].SetAsInteger(RmlDM->Count() - 1);
    const bool exists = RmlDM->templatesOf(number).contains(document.stdFileName, Qt::CaseInsensitive);
    templateOfInsert = exists ? QString() : document.stdCreateFile();
}

void DocumentRegister::MakietyTBeforeCancel() {
    if (MakietyT->State() != TDataSetState::Insert)
        return;
    if (!templateOfInsert.isEmpty())
        RmlDM->deleteTemplate(std::exchange(templateOfInsert, {}));
    RmlDM->remove(FirstFreeNrDokumentu);
}

// Another program may have added a document since, with the same number. The two would share their template.
void DocumentRegister::MakietyTBeforePost() {
    const int number = MakietyT[u"X_NrDokumentu"].AsInteger();
    if (MakietyT->State() != TDataSetState::Insert || number < RMLUserDefined::firstNumber ||
        std::ranges::count(documentsWithSettings(), number) == 0)
        return;
    const QString name = MakietyT[u"Dokument"].AsString();
    RmlDM->remove(number);
    MakietyTBeforeInsert();
    MakietyTNewRecord();
    MakietyT[u"Dokument"].SetAsString(name);
}

void DocumentRegister::MakietyTAfterPost() {
    const int number = MakietyT[u"X_NrDokumentu"].AsInteger();
    const QString brought = std::exchange(templateOfInsert, {});
    if (TRML *document = RmlDM->document(number))
        document->ChosenMakieta.clear(); // the next printing asks which is active
    storeDocumentSetting(&DocumentSettings::activeTemplate, number, MakietyT[u"Makieta"].AsString());
    storeDocumentSetting(&DocumentSettings::windows, number, MakietyT[u"X_Okna"].AsString());
    if (number < RMLUserDefined::firstNumber)
        return;
    const QString name = MakietyT[u"Dokument"].AsString();
    storeDocumentSetting(&DocumentSettings::name, number, name);
    if (!RmlDM->document(number)) // all documents were made anew while the row was being entered
        RmlDM->Add(TRML::Create<RMLUserDefined>(number, name, RmlDM->DataCollection));
    // That of another row may be left from an insert that failed.
    RmlDM->rename(number, name, brought == standardTemplateName(number) ? brought : QString());
}

void DocumentRegister::MakietyTBeforeDelete() {
    if (MakietyT[u"Systemowy"].AsBoolean()) {
        MakietyT->MessageError = true;
        throw Exception(u"Dokumentów systemowych nie można usunąć"_s);
    }
    deletedDocument = MakietyT[u"X_NrDokumentu"].AsInteger();
}

void DocumentRegister::MakietyTAfterDelete() {
    for (const QString &name : RmlDM->templatesOf(deletedDocument))
        RmlDM->deleteTemplate(name);
    removeDocumentSettings(deletedDocument);
    changeRows(databaseOf(*MakietyT), u"update DOKUMENTY set [X_Index]=[X_Index]-1 where [X_Index]>:Index"_s,
               {{u"Index"_s, RmlDM->indexOf(deletedDocument)}});
    RmlDM->remove(deletedDocument);
    MakietyT->Requery();
}
