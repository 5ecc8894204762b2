/*
 * Checks how the fields of an in-memory table convert, refuse, announce, calculate and store their
 * values. The fixture supplies the table, and onNewRow() rebuilds it around a single field F so
 * that a list of cases can run through one table. Tests that need several fields add them while
 * the table is closed, then open it and insert a row. Handlers set on the table and its fields
 * stand in for application rules, and the coding test reads the underlying recordset to compare
 * stored values with those the fields return.
 */
#include "platform/ado/ado_query.h"
#include "platform/dataset/component.h"
#include "platform/system/code_page_1250.h"
#include "support/print_qstring.h"

#include <QScopeGuard>
#include <QTemporaryDir>

#include <gtest/gtest.h>

using namespace Qt::StringLiterals;

namespace {

// A table in memory with one field of each type, on a new row.
struct FieldValues : testing::Test {
    TADODataSet table;

    TField &add(TFieldType type, const char16_t *name, int size = 0) {
        return table.AddField(type, QString::fromUtf16(name), size);
    }
    // Gives a table with the one field F, standing on a new unposted row. It has to close first,
    // because fields can't be added while the table is open, and it clears field objects and
    // definitions separately. The next call clears the fields again, so the reference returned
    // before must no longer be used.
    TField &onNewRow(TFieldType type, int size = 0) {
        table.Close();
        table.ClearFields();
        table.FieldDefs.Clear();
        TField &field = add(type, u"F", size);
        table.Open();
        table.Insert();
        return field;
    }
};

} // namespace

TEST_F(FieldValues, TextsAreReadAndWrittenByTheType) {
    // The value is what gets assigned, text is what AsString returns and display what DisplayText
    // returns. The last two differ for Boolean, True against Tak, and for Currency, where display
    // adds a non-breaking space and two decimals. Times are fractions of a day: 0.75 is 18:00:00,
    // and a date plus 0.25 is six in the morning.
    const struct {
        TFieldType type;
        Variant value;
        QString text, display;
    } cases[] = {
        {TFieldType::String, u"abc ż"_s, u"abc ż"_s, u"abc ż"_s},
        {TFieldType::SmallInt, -5, u"-5"_s, u"-5"_s},
        {TFieldType::Integer, u" 70000 "_s, u"70000"_s, u"70000"_s},
        {TFieldType::LargeInt, qint64(1) << 40, u"1099511627776"_s, u"1099511627776"_s},
        {TFieldType::Boolean, u"True"_s, u"True"_s, u"Tak"_s},
        {TFieldType::Boolean, 0, u"False"_s, u"Nie"_s},
        {TFieldType::Float, u"2,5"_s, u"2,5"_s, u"2,5"_s},
        {TFieldType::Currency, 1234.5, u"1234,5"_s, u"1\u00a0234,50"_s},
        {TFieldType::Date, u"31-12-2024"_s, u"31.12.2024"_s, u"31.12.2024"_s},
        {TFieldType::DateTime, Variant::dateTime(encodeDate(2024, 12, 31) + 0.25), u"31.12.2024 06:00:00"_s,
         u"31.12.2024 06:00:00"_s},
        {TFieldType::Time, Variant::dateTime(0.75), u"18:00:00"_s, u"18:00:00"_s},
        {TFieldType::Time, u"7:30"_s, u"07:30:00"_s, u"07:30:00"_s},
        {TFieldType::Memo, u"a\r\nb"_s, u"a\r\nb"_s, u"a\r\nb"_s},
        {TFieldType::Graphic, toCodePage1250(u"żar"), u"żar"_s, u"żar"_s},
        {TFieldType::Integer, u""_s, u""_s, u""_s}, // an empty text is no number
        {TFieldType::Date, {}, u""_s, u""_s},
    };
    for (const auto &[type, value, text, display] : cases) {
        TField &field = onNewRow(type);
        field.SetValue(value);
        // The first round reads the row while it is being inserted, the second after Post, so a
        // value must survive being stored unchanged.
        for (int time = 0; time < 2; ++time) {
            EXPECT_EQ(field.AsString(), text) << int(type);
            EXPECT_EQ(field.DisplayText(), display) << int(type);
            // A field is null exactly where the expected text is empty, which covers both the
            // empty text given to an Integer and the null date.
            EXPECT_EQ(field.IsNull(), text.isEmpty()) << int(type);
            if (time == 0)
                table.Post();
        }
    }
}

