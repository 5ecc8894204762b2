// A host prints documents, and adds one of his own.

#include "interface/table_host.h"

#include <QFile>
#include <QRegularExpression>

using namespace Qt::StringLiterals;

namespace {

// Gives the tests two steps: insert writes a row from texts, and print renders a document to a
// file whose path page can read.
struct Documents : HostAtWork {
    using Values = std::initializer_list<std::array<const dadeve_char *, 2>>;

    // The returned handle still stands on the new row, so callers can read or edit it at once. The
    // checks are EXPECT because ASSERT needs a function that returns void.
    static int insert(const dadeve_char *table, const Values &values) {
        const int handle = OpenIntTable(table, false);
        EXPECT_TRUE(succeeded(TableInsert(handle)));
        for (const auto &[field, value] : values)
            SetTableFieldAsString(handle, field, value);
        EXPECT_TRUE(succeeded(TablePost(handle)));
        return handle;
    }

    // Demands that no error is left behind. A case that expects a message along with its page
    // calls PreviewMakieta directly.
    static QString print(int document) {
        const QString file = textOf(PreviewMakieta, document, u"", u"");
        EXPECT_EQ(lastError(), u"");
        return file;
    }
};

// The pages are UTF-16, so two bytes make one code unit, read in the byte order of the machine.
// toString copies the text before the bytes go out of scope.
QString page(const QString &path) {
    QFile file(path);
    EXPECT_TRUE(file.open(QFile::ReadOnly)) << path.toStdString();
    const QByteArray bytes = file.readAll();
    return QStringView(reinterpret_cast<const char16_t *>(bytes.constData()), bytes.size() / 2).toString();
}

TEST_F(Documents, HostAddsADocumentAndWritesItsTemplate) {
    insert(u"PracownikT", {{u"Nazwisko", u"Nowak"}, {u"Imie", u"Anna"}});
    insert(u"DzieciT", {{u"Imie", u"Ala"}, {u"Nazwisko", u"Nowak"}});
    // This name carries HTML, braces and a template directive. It has to print as plain text, with
    // the angle brackets and # turned into entities, and must not act as part of the template.
    insert(u"DzieciT", {{u"Imie", u"<b>{^SQL}#IF"}, {u"Nazwisko", u"Nowak"}});
    ASSERT_TRUE(succeeded(CreateMakiety()));
    OpenIntTable(u"MakietyT", false);
    const int templates = OpenIntTable(u"MakT", false);
    // Leaves another template current, so that the search after the insertion has to find the row
    // that the new document added.
    EXPECT_TRUE(TableLocate(templates, u"NAZWA", variant(u"0001.rml"), true));
    const int documents = insert(u"MakietyT", {{u"Dokument", u"List"}});
    EXPECT_EQ(textIn(documents, u"X_NrDokumentu"), u"900");

    ASSERT_TRUE(TableLocate(templates, u"NAZWA", variant(u"0900.rml"), true));
    const QString text = textIn(templates, u"MAKIETA");
    EXPECT_TRUE(text.contains(u"#List\r\n"_s)) << text.toStdString();
    // The loop writes one line for each child, and the page-break comment sends the rest to a
    // second file, whose name ends in 2.htm where the first ends in 1.htm.
    const QString body = u"#F_Nazwa#\r\n#LOOP Członkowie rodziny#\r\n[#R_Imię#]\r\n#ENDLOOP#\r\n"
                         u"<!-- NOWA STRONA -->\r\nkoniec"_s;
    ASSERT_TRUE(succeeded(TableEdit(templates)));
    SetTableFieldAsString(templates, u"MAKIETA", wide(QString(text).replace(u"</BODY>"_s, body)));
    ASSERT_TRUE(succeeded(TablePost(templates)));

    const QString first = print(900);
    EXPECT_TRUE(first.endsWith(u"/_pu09001.htm")) << first.toStdString();
    for (const QStringView shown : {QStringView(u"<B>LIST</B>"), Installation::firmName,
                                    QStringView(u"[Ala]\r\n[&lt;b&gt;{^SQL}&#35;IF]\r\n")})
        EXPECT_TRUE(page(first).contains(shown)) << page(first).toStdString();
    EXPECT_TRUE(page(QString(first).replace(u"1.htm"_s, u"2.htm"_s)).contains(u"koniec"));

    ASSERT_TRUE(succeeded(TableDelete(documents)));
    EXPECT_TRUE(refusedWith(PreviewMakieta(900, u"", u"", nullptr), u"Nie ma dokumentu o numerze 900"_s));
}

// All employees and users share the stored template.
TEST_F(Documents, FormsShowTheNumbersOfTheirEmployeeAlone) {
    const QStringList numbers = {u"85052012340"_s, u"90010112349"_s};
    // Tags and white space go, so that a number whose digits are set apart by markup is still
    // found as one string.
    const auto digitsOf = [](QString markup) { return markup.remove(QRegularExpression(u"<[^>]*>|\\s"_s)); };
    ASSERT_TRUE(succeeded(CreateMakiety()));
    for (const QString &number : numbers) {
        insert(u"PracownikT", {{u"Nazwisko", wide(u"Nowak"_s + number)}, {u"Imie", u"Anna"}});
        const int person = OpenIntTable(u"PracDaneT", false);
        ASSERT_TRUE(succeeded(TableEdit(person)));
        SetTableFieldAsString(person, u"PESEL", wide(number));
        ASSERT_TRUE(succeeded(TablePost(person)));

        const QString form = digitsOf(page(print(156)));
        for (const QString &other : numbers)
            EXPECT_EQ(form.contains(u"PESEL&nbsp;"_s + other), other == number) << form.toStdString();
    }
    // Printing the form for two employees must leave one shared template, and neither number may
    // have been saved in it.
    const QStringList templates = onCommon(u"SELECT MAKIETA FROM MAKIETY"_s);
    EXPECT_EQ(templates.size(), 1);
    for (const QString &markup : templates)
        for (const QString &number : numbers)
            EXPECT_FALSE(digitsOf(markup).contains(number));
}

TEST_F(Documents, CopyOfAStandardTemplateTakesItsPlace) {
    ASSERT_TRUE(succeeded(CreateMakiety()));
    const int documents = OpenIntTable(u"MakietyT", false);
    ASSERT_TRUE(TableLocate(documents, u"X_NrDokumentu", variant(25), true));
    EXPECT_FALSE(page(print(25)).contains(u"nasz wzór"));

    const int templates = insert(
        u"MakT", {{u"NAZWA", u"0025_nasz.rml"}, {u"MAKIETA", wide(QString(21, u'\n') + u"nasz wzór"_s)}});
    ASSERT_TRUE(succeeded(TableEdit(documents)));
    SetTableFieldAsString(documents, u"Makieta", u"0025_nasz.rml");
    ASSERT_TRUE(succeeded(TablePost(documents)));
    EXPECT_TRUE(page(print(25)).contains(u"nasz wzór"));

    ASSERT_TRUE(succeeded(TableDelete(templates)));
    // With its template deleted, the document still prints, without the text of the copy, but
    // leaves a message that print would count as a failure.
    EXPECT_FALSE(page(textOf(PreviewMakieta, 25, u"", u"")).contains(u"nasz wzór"));
    EXPECT_TRUE(lastError().startsWith(u"Makieta 0025_NASZ.RML wybrana"));

    EXPECT_TRUE(refusedWith(TableDelete(documents), u"Dokumentów systemowych nie można usunąć"_s));
}

// Prepared texts may be longer than what a setting stores.
TEST_F(Documents, HostPreparesWhatAPageShows) {
    insert(u"PracownikT", {{u"Nazwisko", u"Nowak"}, {u"Imie", u"Anna"}});
    ASSERT_TRUE(succeeded(CreateMakiety()));
    const dadeve_char *section = u"Zaświadczenie";
    WriteUserIniBool(section, u"mainInfoRTylkoOswiadczenie", true);
    // The 30 copies alone make 420 characters. Counting them all, and finding the sum that follows
    // them, shows that the text reached the page uncut and with its markup.
    WriteUserIniString(section, u"mainDaneMiesiaca0",
                       wide(u"pwER\r\n5 000,00\r\nOkresyPrzerw\r\n"_s + u"<b>przerwa</b>"_s.repeated(30) +
                            u"\r\nSuma\r\n1 970,31"_s));
    const QString information = page(print(142));
    EXPECT_EQ(information.count(u"<b>przerwa</b>"), 30);
    EXPECT_TRUE(information.contains(u"5 000,00") && information.contains(u"1 970,31"));

    WriteUserIniString(section, u"mainFaktKwotaBrutto", u"1 230,00");
    WriteUserIniInt(section, u"mainFaktSposobZaplaty", 1);
    // Payment method 1 prints as a transfer, and the amount is shown with a no-break space between
    // its thousands.
    EXPECT_TRUE(page(print(124)).contains(u"Do zapłaty 1\u00A0230,00 przelewem"));
}

// Another component takes the name that it had.
TEST_F(Documents, TemplateFollowsAComponentThatIsRenamed) {
    const auto addComponent = [] {
        return insert(u"SkladnikT", {{u"Nazwa", u"Premia [stała]"}, {u"Kod_RSK", u"1"}, {u"Kod_POB", u"1"}});
    };
    const int components = addComponent();
    insert(u"PracownikT", {{u"Nazwisko", u"Nowak"}, {u"Imie", u"Anna"}});
    ASSERT_TRUE(succeeded(UmPracaBeforeInsert(0)));
    // The 700 is agreed while only the first component exists, so this amount marks that component
    // in the pages below.
    insert(u"UmPracaT", {{u"Data_zawarcia_umowy", u"01-01-2024"}, {u"X_01Zadany", u"700"}});
    ASSERT_TRUE(succeeded(CreateMakiety()));
    OpenIntTable(u"MakietyT", false);
    const int templates = OpenIntTable(u"MakT", false);
    insert(u"MakietyT", {{u"Dokument", u"List"}});
    ASSERT_TRUE(TableLocate(templates, u"NAZWA", variant(u"0900.rml"), true));
    // The space in the name becomes an underscore in the field, while the brackets stay. The field
    // serves both as a value and in a condition, and both uses have to survive the renaming.
    const QString body =
        u"[#UPZ_Premia_[stała]#]\r\n#IF UPZ_Premia_[stała]>\"0\"#\r\nma premię\r\n#ENDIF#\r\n"_s;
    ASSERT_TRUE(succeeded(TableEdit(templates)));
    SetTableFieldAsString(templates, u"MAKIETA",
                          wide(textIn(templates, u"MAKIETA").replace(u"</BODY>"_s, body)));
    ASSERT_TRUE(succeeded(TablePost(templates)));
    const auto expectPremium = [](const char *when) {
        const QString printed = page(print(900));
        EXPECT_TRUE(printed.contains(u"[700,00]") && printed.contains(u"ma premię"))
            << when << ": " << printed.toStdString();
    };
    expectPremium("first");
    ASSERT_TRUE(succeeded(TableEdit(components)));
    SetTableFieldAsString(components, u"Nazwa", u"Dodatek");
    ASSERT_TRUE(succeeded(TablePost(components)));
    expectPremium("renamed");
    // The newcomer now bears the old name. A template that went by name would pick this component,
    // for which the contract was given no amount.
    addComponent();
    expectPremium("its name is taken");
}

} // namespace
