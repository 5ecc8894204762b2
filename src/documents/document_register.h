#pragma once

#include "documents/template_components.h"

// The documents as rows, for the host's manager of templates: DOKUMENTY lists them, and DMakietyT the
// templates of the current one. Users add documents by adding rows.
class DocumentRegister : public virtual TemplateComponents {
public:
    DocumentRegister();

    int FirstFreeNrDokumentu = 0; // of the next document that a user adds; 0 when all are taken
    bool MakietyCreated = false;  // DOKUMENTY lists the documents that exist now

    void InitializeTable();
    void UpdateTemplate();
    int CurrentItemIndex() const; // in the list of documents; their number without one

    // DOKUMENTY lies where the definitions of the firm do, and the documents' settings with it.
    void chooseDatabase();

private:
    void MakietyTAfterOpen();
    void listDocuments();
    void MakietyTBeforeInsert();
    void MakietyTNewRecord();
    void MakietyTBeforeCancel();
    void MakietyTAfterPost();
    void MakietyTBeforeDelete();
    void MakietyTAfterDelete();
    void removeDocument(int number);

    QString templateOfInsert; // which the new row has brought; empty when it was there before
    int deletedDocument = 0;
};