TEST_F(FieldValues, ImpossibleValuesAreRefused) {
    // The numbers lie one above the range of their type: 32768 for 16 bits and 2147483648 for 32
    // bits. The texts fail as a day that doesn't exist, a number with two commas and a date
    // without a year.
    const std::pair<TFieldType, Variant> cases[] = {
        {TFieldType::Integer, u"abc"_s},        {TFieldType::SmallInt, 32768},
        {TFieldType::Integer, qint64(1) << 31}, {TFieldType::Date, u"31.02.2024"_s},
        {TFieldType::Float, u"1,2,3"_s},        {TFieldType::Date, u"31.12"_s},
    };
    for (const auto &[type, value] : cases) {
        TField &field = onNewRow(type);
        EXPECT_THROW(field.SetValue(value), DatabaseError) << int(type);
        EXPECT_TRUE(field.IsNull());
    }
    // A text that is too long is cut to the field's size, not refused like the values above.
    TField &field = onNewRow(TFieldType::String, 3);
    field.SetAsString(u"abcdef"_s);
    EXPECT_EQ(field.AsString(), u"abc"_s) << "as much as the column holds";
    field.ReadOnly = true;
    EXPECT_THROW(field.SetAsString(u"x"_s), DatabaseError);
    // Lifted again so that the last refusal can come only from the row having been posted.
    field.ReadOnly = false;
    table.Post();
    EXPECT_THROW(field.SetAsString(u"x"_s), DatabaseError) << "not being edited";
}

TEST_F(FieldValues, RequiredFieldIsNamedByItsLabel) {
    TField &field = onNewRow(TFieldType::Integer);
    field.Required = true;
    field.SetDisplayLabel(u"@IPRAC"_s);
    QString message;
    // This handler leaves the action as it is, so Post still throws after the message has been
    // noted.
    table.OnPostError = [&](TDataSet &, const DatabaseError &error, TDataAction &) {
        message = error.message();
    };
    EXPECT_THROW(table.Post(), DatabaseError);
    EXPECT_EQ(message, u"Field '@IPRAC' must have a value"_s);
    // The value is filled in before Retry is asked for, since the repeated post would otherwise
    // meet the same empty field. Post then succeeds without throwing.
    table.OnPostError = [&](TDataSet &, const DatabaseError &, TDataAction &action) {
        field.SetAsInteger(1);
        action = TDataAction::Retry;
    };
    table.Post();
    EXPECT_EQ(field.AsInteger(), 1);
}

TEST_F(FieldValues, EveryAssignmentIsCheckedAndTold) {
    TField &amount = add(TFieldType::Integer, u"AMOUNT"), &copy = add(TFieldType::Integer, u"COPY");
    table.Open();
    QStringList log;
    // The validating handler already sees the new value through the field. If it throws, the
    // assignment is undone and OnChange isn't called, so the copy stays at 1 and the log has no
    // "change -1".
    amount.OnValidate = [&](TField &field) {
        log += u"validate "_s + field.AsString();
        if (field.AsInteger() < 0)
            throw DatabaseError(u"negative"_s);
    };
    amount.OnChange = [&](TField &field) {
        log += u"change "_s + field.AsString();
        copy.SetValue(field.Value());
    };
    // Values assigned here run through both handlers but don't mark the row as modified.
    table.OnNewRecord = [&](TDataSet &) { amount.SetAsInteger(1); };
    table.Insert();
    EXPECT_FALSE(table.Modified()) << "a row as the handler filled it";
    // Assigning the value the field already has still validates and announces it, hence the second
    // pair of entries in the log.
    amount.SetAsInteger(1);
    EXPECT_THROW(amount.SetAsInteger(-1), DatabaseError);
    EXPECT_EQ(copy.AsInteger(), 1);
    EXPECT_EQ(log.join(u", "_s), u"validate 1, change 1, validate 1, change 1, validate -1"_s);
}

