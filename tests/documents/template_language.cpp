// The template language without a database: lines in, lines of the page out.

#include "documents/engine/page_names.h"
#include "documents/engine/rendering.h"
#include "foundation/main_var.h"
#include "platform/system/exception.h"
#include "support/print_qstring.h"

#include <gtest/gtest.h>

using namespace Qt::StringLiterals;

namespace {

struct TemplateLanguage : testing::Test {
    TagTable document, common, system;
    QList<QStringList> pages;
    bool compileOK = true;

    void SetUp() override {
        MainVar::mainLastError.clear();
        system.add(u"#X#"_s);
        system.find(u"#X#"_s)->Value = TagText::markup(u"cross.bmp"_s);
        system.add(u"#˙#"_s);
        system.find(u"#˙#"_s)->Value = TagText::markup(u"uncross.bmp"_s);
        give(document, u"#Kwota#"_s, u"1\u00A0234,56"_s);
        give(document, u"#Pusty#"_s, emptyCell);
        give(document, u"#Nazwisko#"_s, u"Żak"_s);
        give(document, u"#Zła#"_s, u"<b>{^SQL}#IF #X# \"'</b>"_s);
        give(common, u"#R_Imię#"_s, u"Ala"_s, {u"Ala"_s, u"Ola"_s, u"<Ela>"_s});
        give(common, u"#R_Kwota#"_s, u"10,00"_s, {u"10,00"_s, u"20,50"_s, u"brak"_s});
        give(common, u"#P_Płeć#"_s, u"Kobieta"_s);
    }

    static void give(TagTable &tags, const QString &name, const QString &value,
                     const std::vector<TagText> &loopValues = {}) {
        tags.add(name);
        tags.find(name)->Value = value;
        tags.find(name)->AValue = loopValues;
    }

    void render(QStringList lines, previewOps mode = previewWithData) {
        pages.clear();
        LineCompiler compiler(mode, wrnSilent, {document, common, system}, {u"0900.rml"_s, u"Próba"_s});
        Rendering rendering(mode, compiler, [&](int, const QStringList &page) { pages.append(page); });
        QStringList section(configLines, u"-->"_s);
        rendering.render(section + lines);
        compileOK = compiler.compileOK;
    }

    QString page(const QString &lines, previewOps mode = previewWithData) {
        render(lines.split(u'\n'), mode);
        return pages.value(0).join(u'\n');
    }

