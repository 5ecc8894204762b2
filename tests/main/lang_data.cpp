#include "main/lang_data.h"

#include "platform/ado/ado_dataset.h"
#include "support/print_qstring.h"

#include <gtest/gtest.h>

using namespace Qt::StringLiterals;

TEST(LangData, LanguagesAreStoredByTheirPlace) {
    TADODataSet table;
    table.FieldDefs.Add(u"X_ILANG"_s, TFieldType::SmallInt);
    table.Open();
    table.Append();
    TField &language = table.FieldByName(u"X_ILANG");

    const std::pair<int, const char16_t *> names[] = {
        {0, u"Afrikaans"}, {4, u"Angielski"}, {50, u"Gudźarati Haitański"}, {108, u"Polski"}, {150, u"Zulu"}};
    for (const auto &[place, name] : names) {
        enterLanguage(language, QString::fromUtf16(name));
        EXPECT_EQ(language.AsInteger(), place);
        QString text;
        showLanguage(language, text);
        EXPECT_EQ(text, QString::fromUtf16(name));
    }
    for (const QString &unknown : {u"polski"_s, u"Gudźarati"_s}) {
        enterLanguage(language, unknown);
        EXPECT_EQ(language.AsInteger(), 150);
    }
    enterLanguage(language, QString());
    EXPECT_TRUE(language.IsNull());
    language.SetAsInteger(151);
    QString text;
    showLanguage(language, text);
    EXPECT_EQ(text, u"<błędna wartość>"_s);
}
