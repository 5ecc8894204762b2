/*
 * These tests check where the contents of attached documents and log entries are kept. A document
 * starts in the database and moves to a file in its firm's folder when the firm asks for that and
 * the folder exists. The file is named after the row's key and is replaced when a change of the
 * content is committed. The log does the same for a program that sets a prefix for its files.
 */
#include "hr/general_module.h"
#include "main/data.h"
#include "personnel/staff.h"
#include "tables/field_crypt.h"
#include "tables/transaction.h"

#include <QDir>
#include <QScopedValueRollback>

using namespace Qt::StringLiterals;
using namespace MainVar;
using testing::ElementsAre;

namespace {

class StoredDocumentsTest : public Staff {
protected:
    // The parameters can be set once the table is open, and Requery then loads the documents of
    // record 5 of UMOWY. The documents attached below belong to that same record, so they stay in
    // view.
    void SetUp() override {
        Staff::SetUp();
        GDM->DocT->Reopen();
        GDM->DocT->Parameters.ParamByName(u"Tabela"_s).Value = u"UMOWY"_s;
        GDM->DocT->Parameters.ParamByName(u"ITabeli"_s).Value = 5;
        GDM->DocT->Requery();
    }

    // The length is given because the content has a zero byte in the middle, at which a plain C
    // string would end.
    static void attach(const QString &extension) {
        add(*GDM->DocT, {{u"Tabela", u"UMOWY"},
                         {u"X_ITabeli", 5},
                         {u"DocExt", extension},
                         {u"DocFile", QByteArray("A\0B", 3)}});
    }
    static QStringList filesLeftInDatabase() {
        return stored(u"SELECT X_I FROM DOKZAL WHERE DocFile IS NOT NULL ORDER BY X_I"_s);
    }
};

} // namespace

TEST_F(StoredDocumentsTest, ADocumentMovesToTheFolderOfItsFirm) {
    const QScopedValueRollback date(mainCurDate, day(2024, 3, 9));
    const QDir folder(installation.folder() + u"/documents"_s);
    DM->WriteProgramIniString(u"Dirs"_s, u"DZDir"_s, folder.path().replace(u'/', u'\\'));
    attach(u".pdf"_s);
    EXPECT_EQ(GDM->DocT[u"Data"].AsDateTime(), day(2024, 3, 9));
    EXPECT_EQ(GDM->DocT[u"Teczka"].Value(), Variant(0));

    // The firm now wants its documents in files, but its folder is missing, so the second document
    // stays in the database and isn't lost.
    ExecQuery(u"UPDATE FIRM SET DokZalRep=1"_s, true, 60);
    DM->FirmT->Requery();
    attach(u".pdf"_s); // there is no folder yet
    EXPECT_THAT(filesLeftInDatabase(), ElementsAre(u"1"_s, u"2"_s));

    ASSERT_TRUE(folder.mkpath(u"1"_s));
    // Even with a field key set, the file is expected to hold the very bytes that were attached.
    setFieldKey(QByteArray(128, '\x17'));
    const Finally noKey([] { setFieldKey({}); });
    attach(u".pdf"_s);
    // The slashes are dropped from the extension, so /../../x becomes ....x and the file stays in
    // the firm's folder as _4....x.
    attach(u"/../../x"_s);
    EXPECT_THAT(filesLeftInDatabase(), ElementsAre(u"1"_s, u"2"_s));
    EXPECT_TRUE(GDM->DocT[u"X_I"].AsInteger() == 4 && GDM->DocT[u"DocFile"].IsNull());
    EXPECT_THAT(QDir(folder.filePath(u"1"_s)).entryList(QDir::Files), ElementsAre(u"_3.pdf"_s, u"_4....x"_s));
    QFile scan(folder.filePath(u"1/_3.pdf"_s));
    ASSERT_TRUE(scan.open(QIODevice::ReadOnly));
    EXPECT_EQ(scan.readAll(), QByteArray("A\0B", 3));

    // A change of the description leaves the file alone.
    ASSERT_TRUE(GDM->DocT->Locate(u"X_I"_s, 3));
    change(*GDM->DocT, {{u"Opis", u"Umowa"}});
    EXPECT_EQ(scan.size(), 3);

    // So does a new content that is taken back; one that is committed replaces it.
    const auto replace = [] { change(*GDM->DocT, {{u"DocFile", QByteArray("other")}}); };
    // The content is replaced within a transaction that is rolled back, so the file must keep its
    // three bytes.
    EXPECT_THROW(allOrNothing([&] {
                     replace();
                     throw AbortException();
                 }),
                 AbortException);
    EXPECT_EQ(scan.size(), 3);
    allOrNothing(replace);
    // The five bytes of "other" are in the file once the transaction has been committed.
    EXPECT_EQ(scan.size(), 5);
    EXPECT_THAT(filesLeftInDatabase(), ElementsAre(u"1"_s, u"2"_s));
}

TEST_F(StoredDocumentsTest, TheLogKeepsItsDocumentsInFilesForAProgramThatAsksForIt) {
    // Written before the prefix is set, so this entry keeps its document in the database.
    add(*GDM->LogT, {{u"DOK_IMAGE", u"<a/>"}});
    const QScopedValueRollback prefix(mainLogRep, installation.folder() + u"/log"_s);
    add(*GDM->LogT, {{u"DOK_IMAGE", u"<b/>"}, {u"PDF_IMAGE", QByteArray("%PDF")}});
    EXPECT_THAT(stored(u"SELECT X_I, DOK_IMAGE, PDF_IMAGE FROM LOG ORDER BY X_I"_s),
                ElementsAre(u"1|<a/>|"_s, u"2||"_s));
    // The names are made of the prefix, the key of the entry and an ending for each kind of
    // document.
    EXPECT_THAT(QDir(installation.folder()).entryList({u"log_*"_s}),
                ElementsAre(u"log_2.dok"_s, u"log_2.pdf"_s));
}