    QString failure(const QString &lines) {
        try {
            page(lines);
            return {};
        } catch (const Exception &error) {
            return error.message();
        }
    }
};

TEST_F(TemplateLanguage, LinesBecomeText) {
    const struct {
        QString lines, page;
    } cases[] = {
        {u"a #Nazwisko# b"_s, u"a Żak b"_s},
        {u"#Nazwisko$Dużymi"_s, u"#Nazwisko$Dużymi"_s}, // no tag without its end
        {u"#Nazwisko#$Dużymi#Nazwisko#"_s, u"ŻAKŻak"_s},
        {u"#Nazwisko#$Znak[2],#Nazwisko#$Znak[9],#Nazwisko#$Znak[x]"_s, u"a,&nbsp;,&nbsp;"_s},
        {u"#Kwota#$Słownie"_s, u"jeden tysiąc dwieście trzydzieści cztery złote pięćdziesiąt sześć groszy"_s},
        {u"#R_Kwota#$Suma|#R_Kwota#$Suma$Słownie"_s, u"30,50|trzydzieści złotych pięćdziesiąt groszy"_s},
        {u"$Oblicz{#Kwota#*2}|$Oblicz{#R_Kwota#/#R_Kwota#$Suma}"_s, u"2\u00A0469,12|0,33"_s},
        {u"$Oblicz{900000000000*900000000000}|$Oblicz{0}$Data|$Oblicz{45000}$Data"_s, u"||15-03-2023"_s},
        {u"<img src=\"#X#\">"_s, u"<img src=\"cross.bmp\">"_s},
        {u"// nothing"_s, u""_s},
        {u"td { color: red }"_s, u"td { color: red }"_s},
        // Conditions
        {u"#IF Nazwisko=\"Żak\"#\nyes\n#ELSE#\nno\n#ENDIF#"_s, u"yes"_s},
        {u"#IF Pusty=\"\"#\nyes\n#ENDIF#"_s, u"yes"_s},
        {u"#IF Pusty>\"0\"#\nyes\n#ELSE#\nno\n#ENDIF#"_s, u"no"_s},
        {u"#IF Kwota>\"1000\"#\nyes\n#ENDIF#"_s, u"yes"_s},
        {u"#IF #Nazwisko#=\"Żak\"#\nyes\n#ENDIF#"_s, u"yes"_s},
        {u"#IF #Nazwisko#\"Żak\"#\nyes\n#ELSE#\nno operator\n#ENDIF#"_s, u"no operator"_s},
        {u"#IF Nazwisko=\"#Nazwisko#\nyes\n#ELSE#\nno end\n#ENDIF#"_s, u"no end"_s},
        {u"#IF Nazwisko=P_Płeć#\nyes\n#ELSE#\nno\n#ENDIF#"_s, u"no"_s},
        {u"#IF Nie#\n#IF Kwota>\"1\"#\nyes\n#ENDIF#\n#ELSE#\nno\n#ENDIF#"_s, u"no"_s},
        // Counters
        {u"#INC1(Lp)\n#Lp#\n#INC(Lp,2)\n#Lp#\n#INC(Lp,1,5)\n#Lp#"_s, u" \n1\n \n3\n \n4,50"_s},
        {u"#ZERO(Suma)\n#INC(Suma,#Kwota#)\n#Suma#"_s, u" \n \n1\u00A0235,56"_s},
        // Loops
        {u"#LOOP Członkowie rodziny#\n#INC1(Lp)\n#Lp#. #R_Imię# #P_Płeć#\n#ENDLOOP#\n#Lp# #R_Imię#"_s,
         u" \n1. Ala Kobieta\n \n2. Ola Kobieta\n \n3. &lt;Ela&gt; Kobieta\n3 Ala"_s},
        {u"#LOOP Członkowie rodziny#\n#IF R_Imię=\"Ola\"#\n#R_Kwota#\n#ENDIF#\n#ENDLOOP#"_s, u"20,50"_s},
        {u"#LOOP Członkowie rodziny#\n// only a remark\nno tag\n#ENDLOOP#\nend"_s, u"end"_s},
    };
    for (const auto &each : cases)
        EXPECT_EQ(page(each.lines), each.page) << each.lines.toStdString();
}

TEST_F(TemplateLanguage, StoredDataIsNeverReadAsTemplate) {
    EXPECT_EQ(page(u"#Zła#"_s), u"&lt;b&gt;{^SQL}&#35;IF &#35;X&#35; &quot;&#39;&lt;/b&gt;"_s);
    EXPECT_EQ(page(u"#IF #Zła#=\"x\"#\nyes\n#ENDIF#\nend"_s), u"end"_s);
    // Markup of the document's own code may show the system's pictures.
    document.find(u"#Nazwisko#"_s)->Value = TagText::markup(u"<img src=\"#X#\">"_s);
    EXPECT_EQ(page(u"#Nazwisko#"_s), u"<img src=\"cross.bmp\">"_s);
}

TEST_F(TemplateLanguage, MisplacedCommandsFail) {
    const struct {
        QString lines, message;
    } cases[] = {
        {u" #ELSE#"_s, u"Polecenie #ELSE musi występować na początku linii"_s},
        {u"x #IF A#"_s, u"Polecenie #IF musi występować na początku linii"_s},
        {u"#ENDIF#"_s, u"Błąd składni - zagubione polecenie #ENDIF# w makiecie 0900.RML dokumentu PRÓBA"_s},
        {u"#IF Nazwisko=\"Żak\"#\n#LOOP Członkowie rodziny#"_s,
         u"Błąd składni makiety. W obecnej wersji programu pętla i instrukja warunkowa muszą być rozdzielne"_s},
        {u"#LOOP Adresy#\n#LOOP Adresy#"_s,
         u"Błąd składni - zagnieżdżone polecenie pętli (#LOOP Adresy#) w makiecie 0900.RML dokumentu PRÓBA"_s},
        {u"#IF Nazwisko=\"Żak\"#\nNOWA STRONA"_s, u"Niezamknięte polecenie warunkowe (brak #ENDIF)"_s},
        {u"#IF Nazwisko=\"Żak\"#"_s, u"Niezamknięte polecenie warunkowe (brak #ENDIF)"_s},
        {u"$Oblicz(1)"_s, u"Błąd składni funkcji Oblicz()"_s},
    };
    for (const auto &each : cases)
        EXPECT_EQ(failure(each.lines), each.message) << each.lines.toStdString();
}

TEST_F(TemplateLanguage, PagesBreak) {
    render({u"a"_s, u"<!-- NOWA STRONA -->"_s, u"#LOOP Członkowie rodziny#"_s, u"#R_Imię#"_s,
            u"LOOP NEW PAGE"_s, u"#ENDLOOP#"_s});
    EXPECT_EQ(pages, (QList<QStringList>{{u"a"_s}, {u"Ala"_s}, {u"Ola"_s}, {u"&lt;Ela&gt;"_s}, {}}));

    const struct {
        QString prefix, suffix;
        int page;
        QString name;
    } names[] = {
        {u"_uus"_s, {}, 1, u"_uus00291.htm"_s},
        {u"_uus"_s, {}, 2, u"_uus00292.htm"_s},
        {u"_uus"_s, {}, 11, u"_uus0029b.htm"_s},
        {u"_uus"_s, {}, 16, u"_uus0029_page16_.htm"_s},
        {u"_uus"_s, u"_11"_s, 1, u"_uus_11.htm"_s},
        {u"_uus"_s, u"_11"_s, 2, u"_uus_11_page2_.htm"_s}, // "_uus_12.htm" is the next person's
        {u"../a"_s, u"\\b"_s, 1, u".._a_b.htm"_s},
    };
    for (const auto &each : names)
        EXPECT_EQ(pageName(each.prefix, each.suffix, 29, each.page), each.name);
    EXPECT_EQ(checkedPageName(u"0036.rml"_s, 1), u"_0036.rml");
    EXPECT_EQ(checkedPageName(u"0036.rml"_s, 2), u"_0036_page_2.rml");
}

TEST_F(TemplateLanguage, IsCheckedWithoutData) {
    const struct {
        QString line, page;
        bool isRight;
    } cases[] = {
        {u"#Nazwisko# #R_Imię#"_s, u"#Nazwisko# #R_Imię#"_s, true},
        {u"<td bgcolor=\"#ffcc00\" >"_s, u"<td bgcolor=\"#ffcc00\" >"_s, true},
        {u"#Nieznany#"_s, u"#Nieznany#"_s, false},
        {u"#Nazwisko <b>"_s, u"#Nazwisko <b>"_s, false},
        {u"İ<IMG border=0 SRC=\"#R_Imię#\">"_s, u"İ<IMG border=0 SRC=\"uncross.bmp\">"_s, true},
        {u"#IF Nieznany=\"1\"#\nshown\n#ENDIF#"_s, u"shown"_s, true},
    };
    for (const auto &each : cases) {
        EXPECT_EQ(page(each.line, previewNoData), each.page);
        EXPECT_EQ(compileOK, each.isRight) << each.line.toStdString();
    }
}

} // namespace
