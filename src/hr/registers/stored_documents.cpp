#include "hr/registers/stored_documents.h"

#include "foundation/main_var.h"
#include "main/data.h"
#include "main/firms/current_firm.h"
#include "payroll/definition_tables.h"
#include "platform/system/system_path.h"
#include "tables/description/upkeep.h"
#include "tables/transaction.h"

#include <QDir>

using namespace Qt::StringLiterals;
using namespace MainVar;

namespace {

// The firm's folder for documents; empty when it keeps them in its database.
QString repositoryFolder() {
    if (!currentFirmValue(u"DokZalRep").toBool())
        return {};
    const QString root = DM->ReadProgramIniString(u"Dirs"_s, u"DZDir"_s, {});
    const QString folder = u"%1\\%2"_s.arg(root).arg(mainFirmaIde);
    return !root.isEmpty() && QDir(systemPath(folder)).exists() ? folder : QString();
}

// The host writes the extension: nothing in it may lead out of the folder.
QString fileNameOf(const TDataSet &document) {
    return u'_' + document[u"X_I"].AsString() + document[u"DocExt"].AsString().remove(u'/').remove(u'\\');
}

// The database keeps only the description.
void moveToRepository(RADOTable &documents, int document) {
    const QString folder = repositoryFolder();
    if (folder.isEmpty())
        return;
    const SqlParameters key = {{u"Document"_s, document}};
    const auto stored = ParseSQL(u"SELECT [X_I],[DocFile],[DocExt] FROM DOKZAL WHERE [X_I]=:Document AND "
                                 u"[DocFile] IS NOT NULL"_s,
                                 key, false, 60);
    if (stored->Eof())
        return;
    dynamic_cast<TBlobField &>((*stored)[u"DocFile"]).SaveToFile(folder + u'\\' + fileNameOf(*stored));
    changeRows(documents, u"UPDATE DOKZAL SET [DocFile]=NULL WHERE [X_I]=:Document"_s, key);
}

} // namespace

StoredDocuments::StoredDocuments() {
    LogT->BeforeOpen = [this](TDataSet &) {
        upkeep::addColumns(*LogT, {u"PUBLISHED", u"ACCEPTED", u"PACZKA", u"PDF_IMAGE", u"PUB_TIME",
                                   u"ACC_TIME", u"PDF_SIGNED_BY"});
        upkeep::widen(*LogT, u"FILENAME");
    };
    DocT->BeforeOpen = [this](TDataSet &) { upkeep::addColumn(*DocT, u"Pdf_signed_by"); };
    DocT->OnNewRecord = [](TDataSet &document) {
        document[u"Data"].SetAsDateTime(mainCurDate);
        document[u"Teczka"].SetAsInteger(0);
    };
    // A rollback would bring back the row, but not the file that this one has replaced.
    DocT->AfterPost = [this](TDataSet &) {
        afterCommit(DocT->_Bin, [documents = ComponentPointer(&*DocT), key = DocT[u"X_I"].AsInteger()] {
            if (documents)
                moveToRepository(*documents, key);
        });
    };
}
