// Texts that users write (statements, conditions, messages): "{table.field}" becomes a value of the current
// row as SQL writes it, "<NAME>" a value of the session.

#include "foundation/lib_codes.h"
#include "foundation/lib_general.h"
#include "foundation/lib_text.h"
#include "foundation/main_var.h"
#include "foundation/my_lib_text.h"
#include "foundation/replacements.h"
#include "platform/system/decimal_point.h"
#include "platform/system/format_date.h"
#include "platform/system/format_number.h"
#include "tables/description/user_references.h"
#include "tables/rado_buffer.h"
#include "tables/rado_table.h"
#include "tables/session_values.h"

#include <algorithm>

using namespace MainVar;
using namespace Qt::StringLiterals;

namespace {

const QString specialApostrophe = u"&rsquo;"_s;

// No value may end the SQL text that it stands in.
QString escaped(QString text, bool specChar) {
    return specChar ? text.replace(u'\'', specialApostrophe) : DoubleAsterisks(text);
}

QString quoted(const QString &text) { return u'\'' + text + u'\''; }

QString sqlNumber(const DecimalDigits &number, int digits = 15) {
    return floatToStr(number, digits, withDecimalPoint());
}

// "table.field" names a field of the table with that outward name. The name loses the table's part.
RADOTable &tableOf(QString &name, RADOTable &own) {
    const qsizetype point = name.indexOf(u'.');
    if (point < 0)
        return own;
    RADOTable *named = RADOTable::FindTableByName(name.first(point));
    RADOTable &table = named ? *named : own;
    name = name.mid(point + 1, 255);
    if (!table.Active())
        table.Reopen();
    return table;
}

struct Prefixes {
    bool saved, shown, whole, unscrambled, scrambled;
};

// They count only in this order; one that stands elsewhere is a part of the field's name.
Prefixes takePrefixes(QString &name) {
    const auto take = [&](QChar prefix) {
        const bool there = name.startsWith(prefix);
        name.remove(0, there);
        return there;
    };
    return {take(u'$'), take(u'#'), take(u'%'), take(u'&'), take(u'^')};
}

// What a reference without "#" and "%" gives.
QString literal(TFieldType type, const Variant &value, bool specChar) {
    if (isTextType(type) || isMemoType(type))
        return quoted(escaped(value.toString(), specChar));
    switch (type) {
    case TFieldType::Integer:
    case TFieldType::AutoInc:
    case TFieldType::SmallInt:
        return QString::number(value.toInt());
    case TFieldType::Float:
        return sqlNumber(value.toDouble());
    case TFieldType::Currency:
        return sqlNumber(value.toMoney(), 19);
    case TFieldType::Boolean:
        return value.toBool() ? u"'-1'"_s : u"'0'"_s;
    case TFieldType::Date:
    case TFieldType::DateTime:
        return MyFormatDateTime(SQLDateFormat, value.toDateTime());
    case TFieldType::Time:
        return sqlNumber(timeOf(value.toDateTime()));
    default:
        return {};
    }
}

bool isInteger(TFieldType type) {
    return type == TFieldType::Integer || type == TFieldType::AutoInc || type == TFieldType::SmallInt;
}

QString currentText(const TField &field, Prefixes form, bool specChar) {
    const TFieldType type = field.DataType();
    if (isTextType(type) || isMemoType(type)) {
        if (form.unscrambled)
            return escaped(DecodeString(field.AsString()), specChar);
        const QString text =
            escaped(form.scrambled ? CodeString(field.AsString()) : field.AsString(), specChar);
        return form.shown ? text : quoted(text);
    }
    if (form.shown)
        return escaped(shownText(field), specChar);
    if (form.whole && (type == TFieldType::Date || type == TFieldType::DateTime))
        return QString::number(qint64(field.AsDateTime()));
    if (!form.whole && isInteger(type))
        return field.AsString(); // nothing for null
    return literal(type, field.Value(), specChar);
}

QString referenceText(RADOTable &own, QString name, bool specChar) {
    const RADOTable &table = tableOf(name, own);
    const Prefixes form = takePrefixes(name);
    const TField *field = table.FindField(name);
    if (!field)
        return {};
    if (!form.saved || !table.Buffer)
        return currentText(*field, form, specChar);
    const TFieldType type = field->DataType();
    const Variant saved = type == TFieldType::Time ? field->Value()
                          : table.InsertState      ? Variant() // the buffer holds another row
                                                   : table.Buffer->valueOf(*field);
    return isMemoType(type) && saved.isNull() ? QString() : literal(type, saved, specChar);
}

// Two minus signs would begin a comment, and the rest of the statement would be lost without a word.
void appendValue(QString &text, const QString &value) {
    if (text.endsWith(u'-') && value.startsWith(u'-'))
        text += u' ';
    text += value;
}

QString withReferences(const QString &text, const std::function<QString(const QString &)> &replacement) {
    QString result;
    std::optional<QString> reference; // one that is never closed is dropped
    for (const QChar letter : text) {
        if (letter == u'{')
            reference.emplace();
        else if (letter == u'}' && reference)
            appendValue(result, replacement(*std::exchange(reference, std::nullopt)));
        else
            (reference ? *reference : result) += letter;
    }
    return result;
}

} // namespace