TEST_F(FieldValues, CodeTextsGoThroughTheHandlers) {
    // Static, so that the handlers below can use it without capturing it. A text's position is its
    // code: "lekki" is 2.
    static const QStringList texts = {u"brak"_s, u"znaczny"_s, u"lekki"_s};
    TField &field = onNewRow(TFieldType::SmallInt);
    field.OnGetText = [](TField &sender, QString &text, bool displayText) {
        text = sender.IsNull() ? QString() : texts.value(sender.AsInteger()) + (displayText ? u"!"_s : u""_s);
    };
    // This handler decides alone what is assigned. A text without a code assigns nothing, so after
    // "nobody knows" the field still holds 2.
    field.OnSetText = [](TField &sender, const QString &text) {
        if (const qsizetype code = texts.indexOf(text); code >= 0)
            sender.SetAsInteger(int(code));
    };
    field.SetText(u"lekki"_s);
    field.SetText(u"nobody knows"_s);
    // AsString passes by OnGetText and gives the bare number. Text and DisplayText both go through
    // it and differ in the displayText flag, which adds the "!".
    EXPECT_EQ(field.AsString(), u"2"_s);
    EXPECT_EQ(field.Text(), u"lekki"_s);
    EXPECT_EQ(field.DisplayText(), u"lekki!"_s);
}

TEST_F(FieldValues, CalculatedAndLookupFieldsFollowTheRow) {
    TADODataSet kinds;
    kinds.AddField(TFieldType::Integer, u"X_I"_s);
    kinds.AddField(TFieldType::String, u"NAZWA"_s, 20);
    TField &shout = kinds.AddField(TFieldType::String, u"SHOUT"_s, 20);
    shout.FieldKind = TFieldKind::Calculated;
    kinds.OnCalcFields = [](TDataSet &set) {
        set.FieldByName(u"SHOUT").SetAsString(set.FieldByName(u"NAZWA").AsString() + u'!');
    };
    kinds.Open();
    // Leaves kinds on the row posted last, "two", which a later check needs in order to show that
    // a lookup doesn't move it.
    for (const auto &[id, name] : {std::pair{1, u"one"_s}, {2, u"two"_s}}) {
        kinds.Insert();
        kinds.FieldByName(u"X_I").SetAsInteger(id);
        kinds.FieldByName(u"NAZWA").SetAsString(name);
        kinds.Post();
    }

    TField &kind = add(TFieldType::Integer, u"X_IKIND"), &name = add(TFieldType::String, u"KIND", 20),
           &twice = add(TFieldType::Integer, u"TWICE");
    // The value of X_IKIND is sought in X_I of kinds, and SHOUT of the row found becomes the value
    // of this field. SHOUT is itself calculated, so 1 leads to "one!".
    name.FieldKind = TFieldKind::Lookup;
    name.KeyFields = u"X_IKIND"_s;
    name.LookupDataSet = &kinds;
    name.LookupKeyFields = u"X_I"_s;
    name.LookupResultField = u"SHOUT"_s;
    twice.FieldKind = TFieldKind::Calculated;
    int calculations = 0;
    table.OnCalcFields = [&](TDataSet &) {
        ++calculations;
        twice.SetAsInteger(2 * kind.AsInteger());
    };
    table.Open();
    EXPECT_TRUE(name.IsNull() && twice.IsNull());
    table.Insert();
    kind.SetAsInteger(1);
    EXPECT_EQ(name.AsString(), u"one!"_s);
    EXPECT_EQ(twice.AsInteger(), 2);
    EXPECT_EQ(kinds.FieldByName(u"SHOUT").AsString(), u"two!"_s) << "the looked-up table stays where it is";
    // With automatic calculation off, an assignment no longer calls OnCalcFields. It is on again
    // before Post, after which both dependent fields follow the new value 2.
    table.AutoCalcFields = false;
    calculations = 0;
    kind.SetAsInteger(2);
    EXPECT_EQ(calculations, 0);
    table.AutoCalcFields = true;
    table.Post();
    EXPECT_EQ(name.AsString(), u"two!"_s);
    EXPECT_EQ(twice.AsInteger(), 4);
    // Several result fields, parted by semicolons, come back as an array in the order asked for; a
    // key that isn't found gives an empty Variant.
    EXPECT_EQ(table.Lookup(u"X_IKIND"_s, 2, u"TWICE;KIND"_s), Variant(Variant::Array{4, u"two!"_s}));
    EXPECT_EQ(table.Lookup(u"X_IKIND"_s, 3, u"TWICE"_s), Variant());
}

