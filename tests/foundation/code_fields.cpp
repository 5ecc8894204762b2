#include "foundation/code_fields.h"

#include "foundation/dates/date_settings.h"
#include "foundation/main_var.h"
#include "platform/ado/ado_dataset.h"
#include "platform/system/regional_formats.h"
#include "support/print_qstring.h"

#include <QScopedValueRollback>

#include <gtest/gtest.h>

using namespace Qt::StringLiterals;

namespace {

class CodeFields : public testing::Test {
protected:
    CodeFields() {
        table.FieldDefs.Add(u"KOD"_s, TFieldType::SmallInt);
        table.FieldDefs.Add(u"OPIS"_s, TFieldType::WideMemo);
        table.Open();
        table.Append();
    }
    TField &code() { return table.FieldByName(u"KOD"); }
    QString shown(const Variant &value, const std::vector<int> &values = {}) {
        code().SetValue(value);
        QString text = u"before"_s;
        if (values.empty())
            SmallIntGetText(code(), text, words);
        else
            ExtSmallIntGetText(code(), text, words, values);
        return text;
    }

    TADODataSet table;
    const QStringList words = {u"A"_s, u"B"_s, u"C"_s};
};

} // namespace

TEST_F(CodeFields, ShowWords) {
    EXPECT_EQ(shown(2), u"C"_s);
    EXPECT_EQ(shown(3), u"<błędna wartość>"_s);
    EXPECT_EQ(shown(-1), u"<błędna wartość>"_s);
    EXPECT_EQ(shown({}), QString());
    EXPECT_EQ(shown(20, {10, 20, 0}), u"B"_s);
    EXPECT_EQ(shown(1, {10, 20, 0}), u"<błędna wartość>"_s);
    EXPECT_EQ(shown({}, {10, 20, 0}), QString());
}

TEST_F(CodeFields, TakeWords) {
    SmallIntSetText(code(), u"B"_s, words);
    EXPECT_EQ(code().AsInteger(), 1);
    SmallIntSetText(code(), u"b"_s, words);
    EXPECT_EQ(code().AsInteger(), 1);
    ExtSmallIntSetText(code(), u"C"_s, words, {10, 20, 30});
    EXPECT_EQ(code().AsInteger(), 30);
    ExtSmallIntSetText(code(), u"D"_s, words, {10, 20, 30});
    EXPECT_EQ(code().AsInteger(), 30);
}

TEST_F(CodeFields, MemosAreClearedByNoText) {
    TField &memo = table.FieldByName(u"OPIS");
    WriteMemoField(u"umowa"_s, memo);
    EXPECT_EQ(memo.AsString(), u"umowa"_s);
    WriteMemoField({}, memo);
    EXPECT_TRUE(memo.IsNull());
}

TEST(DateSettings, HoldForTheProcessAndItsFields) {
    const QScopedValueRollback formats(regionalFormats());
    const QScopedValueRollback excel(MainVar::ExcelCompat, true);
    SetDefaultDateFormat();
    EXPECT_EQ(regionalFormats().shortDate, u"yyyy-mm-dd"_s);

    TDataModule module;
    const TField *date = TField::Create(TFieldType::Date, &module);
    const TField *time = TField::Create(TFieldType::Time, &module);
    const TField *text = TField::Create(TFieldType::String, &module);
    SetDateFieldsEditMask(module);
    SetTimeFieldsEditMask(module);
    EXPECT_EQ(date->EditMask, u"9999/99/99;1;_"_s);
    EXPECT_EQ(time->EditMask, u"!90:00;1;_"_s);
    EXPECT_EQ(text->EditMask, QString());
}
