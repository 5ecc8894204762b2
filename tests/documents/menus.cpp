// Menus of documents: by which a host prints, and what the editor of templates offers.

#include "documents/documents_module.h"
#include "documents/user_document.h"
#include "modules/session.h"

#include <QRegularExpression>

#include <gmock/gmock.h>

using namespace Qt::StringLiterals;
using testing::ElementsAre;

namespace {

QStringList captions(const TMenuItem &menu) {
    QStringList texts;
    for (const TMenuItem &item : menu.Items)
        texts += item.Caption;
    return texts;
}

struct DocumentMenus : Session {
    TRML *letter = nullptr;

    void SetUp() override {
        Session::SetUp();
        RmlDM->forgetDocuments();
        RmlDM->AddToCollection(ctPracownik, {ctlDoc, ctlData});
        RmlDM->AddToCollection(ctSQL, {ctlData});
        RmlDM->Add(TRML::Create<RMLUserDefined>(900, u"Spis"_s, RmlDM->DataCollection));
        RmlDM->Add(TRML::Create<RMLUserDefined>(941, u"List"_s, RmlDM->DataCollection));
        letter = RmlDM->document(941);
    }

    // A further template of the letter.
    void store(const QString &name, const QString &description, bool isInMenu) {
        QStringList lines;
        TRMLCfg settings = letter->stdCfg;
        settings.opis = description;
        settings.menuprint = isInMenu;
        letter->WriteCfg(lines, settings);
        RmlDM->writeTemplate(name, lines);
    }
};

TEST_F(DocumentMenus, SeveralTemplatesAreChosenFromAMenu) {
    TMenuItem menu{.Caption = u"List"_s};
    QStringList printed;
    const auto print = [&](TMenuItem &) { printed += letter->ChosenMakieta; };
    RmlDM->CreatePrintMenu(menu, 941, print);
    EXPECT_TRUE(menu.Items.empty());
    menu.OnClick(menu);
    EXPECT_EQ(printed, QStringList{u"0941.rml"_s});

    store(u"0941_a.rml"_s, u"A"_s, true);
    store(u"0941_b.rml"_s, u"B"_s, false);
    RmlDM->CreatePrintMenu(menu, 941, print);
    EXPECT_FALSE(menu.OnClick);
    ASSERT_THAT(captions(menu), ElementsAre(u"Standard"_s, u"-"_s, u"A"_s));
    EXPECT_EQ(menu.Items[0].Tag, 94102); // the third by description
    EXPECT_EQ(menu.Items[2].Tag, 94100);

    // A menu that a host still shows prints the same document when another one is gone.
    RmlDM->remove(900);
    menu.Items[2].OnClick(menu.Items[2]);
    EXPECT_EQ(printed.last(), u"0941_a.rml");
    EXPECT_EQ(RmlDM->MyChosenMakieta, u"0941_a.rml");

    // The place of a template that is gone is taken by the next.
    RmlDM->deleteTemplate(u"0941_a.rml"_s);
    store(u"0941_b.rml"_s, u"B"_s, true);
    RmlDM->CreatePrintMenu(menu, 941, print);
    menu.Items[2].OnClick(menu.Items[2]);
    EXPECT_EQ(printed.last(), u"0941_b.rml");
}

TEST_F(DocumentMenus, EditorOffersTheTagsOfTheDocumentsCategories) {
    for (const QString &tag :
         {u"#P_Śluby#"_s, u"#P_Tytuł#"_s, u"#P_Stan#"_s, u"#F_Nazwa#"_s, u"#SQL_01#"_s, u"#SQL_01_02#"_s})
        RmlDM->NewCommonTag(tag);
    RmlDM->NewCommonTag(u"#P_Ukryty#"_s, {}, false);
    RmlDM->SortCommonTags();

    TMenuItem data, loops, system;
    RmlDM->CreateMenuData(1, data);
    EXPECT_THAT(captions(data), ElementsAre(u"(P) Pracownik"_s, u"-"_s, u"-"_s, u"-"_s, u"-"_s,
                                            u"(SQL) Zestawienia SQL"_s, u"-"_s, u"-"_s, u"&Inne"_s));
    EXPECT_THAT(captions(data.Items[0]), ElementsAre(u"#P_Stan#"_s, u"#P_Śluby#"_s, u"#P_Tytuł#"_s));
    EXPECT_THAT(captions(data.Items[5]), ElementsAre(u"#SQL_01#"_s));
    EXPECT_TRUE(captions(data.Items.back()).contains(u"#TytułDokumentu# - Tytuł dokumentu"_s));

    RmlDM->CreateMenuLoop(1, loops);
    EXPECT_EQ(captions(loops).filter(QRegularExpression(u"[^-]"_s)), QStringList{u"Pracownik"_s});
    RmlDM->CreateMenuSystem(system);
    EXPECT_EQ(system.Items.size(), 35);
    EXPECT_TRUE(captions(system).contains(u"#X# - Znacznik (X)"_s));
}

TEST_F(DocumentMenus, CategoriesHavePicturesOfOneSize) {
    // Two points: red and, by its palette, blue.
    const Bitmap picture{.width = 2,
                         .height = 1,
                         .bitsPerPixel = 4,
                         .palette = {0xFF0000, 0x0000FF},
                         .rows = QByteArray("\x01\0\0\0", 4)};
    RmlDM->AddToCollection(ctFirma, {}, &picture);
    const Bitmap &shown = RmlDM->ctBitmaps.at(ctFirma);
    EXPECT_EQ(shown.width, 16);
    EXPECT_EQ(colorAt(shown, 0, 0), 0xFF0000u);
    EXPECT_EQ(colorAt(shown, 1, 0), 0x0000FFu);
    EXPECT_EQ(colorAt(shown, 15, 15), 0xFF00FFu); // transparent
}

} // namespace
