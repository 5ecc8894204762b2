// The page settings in the first lines of a template.

#include "documents/engine/template_config.h"
#include "platform/system/exception.h"
#include "support/print_qstring.h"

#include <gtest/gtest.h>

using namespace Qt::StringLiterals;

namespace {

const TRMLCfg settings = {.opis = u"A#B "_s,
                          .lewy_marg = 1,
                          .gorny_marg = 2,
                          .prawy_marg = 3,
                          .dolny_marg = 4,
                          .orientacja = landscapePage,
                          .font_styl = u"Arial"_s,
                          .font_size = -8,
                          .bklightcell = 5,
                          .bknormalcell = 6,
                          .bkdarkcell = 7,
                          .bktable = 8,
                          .nogreys = true,
                          .menuprint = true,
                          .headerfooter = false,
                          .other = 9,
                          .pagecount = 10};

TEST(TemplateConfig, StandsInFrontOfThePage) {
    const struct {
        QStringList before;
        QStringList after; // from the closing line on
    } cases[] = {
        {{}, {u"-->"_s}},
        {QStringList(20, u"x"_s), {u"-->"_s}},
        {QStringList(20, u"x"_s) + QStringList{u"<HTML>"_s, u"y"_s}, {u"-->"_s, u"<HTML>"_s, u"y"_s}},
        {QStringList(22, u"x"_s), {u"-->"_s, u"x"_s}},
    };
    for (const auto &c : cases) {
        QStringList lines = c.before;
        WriteCfgSection(lines, u"Umowa"_s, settings);
        EXPECT_EQ(lines.mid(20), c.after);
        EXPECT_EQ(lines[1], u"  nazwa dokumentu #Umowa");
        EXPECT_EQ(lines[2], u"  opis            #A#B ");
        EXPECT_EQ(lines[4], u"  prawy_margines  #3");
        EXPECT_EQ(lines[9], u"  rozmiar czcionki#-8");
        EXPECT_EQ(lines[15], u"  w jakich oknach #");
        EXPECT_EQ(lines[17], u"  nagłówek/stopka #Nie");
        TRMLCfg read;
        ParseCfgSection(lines, read);
        EXPECT_EQ(read, settings);
    }
}

TEST(TemplateConfig, SettingsStandInTheirLinesWhateverTheirText) {
    QStringList lines;
    TRMLCfg read, broken = settings;
    broken.opis = u"a\nb"_s;
    WriteCfgSection(lines, u"Umowa\r\no pracę"_s, broken);
    ParseCfgSection(lines.join(u'\n').split(u'\n'), read);
    EXPECT_EQ(lines[1], u"  nazwa dokumentu #Umowa o pracę");
    EXPECT_EQ(read.opis, u"a b");
    EXPECT_EQ(read.pagecount, settings.pagecount);
}

TEST(TemplateConfig, BrokenSectionsAreRefused) {
    QStringList lines;
    WriteCfgSection(lines, {}, settings);
    TRMLCfg read;
    lines[3] = u"  lewy_margines"_s; // leaves the setting as it was
    ParseCfgSection(lines, read);
    EXPECT_EQ(read.lewy_marg, 0u);
    EXPECT_THROW(ParseCfgSection(lines.first(15), read), Exception);
    lines[3] = u"  lewy_margines   #x"_s;
    EXPECT_THROW(ParseCfgSection(lines, read), Exception);
}

TEST(TemplateConfig, StandardNames) {
    for (const QStringView name : {u"0036.rml", u"C:\\makiety\\0036.rml"})
        EXPECT_TRUE(isStandardTemplateName(name.toString()));
    for (const QStringView name : {u"0036.rml.bak", u"36.rml", u"abcd.rml"})
        EXPECT_FALSE(isStandardTemplateName(name.toString()));
    EXPECT_EQ(standardTemplateName(36), u"0036.rml");
}

} // namespace