TEST_F(FieldValues, FieldsComeAndGoWhileClosed) {
    TDataModule module;
    // This field is owned by the module although it belongs to the table, so ClearFields at the
    // end must also remove it from the module.
    TField *lent = TField::Create(TFieldType::Integer, &module);
    lent->Name = u"TableTX_I"_s;
    lent->FieldName = u"X_I"_s;
    lent->SetDataSet(&table);
    // Has to be set before the next field is added, because that field's own name is made from it:
    // TableT and UWAGI give TableTUWAGI.
    table.Name = u"TableT"_s;
    TField *own = &add(TFieldType::Memo, u"UWAGI");
    EXPECT_EQ(own->Name, u"TableTUWAGI"_s);
    EXPECT_EQ(own->Index(), 1);
    table.Open();
    EXPECT_EQ(own->FieldNo(), 2);
    EXPECT_THROW(add(TFieldType::Memo, u"LATE"), DatabaseError);
    table.Close();
    // Deleting the field object and removing its definition are two separate steps; the definition
    // is found regardless of letter case.
    delete own;
    table.FieldDefs.Delete(u"uwagi");
    table.Open();
    EXPECT_EQ(table.FieldCount(), 1);
    EXPECT_EQ(table.FindField(u"UWAGI"), nullptr);
    EXPECT_EQ(module.FindComponent(u"tabletx_i"), lent);
    table.ClearFields();
    EXPECT_EQ(module.ComponentCount(), 0);
}

TEST_F(FieldValues, BlobsGoThroughFilesAndCoding) {
    // The coding functions are shared by all fields of the program, so they are reset however this
    // test ends, or they would go on working in later tests.
    const auto reset = qScopeGuard([] { fieldCoding = {}; });
    // Marked fields are stored with "#" in front, and read without it.
    const auto isMarked = [](const TField &field) { return (field.Tag & 8) != 0; };
    fieldCoding.encodeText = [=](const TField &field, const QString &text) {
        return isMarked(field) ? u'#' + text : text;
    };
    fieldCoding.decodeText = [](const TField &, const QString &text) {
        return text.startsWith(u'#') ? text.sliced(1) : text;
    };
    fieldCoding.encodeBlob = [=](const TField &field, const QByteArray &bytes) {
        return isMarked(field) ? '#' + bytes : bytes;
    };
    fieldCoding.decodeBlob = [](const TField &, const QByteArray &bytes) {
        return bytes.startsWith('#') ? bytes.sliced(1) : bytes;
    };

    add(TFieldType::String, u"NAZWA", 20).Tag = 8;
    add(TFieldType::Memo, u"MEMO").Tag = 8;
    add(TFieldType::WideMemo, u"WIDE").Tag = 8;
    add(TFieldType::Blob, u"DOK").Tag = 8;
    table.Open();
    table.Insert();
    // The second text has characters outside code page 1250, so it goes into the WideMemo field
    // and not into the Memo, whose bytes are checked in that code page.
    const QString text = u"żółć"_s, wide = u"漢字 ż"_s;
    table.FieldByName(u"NAZWA").SetAsString(text);
    table.FieldByName(u"MEMO").SetAsString(text);
    table.FieldByName(u"WIDE").SetAsString(wide);
    auto &blob = dynamic_cast<TBlobField &>(table.FieldByName(u"DOK"));
    // The length is given because the bytes begin with a zero, at which a plain C string would
    // end.
    blob.LoadFromStream(QByteArray("\0\1\xff", 3));
    table.Post();

    // Recordset columns count from 0 in the order the fields were added, and hold the encoded
    // values: the three blob bytes are stored as four.
    EXPECT_EQ(table.Recordset()->value(0), Variant(u"#żółć"_s));
    EXPECT_EQ(table.Recordset()->value(1), Variant(u"#żółć"_s));
    EXPECT_EQ(table.Recordset()->value(3), Variant(QByteArray("#\0\1\xff", 4)));
    EXPECT_EQ(table.FieldByName(u"NAZWA").AsString(), text);
    EXPECT_EQ(table.FieldByName(u"MEMO").AsBytes(), toCodePage1250(text));
    EXPECT_EQ(table.FieldByName(u"WIDE").AsString(), wide);

    QTemporaryDir folder;
    const QString file = folder.path() + u"\\dok.bin"_s;
    blob.SaveToFile(file);
    table.Edit();
    blob.Clear();
    EXPECT_TRUE(blob.SaveToStream().isEmpty());
    blob.LoadFromFile(file);
    // Three bytes again show that the file holds the decoded blob. A "#" written to it would have
    // come back as a fourth byte.
    EXPECT_EQ(blob.SaveToStream(), QByteArray("\0\1\xff", 3));
    EXPECT_THROW(blob.LoadFromFile(file + u"x"_s), Exception);
}