QString shownText(const TField &field) {
    switch (field.DataType()) {
    case TFieldType::Float:
        return floatToStr(field.AsFloat(), 15, withDecimalPoint(u','));
    case TFieldType::Currency:
        return formatAmount(field.AsCurrency(), 2, withDecimalPoint(u','));
    case TFieldType::Boolean:
        return MyLib::BoolToStr(field.AsBoolean());
    case TFieldType::Date:
    case TFieldType::DateTime:
        return field.AsDateTime() > 0 ? formatDateTime(u"dd-mm-yyyy", field.AsDateTime()) : QString();
    case TFieldType::Time:
        return formatDateTime(u"hh:nn", field.AsDateTime());
    default:
        return isInteger(field.DataType()) ? field.DisplayText() : QString();
    }
}

QString RADOTable::ParseUserObject(const QString &S, bool SpecChar) {
    const auto valueText = [&](const QString &name) { return referenceText(*this, name, SpecChar); };
    QString text;
    const auto insertValues = [&] { text = withReferences(S, valueText); };
    if (!deletedRow) {
        insertValues();
    } else {
        lookInto(deletedRow->clone(), [&] {
            TDataSet::calculate();
            insertValues();
        });
    }
    return expandPlaceholders(text, SpecChar);
}

std::vector<const TField *> fieldsReferredTo(RADOTable &table, const QString &text) {
    std::vector<const TField *> fields;
    withReferences(text, [&](QString name) {
        const RADOTable &named = tableOf(name, table);
        takePrefixes(name);
        if (const TField *field = named.FindField(name))
            fields.push_back(field);
        return QString();
    });
    return fields;
}

QString RADOTable::ChangeUserConsts(const QString &S) { return expandPlaceholders(S, false); }

QString RADOTable::expandPlaceholders(const QString &text, bool SpecChar) {
    if (!text.contains(u'<'))
        return text;
    QString keys; // the table is walked only when they are asked for, and once
    std::vector<Replacement> values = {
        {u"<FIRMNAME>", [&] { return mainFirmName; }},
        {u"<COMPILER.IUMOWA>", [] { return QString::number(mainCompilerIUmowa); }},
        {u"<DATE>", [] { return dateToStr(today()); }},
        {u"<TIME>", [] { return timeToStr(now()); }},
        {u"<INS>", [this] { return InsertState ? u"1>0"_s : u"1<0"_s; }},
        {u"<DEL_IDE>", [this] { return QString::number(DeletedIde); }},
        {u"<CURIDESET>", [&] { return keys.isEmpty() ? keys = keyList() : keys; }},
    };
    for (const SessionValue &each : sessionValues())
        values.push_back({each.mark, each.value});
    for (Replacement &each : values)
        each.value = [SpecChar, value = std::move(each.value)] { return escaped(value(), SpecChar); };
    return withReplacements(text, values);
}

QString RADOTable::keyList() {
    QStringList keys;
    walkDetached([&] {
        keys += FieldByName(PrimaryKeyField).AsString();
        return true;
    });
    return u'(' + keys.join(u',') + u')';
}

TField *RADOTable::GetFieldToSet(QString &U) {
    const QStringView marker = U.contains(u"}:=") ? QStringView(u"}:=") : QStringView(u"}: =");
    const qsizetype end = U.indexOf(marker);
    if (end < 0)
        return nullptr;
    QString name = U.first(end).mid(U.indexOf(u'{') + 1);
    U.remove(0, end + marker.size());
    const RADOTable &table = tableOf(name, *this);
    return table.FindField(name);
}

QString RADOTable::RemoveSpecChar(const QString &S) { return MyStrExchange(S, specialApostrophe, u"'"_s); }
