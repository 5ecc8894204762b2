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
    void listDocuments(); // in DOKUMENTY, when it is open and lists others
    void UpdateTemplate();
    int CurrentItemIndex() const; // in the list of documents; Count() for none of them

    // DOKUMENTY lies where the definitions of the firm do, and the documents' settings with it.
    void chooseDatabase();

private:
    void MakietyTAfterOpen();
    void MakietyTBeforeInsert();
    void MakietyTNewRecord();
    void MakietyTBeforeCancel();
    void MakietyTBeforePost();
    void MakietyTAfterPost();
    void MakietyTBeforeDelete();
    void MakietyTAfterDelete();

    QString templateOfInsert; // which the new row has brought; empty when it was there before
    int deletedDocument = 0;
};
