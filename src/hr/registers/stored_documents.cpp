#include "hr/registers/stored_documents.h"

#include "foundation/main_var.h"
#include "main/firms/current_firm.h"
#include "main/firms/document_folder.h"
#include "personnel/employees/shown_employee.h"
#include "tables/description/upkeep.h"
#include "tables/new_row.h"
#include "tables/row_by_key.h"
#include "tables/transaction.h"

using namespace Qt::StringLiterals;
using namespace MainVar;

namespace {

// The firm's folder for documents; empty when it keeps them in its database.
QString repositoryFolder() {
    return firmValue(mainFirmaIde, u"DokZalRep").toBool() ? documentFolder(mainFirmaIde) : QString();
}

// The host writes the extension: nothing in it may lead out of the folder.
QString fileNameOf(const TDataSet &document) {
    return documentFileName(document[u"X_I"].AsString(),
                            document[u"DocExt"].AsString().remove(u'/').remove(u'\\'));
}

void moveToFile(RADOTable &table, const TDataSet &stored, const QString &column, const QString &file) {
    dynamic_cast<const TBlobField &>(stored.FieldByName(column)).SaveToFile(file);
    changeRows(table, u"UPDATE %1 SET [%2]=NULL WHERE [X_I]=:Row"_s.arg(table.TableName, column),
               {{u"Row"_s, stored[u"X_I"].AsInteger()}});
}

// The database keeps only the description.
void moveToRepository(RADOTable &documents, int document) {
    const QString folder = repositoryFolder();
    if (folder.isEmpty())
        return;
    const auto stored = selectRows(u"SELECT [X_I],[DocFile],[DocExt] FROM DOKZAL WHERE [X_I]=:Document AND "
                                   u"[DocFile] IS NOT NULL"_s,
                                   {{u"Document"_s, document}});
    if (!stored->Eof())
        moveToFile(documents, *stored, u"DocFile"_s, folder + u'\\' + fileNameOf(*stored));
}

// A program that keeps the documents of the log in files names them by a prefix.
void moveLoggedDocuments(RADOTable &log, int entry) {
    if (mainLogRep.isEmpty())
        return;
    const auto stored = rowByKey(u"SELECT [X_I],[DOK_IMAGE],[UPO_IMAGE],[PDF_IMAGE] FROM LOG"_s, entry);
    if (stored->Eof())
        return;
    for (const auto &[column, extension] :
         {std::pair(u"DOK_IMAGE"_s, u".dok"_s), std::pair(u"UPO_IMAGE"_s, u".upo"_s),
          std::pair(u"PDF_IMAGE"_s, u".pdf"_s)})
        if (!stored->FieldByName(column).AsBytes().isEmpty())
            moveToFile(log, *stored, column, mainLogRep + u'_' + QString::number(entry) + extension);
}

// Once it is committed: a rollback would bring back the row, but not the file that this one has replaced.
void afterEachPost(RADOTable &table, void (*work)(RADOTable &table, int row)) {
    table.AfterPost = [&table, work](TDataSet &posted) {
        afterCommit(table._Bin, [work, table = ComponentPointer(&table), row = posted[u"X_I"].AsInteger()] {
            if (table)
                work(*table, row);
        });
    };
}

} // namespace

StoredDocuments::StoredDocuments() {
    LogT->BeforeOpen = [this](TDataSet &) {
        upkeep::addColumns(*LogT);
        upkeep::widen(*LogT, u"FILENAME");
    };
    DocT->BeforeOpen = [this](TDataSet &) { upkeep::addColumns(*DocT); };
    DocT->OnNewRecord =
        newRow({.usually = [](TDataSet &document) { document[u"Teczka"].SetAsInteger(0); },
                .always = [](TDataSet &document) { document[u"Data"].SetAsDateTime(mainCurDate); }});
    DocT[u"X_IPracownika"].OnValidate = requireShownEmployee;
    afterEachPost(*DocT, moveToRepository);
    afterEachPost(*LogT, moveLoggedDocuments);
}
