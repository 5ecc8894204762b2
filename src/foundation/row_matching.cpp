/*
 * Finds rows by key fields in two stages: the recordset narrows the search with a condition from
 * conditionOf, then valueMatches judges the candidates by the options. splitKeys first pairs field
 * names with values for both. rowMatches tests just the current row, hasCandidateRow stops after
 * the first stage, and findMatchingRow goes through both. GetFilterStr stands apart and writes a
 * condition as filter text.
 */
#include "foundation/row_matching.h"

#include "foundation/lib_text.h"
#include "platform/system/nearest_letters.h"

#include <algorithm>

using namespace Qt::StringLiterals;

namespace {

// A field with the value sought in it. The field belongs to the table, which must outlive the key.
struct Key {
    const TField *field;
    Variant value;
};

std::vector<Key> splitKeys(const TDataSet &table, const QString &fields, const Variant &values) {
    const QStringList names = fields.split(u';', Qt::SkipEmptyParts);
    // A single name takes the value as it is; "A;B" needs an array of two. No name at all fails
    // the size test below and throws as well.
    const Variant::Array all = names.size() > 1 ? values.toArray() : Variant::Array{values};
    if (all.size() != size_t(names.size()))
        throw DatabaseError(u"%1: Key fields and key values differ in number"_s.arg(table.Name));
    std::vector<Key> keys;
    for (const QString &name : names) {
        const TField &field = table.FieldByName(name);
        // One key is added per turn, so the number of keys so far is the index of this name's
        // value.
        Variant value = all[keys.size()];
        if (field.DataType() == TFieldType::String && value.holds<QString>())
            value = nearestLetters(value.as<QString>()); // as the column holds it
        keys.push_back({&field, std::move(value)});
    }
    return keys;
}

// The type of the key picks the comparison, not that of the field: a text key is compared with the
// value's text, even in a number column.
bool valueMatches(const Variant &value, const Variant &key, TLocateOptions options) {
    if (key.holds<QString>()) {
        const auto comparable = [&](const QString &text) {
            return options.CaseInsensitive ? Lib::PLUpperCase(text) : text;
        };
        const QString text = comparable(value.toString()), wanted = comparable(key.toString());
        return options.PartialKey ? text.startsWith(wanted) : text == wanted;
    }
    // A null on either side is settled here, so that it never reaches the conversion to a number,
    // where it could pass for one.
    if (value == key || value.isNull() || key.isNull())
        return value == key;
    if (value.holds<QString>())
        return value.toString() == key.toString();
    return value.toDouble() == key.toDouble(); // 5 finds 5.00
}

// Field numbers count from 1 and columns from 0. A result below 0 means that the recordset has no
// such column, which conditionOf refuses.
int columnOf(const Key &key) { return key.field->FieldNo() - 1; }

ado::RowFilter conditionOf(const TDataSet &table, const std::vector<Key> &keys, TLocateOptions options) {
    ado::RowFilter condition;
    for (const Key &key : keys) {
        if (columnOf(key) < 0)
            throw DatabaseError(
                u"%1: Field '%2' is no column to search"_s.arg(table.Name, key.field->FieldName));
        const bool isLast = &key == &keys.back(); // a partial key is open at its end only
        // With PartialKey and the fields "A;B", A must match in full and B only by its beginning.
        table.Recordset()->require(condition, columnOf(key), key.value, options.PartialKey && isLast);
    }
    return condition;
}

} // namespace

bool rowMatches(const TDataSet &table, const QString &KeyFields, const Variant &KeyValues,
                TLocateOptions Options) {
    // On an empty table the keys aren't even split, so wrong field names don't throw here.
    return !table.IsEmpty() &&
           std::ranges::all_of(splitKeys(table, KeyFields, KeyValues), [&](const Key &key) {
               return valueMatches(key.field->Value(), key.value, Options);
           });
}

QString GetFilterStr(const TField &field, const Variant &value, bool partial) {
    const QString name = field.FieldName.contains(u' ') ? u'[' + field.FieldName + u']' : field.FieldName;
    if (value.isNull())
        return u"(%1=Null)"_s.arg(name);
    QString text = value.toString(), quote;
    // An empty text is compared with "=", since "like" with a bare "*" would no longer ask for an
    // empty field.
    const bool isText = isTextType(field.DataType()), isOpen = isText && partial && !text.isEmpty();
    // Text with an apostrophe is enclosed in "#" like a date, and the quote in use is doubled
    // within: a'b#c becomes #a'b##c#. Numbers get no quotes.
    if (isText || isDateType(field.DataType()))
        quote = isText && !text.contains(u'\'') ? u"'"_s : u"#"_s;
    if (!quote.isEmpty())
        text.replace(quote, quote + quote);
    return u'(' + name + (isOpen ? u" like "_s : u"="_s) + quote + text + (isOpen ? u"*"_s : QString()) +
           quote + u')';
}

bool hasCandidateRow(const TDataSet &table, const QString &KeyFields, const Variant &KeyValues,
                     TLocateOptions Options) {
    const ado::RowFilter condition = conditionOf(table, splitKeys(table, KeyFields, KeyValues), Options);
    return table.Recordset()->findAny(condition).has_value();
}

std::optional<ado::Recordset::Bookmark> findMatchingRow(TDataSet &table, const QString &KeyFields,
                                                        const Variant &KeyValues, TLocateOptions Options) {
    const std::vector<Key> keys = splitKeys(table, KeyFields, KeyValues);
    const ado::RowFilter condition = conditionOf(table, keys, Options);
    const ado::Recordset &rows = *table.Recordset();
    const auto matches = [&](ado::Recordset::Bookmark row) {
        const auto hasKey = [&](const Key &key) {
            return valueMatches(rows.valueIn(row, columnOf(key)), key.value, Options);
        };
        return std::ranges::all_of(keys, hasKey) && table.Shows(row);
    };

    const auto first = rows.findAny(condition);
    // For a full key a hit that passes all tests is enough. A partial key may fit rows with
    // different values, so the sorted search below must decide which comes first.
    if (!first || (!Options.PartialKey && matches(*first)))
        return first;
    // Several rows may meet the condition, which ignores letter case, and differ in their keys.
    QStringList order;
    for (const Key &key : keys)
        order += u'[' + key.field->FieldName + u']';
    // Sorting a clone leaves the order of the table's own recordset alone.
    const auto sorted = rows.clone();
    sorted->setSort(order.join(u','));
    // Each search resumes one row after the last hit; without the + 1 a rejected row would be
    // found again forever.
    for (qsizetype from = 0; sorted->find(condition, from); from = sorted->row() + 1)
        if (matches(sorted->bookmark()))
            return sorted->bookmark();
    return {};
}
