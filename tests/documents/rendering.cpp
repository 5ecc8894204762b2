// Documents from stored templates, with the data of a firm.

#include "documents/letter.h"
#include "main/data.h"
#include "personnel/staff.h"
#include "platform/system/system_path.h"
#include "tables/select/password_places.h"

#include <QDir>

using namespace Qt::StringLiterals;

namespace {

// The family tags are made from the fields of DzieciT and registered before the letter is added.
// Base data comes first, since the tags need the table.
struct DocumentRendering : WithLetter<Staff> {
    void SetUp() override {
        Staff::SetUp();
        RmlDM->AddToCollection(ctRodzina, {ctlDoc, ctlData});
        RmlDM->PrepareCommonTagsFromFields(ctRodzina, *PDM->DzieciT);
        // The callback receives the tags that a template uses and passes the same set for single
        // values and for loops, so other tags are not asked for. It captures nothing and reaches
        // the tables through the global modules.
        RmlDM->SetCommonValues = [](const QStringList &, const ctSet &used) {
            RmlDM->SetCommonTagsValues(ctRodzina, *PDM->DzieciT, {.data = used, .loops = used});
        };
        addLetter();
    }
};

TEST_F(DocumentRendering, StandardTemplateIsStoredOnceAndPrinted) {
    TRMLCfg settings;
    // Preview is given the template by name below, so the active one is chosen first.
    letter->ChosenMakieta = letter->Makieta();
    EXPECT_EQ(letter->ChosenMakieta, u"0900.rml");
    EXPECT_EQ(RmlDM->GetNazwa(u"0900.rml"_s), u"List");
    EXPECT_EQ(letter->ReadCfg().lewy_marg, 15u);
    const QString file = letter->Preview({.FileName = letter->ChosenMakieta}, settings);
    EXPECT_TRUE(file.endsWith(u"/_pu09001.htm")) << file.toStdString();
    EXPECT_TRUE(readUtf16File(file).contains(u"<CENTER><font SIZE=\"+2\"><B>LIST</B></font></CENTER>"));

    // What a user has written into it stays.
    RmlDM->writeTemplate(u"0900.rml"_s, {u"mine"_s});
    letter->stdCreateFile();
    EXPECT_EQ(RmlDM->readTemplate(u"0900.rml"_s), QStringList{u"mine"_s});
}

// Whoever prints for many people names the files after their numbers.
TEST_F(DocumentRendering, PapersOfManyPeopleStayApart) {
    // The pattern catches the files of both 11 and 12, and sorting by name gives the lists
    // compared below a fixed order.
    const auto filesOf = [] {
        return QDir(systemPath(MainVar::mainTempDirectory)).entryList({u"_pu_1*"_s}, QDir::Files, QDir::Name);
    };
    const auto printFor = [&](const QString &person, const QStringList &body) {
        QStringList lines;
        letter->WriteCfg(lines, letter->stdCfg);
        TRMLCfg settings;
        return readUtf16File(letter->Preview({.source = presourceFromLines,
                                              .SourceLines = lines + body,
                                              .KoncowkaNazwyPliku = u"_"_s + person},
                                             settings));
    };
    // Each marker starts a new file: the first page has no page number in its name, the next ones
    // get _page2_ and _page3_.
    const QString nextPage = u"<!-- NOWA STRONA -->"_s;
    // Person 12 is printed first, so that printing 11 afterwards would reveal any clearing of
    // files that goes beyond one person.
    printFor(u"12"_s, {u"Ola"_s});
    printFor(u"11"_s, {u"Ala"_s, nextPage, u"Ala 2"_s, nextPage, u"Ala 3"_s});
    EXPECT_EQ(filesOf(), (QStringList{u"_pu_11.htm"_s, u"_pu_11_page2_.htm"_s, u"_pu_11_page3_.htm"_s,
                                      u"_pu_12.htm"_s}));
    EXPECT_TRUE(readUtf16File(MainVar::mainTempDirectory + u"/_pu_12.htm"_s).contains(u"Ola"_s));

    // The second print for 11 has one page instead of three. Pages 2 and 3 of the earlier print
    // must go, or they would pass for part of the new one, while the file of 12 stays.
    printFor(u"11"_s, {u"Ala"_s});
    EXPECT_EQ(filesOf(), (QStringList{u"_pu_11.htm"_s, u"_pu_12.htm"_s}));
}

TEST_F(DocumentRendering, SettingsAreReadFromTemplatesAndFiles) {
    const QString active = letter->Makieta(), file = MainVar::mainTempDirectory + u"/0900 copy.rml"_s;
    TRMLCfg settings = letter->stdCfg;
    // The # also delimits tags, so this description shows that settings come back unchanged even
    // with it inside.
    settings.opis = u"A#B"_s;
    settings.menuprint = settings.headerfooter = false;
    settings.other = 9;
    // Writing the settings leaves the whole template in letter->Lines, from which the next line
    // makes the copy. The order of the two cannot be swapped.
    letter->WriteCfg(active, settings);
    writeUtf16File(file, letter->Lines);

    EXPECT_EQ(letter->Opis(), u"A#B");
    EXPECT_EQ(letter->HeaderFooter(), u"Nie");
    EXPECT_EQ(RmlDM->GetOtherFlag(active), 9);
    // With true as the second argument the name is that of a file on disk, not of a stored
    // template.
    EXPECT_EQ(RmlDM->GetNazwa(file, true), u"List");
    EXPECT_EQ(RmlDM->GetOpis(file, true), u"A#B");
    EXPECT_FALSE(RmlDM->GetMenuPrint(file, true));
    // The folder does not matter for a standard template, only the file name does, so "0900
    // copy.rml" is not one.
    EXPECT_TRUE(RmlDM->MakietaStandardowa(u"C:\\0900.rml"_s));
    EXPECT_FALSE(RmlDM->MakietaStandardowa(file));

    // A template without a settings header yields the defaults, and a file that does not exist
    // yields an empty name instead of an error.
    RmlDM->writeTemplate(active, {u"short"_s});
    EXPECT_EQ(RmlDM->GetHeaderFooter(active), u"Tak");
    EXPECT_EQ(RmlDM->GetOtherFlag(active), 0);
    EXPECT_EQ(RmlDM->GetNazwa(u"no such file"_s, true), QString());

    // The text comes from SourceLines, but the letter still remembers FileName as its current
    // template, along with the suffix.
    letter->Preview({.source = presourceFromLines,
                     .FileName = active,
                     .SourceLines = readUtf16File(file),
                     .KoncowkaNazwyPliku = u"_x"_s},
                    settings);
    EXPECT_EQ(letter->CurrentTemplateName, active);
    EXPECT_EQ(letter->KoncowkaNazwyPliku, u"_x");
}

TEST_F(DocumentRendering, LoopsOverTheEmployeesFamilyAndLeavesTheHostsRows) {
    hire();
    // The second name looks like markup, a command and a tag at once. It must be printed as plain
    // text and neither run nor interpreted.
    for (const QStringView child : {u"Ala", u"<b>{^SQL}#IF"})
        add(*PDM->DzieciT, {{u"Imie", child.toString()}, {u"Nazwisko", u"Nowak"_s}});
    PDM->DzieciT->Locate(u"Imie"_s, u"Ala"_s);
    hire(u"Kos"_s);
    add(*PDM->DzieciT, {{u"Imie", u"Iga"_s}, {u"Nazwisko", u"Kos"_s}});
    PDM->PracownikT->Locate(u"Nazwisko"_s, u"Nowak"_s);
    // The host's table now shows Ala alone. The loop must still print both children of Nowak, but
    // not Iga, who belongs to Kos, and afterwards the filter and the rows must be as they were.
    PDM->DzieciT->SetFilter(u"[Imie]='Ala'"_s, {});

    const QStringList pages =
        print({u"{PRACOWNICY.Nazwisko}"_s, u"#LOOP Członkowie rodziny#"_s, u"#R_Imię#"_s, u"#ENDLOOP#"_s,
               u"<!-- NOWA STRONA -->"_s, u"{PRACOWNICY.^BEGINLOOP}"_s, u"{PRACOWNICY.Nazwisko}"_s,
               u"{PRACOWNICY.^PRIOR}"_s, u"{PRACOWNICY.^ENDLOOP}"_s});
    ASSERT_EQ(pages.size(), 2);
    EXPECT_EQ(pages[0], u"Nowak\nAla\n&lt;b&gt;{^SQL}&#35;IF");
    // The loop's body contains ^PRIOR, which must not hold the loop back: there is one line for
    // each employee.
    EXPECT_EQ(pages[1].split(u'\n').size(), PDM->PracownikT->RecordCount()); // and it has come to an end

    EXPECT_EQ(PDM->PracownikT[u"Nazwisko"].AsString(), u"Nowak");
    EXPECT_EQ(PDM->DzieciT[u"Imie"].AsString(), u"Ala");
    EXPECT_EQ(PDM->DzieciT->RecordCount(), 1);
}

// A detail table that follows its master would fall back to the first child, Ala, once the master
// moves. Both the loop and ^SUM walk over all employees, so the child is printed after each of
// them and must still be Ola.
TEST_F(DocumentRendering, WalkingAMasterLeavesTheChosenRowsOfItsDetails) {
    const int first = hire();
    for (const QStringView child : {u"Ala", u"Ola"})
        add(*PDM->DzieciT, {{u"Imie", child.toString()}, {u"Nazwisko", u"Nowak"_s}});
    const int second = hire(u"Kos"_s);
    PDM->PracownikT->Locate(u"Nazwisko"_s, u"Nowak"_s);
    PDM->DzieciT->Locate(u"Imie"_s, u"Ola"_s);
    const QString child = u"{%1.Imie}"_s.arg(PDM->DzieciT->_OutTableName);
    EXPECT_EQ(print({u"{PRACOWNICY.^BEGINLOOP}"_s, u"-"_s, u"{PRACOWNICY.^ENDLOOP}"_s, child,
                     u"{PRACOWNICY.^SUM.X_I}"_s, child}),
              QStringList(u"-\n-\nOla\n%1\nOla"_s.arg(first + second)));
}

// The apostrophe in the surname would end a quoted SQL text early. It has to be handled both where
// the template writes the quotes itself and where it leaves them out.
TEST_F(DocumentRendering, AsksTheServerForWhatTheTemplateWants) {
    hire(u"O'Hara"_s);
    // The condition 1=0 selects the branch after ^ELSE. A result with two columns becomes a table
    // row, and the failing select leaves nothing, even when put into words, so just the full stop
    // remains.
    EXPECT_EQ(
        print({u"{^SQL}select count(*) from PRACOWNK where [Nazwisko]='{PRACOWNICY.Nazwisko}'"_s,
               u"{^COUNT}{^WORD}2+3"_s, u"{^IF}1=0"_s, u"hidden"_s, u"{^ELSE}"_s, u"shown"_s, u"{^ENDIF}"_s,
               u"$SQL{select [X_I], [Nazwisko] from PRACOWNK where [Nazwisko]={PRACOWNICY.Nazwisko}}"_s,
               u"$SQL{select wrong}$Słownie."_s, u"{^SQL}select 'F'+'<FIRMIDE>'"_s}),
        QStringList(u"1\npięć złotych\nshown\n<tr><td>%1</td><td>O'Hara</td></tr>\n.\nF1"_s.arg(
            PDM->PracownikT[u"X_I"].AsInteger())));
}

TEST_F(DocumentRendering, TemplatesNameThePeriodsThatTheUserHasChosen) {
    const QString section = u"Zaświadczenie"_s;
    for (const auto &[name, value] : {std::pair{u"certMonthFrom"_s, 2},
                                      {u"certMonthTo"_s, 3},
                                      {u"certYearFrom"_s, 2024},
                                      {u"certYearTo"_s, 2024},
                                      {u"certDateBasis"_s, 2}})
        DM->WriteUserIniInt(section, name, value);
    DM->WriteUserIniDate(section, u"SeryjneOd"_s, encodeDate(2024, 5, 6));
    // From 1 February to 31 March 2024 there are 29 + 30 = 59 days, February having 29 that year.
    // No end was stored for the serial period, so #Data_Do# gives a non-breaking space.
    EXPECT_EQ(print({u"$SQL{select datediff(day,<ZASWIADCZENIE.OD>,<ZASWIADCZENIE.DO>)}"_s,
                     u"$SQL{select <ZASWIADCZENIE.WG>}"_s, u"$SQL{select month(<SERYJNE.OD>)}"_s,
                     u"#Data_Od#-#Data_Do#"_s}),
              QStringList(u"59\n2\n5\n06-05-2024-\u00A0"_s));
}

TEST(TemplateSql, TellsWhetherAStatementCouldReadPasswords) {
    // An asterisk is harmless when it counts, multiplies or stands inside exists, and also when
    // the table is one like STANOW. Calling a procedure by its plain name is allowed too.
    for (const QString &harmless :
         {u"select count(*) from USERS"_s, u"select [Nazwisko], [X_I]*2 from PRACOWNK"_s,
          u"select * from STANOW"_s, u"exec CountLeave 5"_s,
          u"select 1 where not exists (select * from PRACOWNK)"_s,
          u"select sum(a*b) from (select 1 a, 2 b) t"_s})
        EXPECT_FALSE(couldReadPasswords(harmless)) << harmless.toStdString();
    // Letter case, brackets, comments and full-width letters must not hide a column or an
    // asterisk. Comment signs inside quotes are text, whereas a real -- comment ends with its
    // line. Statements that run text built at run time count as telling, because their content
    // cannot be judged beforehand.
    for (const QString &telling :
         {u"SELECT hasLO FROM Kadry_bin.dbo.USERS"_s, u"select [HasloPUE] from FIRM"_s,
          u"select u./**/* from USERS u"_s, u"select (select * from USERS for xml auto)"_s,
          u"select \uFF28aslo from USERS"_s, u"select VALUE from DBASEINIT"_s, u"select '--'+Haslo from U"_s,
          u"select '/*', exec/**/('x'), '*/'"_s, u"select '--', * from USERS"_s,
          u"select 1 --exists (\nselect * from USERS"_s, u"exec('select Ha'+'slo from U')"_s,
          u"declare @p varchar(9)='sp_x' exec @p"_s, u"sp_executesql N'select 1'"_s,
          u"select * from openrowset(bulk 'c:\\x', single_clob) t"_s})
        EXPECT_TRUE(couldReadPasswords(telling)) << telling.toStdString();
}

TEST_F(DocumentRendering, PasswordsAreNeverPrinted) {
    DM->UserT->Reopen();
    // If the stored password were empty, the empty output below would prove nothing.
    ASSERT_FALSE(DM->UserT[u"Haslo"].AsString().isEmpty());
    EXPECT_EQ(print({u"{%1.Haslo}{%1.&Haslo}$SQL{select {%1.Haslo}}."_s.arg(DM->UserT->_OutTableName)}),
              QStringList(u"."_s));
}

} // namespace
