// A host prints documents, and adds one of his own.

#include "interface/table_host.h"

#include <QFile>

using namespace Qt::StringLiterals;

namespace {

using Documents = HostAtWork;

QString page(const QString &path) {
    QFile file(path);
    EXPECT_TRUE(file.open(QFile::ReadOnly)) << path.toStdString();
    const QByteArray bytes = file.readAll();
    return QStringView(reinterpret_cast<const char16_t *>(bytes.constData()), bytes.size() / 2).toString();
}

TEST_F(Documents, HostAddsADocumentAndWritesItsTemplate) {
    ASSERT_TRUE(succeeded(CreateMakiety()));
    const int documents = OpenIntTable(u"MakietyT", false);
    ASSERT_TRUE(succeeded(documents));
    EXPECT_GT(TableRecordCount(documents), 5);
    ASSERT_TRUE(succeeded(TableInsert(documents)));
    SetTableFieldAsString(documents, u"Dokument", u"List");
    ASSERT_TRUE(succeeded(TablePost(documents)));
    EXPECT_EQ(textIn(documents, u"X_NrDokumentu"), u"900");

    const int templates = OpenIntTable(u"MakT", false);
    ASSERT_TRUE(TableLocate(templates, u"NAZWA", variant(u"0900.rml"), true));
    const QString text = textIn(templates, u"MAKIETA");
    EXPECT_TRUE(text.contains(u"#List\r\n"_s)) << text.toStdString();
    ASSERT_TRUE(succeeded(TableEdit(templates)));
    SetTableFieldAsString(
        templates, u"MAKIETA",
        wide(QString(text).replace(u"</BODY>"_s, u"{FIRMY.Nazwa}\r\n<!-- NOWA STRONA -->\r\nkoniec"_s)));
    ASSERT_TRUE(succeeded(TablePost(templates)));

    const auto print = [](int document) {
        const QString file = textOf(PreviewMakieta, document, u"", u"");
        EXPECT_EQ(lastError(), u"");
        return file;
    };
    const QString first = print(900);
    EXPECT_TRUE(first.endsWith(u"/_pu09001.htm")) << first.toStdString();
    EXPECT_TRUE(page(first).contains(u"<B>LIST</B>"));
    EXPECT_TRUE(page(first).contains(Installation::firmName));
    EXPECT_TRUE(page(QString(first).replace(u"1.htm"_s, u"2.htm"_s)).contains(u"koniec"));

    // A copy of a standard template takes its place.
    ASSERT_TRUE(TableLocate(documents, u"X_NrDokumentu", variant(25), true));
    print(25);
    ASSERT_TRUE(succeeded(TableInsert(templates)));
    SetTableFieldAsString(templates, u"NAZWA", u"0025_nasz.rml");
    SetTableFieldAsString(templates, u"MAKIETA", wide(text));
    ASSERT_TRUE(succeeded(TablePost(templates)));
    ASSERT_TRUE(succeeded(TableEdit(documents)));
    SetTableFieldAsString(documents, u"Makieta", u"0025_nasz.rml");
    ASSERT_TRUE(succeeded(TablePost(documents)));
    EXPECT_TRUE(page(print(25)).contains(u"KWESTIONARIUSZ</B></font></CENTER>"));

    ASSERT_TRUE(TableLocate(documents, u"X_NrDokumentu", variant(900), true));
    ASSERT_TRUE(succeeded(TableDelete(documents)));
    EXPECT_TRUE(refusedWith(PreviewMakieta(900, u"", u"", nullptr), u"Nie ma dokumentu o numerze 900"_s));
    TableFirst(documents);
    EXPECT_TRUE(refusedWith(TableDelete(documents), u"Dokumentów systemowych nie można usunąć"_s));
}

} // namespace
