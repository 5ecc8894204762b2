/*
 * Checks how readOptions fills the globals of MainVar from a list of option switches and an
 * OptionReader. The fake reader stands in for the settings, so a test names just the keys that are
 * switched on. The globals outlive a test, which is why the tests of values read the options again
 * before they look at them.
 */
#include "foundation/option_switches.h"

#include "foundation/main_var.h"
#include "support/print_qstring.h"

#include <gtest/gtest.h>

#include <QScopedValueRollback>
#include <QSet>

using namespace Qt::StringLiterals;
using namespace MainVar;

namespace {

// Gives the value 1 for the named keys, and the standard value for all others.
OptionReader settingsWith(const QStringList &keys) {
    // The keys are captured by value, because the returned reader outlives the parameter.
    const auto read = [keys](const QString &, const QString &key, int standard) {
        return keys.contains(key) ? 1 : standard;
    };
    // Answering with the key itself shows which key filled which text.
    return {.readFlag = read, .readNumber = read, .readText = [](const QString &, const QString &key) {
                return key;
            }};
}

} // namespace

TEST(OptionSwitches, AnswerTheSettingsOrTheirStandard) {
    readOptions(optionsOnceCompanyIsOpen(), settingsWith({u"Vacat"_s, u"NSFMcOd"_s}));
    EXPECT_TRUE(mainVacat);
    EXPECT_TRUE(mainChorGodz);
    EXPECT_FALSE(mainFillUrlop);
    EXPECT_EQ(mainNSFMcOd, 1);
    EXPECT_EQ(mainNSWPrzez, 270);
    // A second reading has to overwrite the first: without its key, mainNSFMcOd goes from 1 back
    // to its standard 9.
    readOptions(optionsOnceCompanyIsOpen(), settingsWith({}));
    EXPECT_FALSE(mainVacat);
    EXPECT_EQ(mainNSFMcOd, 9);
}

TEST(OptionSwitches, ReadTexts) {
    readOptions(programOptions(), settingsWith({}));
    EXPECT_EQ(mainTranslateKey, u"TranslateKey"_s);
    // Clears the key names again, so that they do not stay in the globals for later tests.
    mainTranslateAddr.clear();
    mainTranslateKey.clear();
}

TEST(OptionSwitches, DependOnOthers) {
    readOptions(optionsOnceCompanyIsOpen(), settingsWith({u"PracAsFirm"_s, u"Pracodawcy"_s}));
    EXPECT_TRUE(mainPracAsFirm);
    // The next company has no employers: what the former one had must not stay.
    readOptions(optionsOnceCompanyIsOpen(), settingsWith({u"PracAsFirm"_s, u"UrlNoZeroNoStudent"_s}));
    EXPECT_FALSE(mainPracAsFirm);
    // Its own key answers 1 here, and still the switch stays off.
    EXPECT_FALSE(mainUrlNoZeroNoStudent);

    // With mainExDzial_F set, a reading leaves mainExDzial alone. The rollbacks restore both
    // globals at the end.
    const QScopedValueRollback fixed(mainExDzial_F, true), structure(mainExDzial, true);
    readOptions(optionsOnceCompanyIsOpen(), settingsWith({}));
    EXPECT_TRUE(mainExDzial);
}

TEST(OptionSwitches, HaveOneKeyAndOneGlobalEach) {
    QSet<QString> keys;
    QSet<const void *> targets;
    qsizetype count = 0;
    for (const auto &options : {programOptions(), optionsBeforeCompanyOpens(), optionsOnceCompanyIsOpen()})
        for (const OptionSwitch &option : options) {
            keys.insert(QString::fromUtf16(option.key));
            // The targets point to different types; as const void * they fit into one set.
            targets.insert(
                std::visit([](const auto *target) -> const void * { return target; }, option.target));
            ++count;
        }
    // A set drops duplicates, so a key or global used twice makes it smaller than count.
    EXPECT_EQ(keys.size(), count);
    EXPECT_EQ(targets.size(), count);
}
