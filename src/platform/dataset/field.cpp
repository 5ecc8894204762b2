#include "platform/dataset/field.h"

#include "platform/dataset/dataset.h"
#include "platform/dataset/field_value.h"
#include "platform/system/code_page_1250.h"
#include "platform/system/exception.h"
#include "platform/system/nearest_letters.h"
#include "platform/system/system_path.h"

#include <QFile>
#include <QScopedValueRollback>

#include <algorithm>

using namespace Qt::StringLiterals;

TFieldCoding fieldCoding;

namespace {

// Coded bytes of a memo stand in its text as one character each.
QString decodedMemo(const TField &field, const QString &stored) {
    if (!fieldCoding.decodeBlob || !fitsCodePage1250(stored))
        return stored;
    const QByteArray bytes = toCodePage1250(stored);
    const QByteArray plain = fieldCoding.decodeBlob(field, bytes);
    return plain == bytes ? stored : bytesText(field.DataType(), plain);
}

QString encodedMemo(const TField &field, const QString &text) {
    if (!fieldCoding.encodeBlob)
        return text;
    const QByteArray bytes = textBytes(field.DataType(), text);
    const QByteArray coded = fieldCoding.encodeBlob(field, bytes);
    return coded == bytes ? text : fromCodePage1250(coded);
}

Variant decoded(const TField &field, Variant value) {
    const TFieldType type = field.DataType();
    if (value.isNull())
        return value;
    if (type == TFieldType::String && fieldCoding.decodeText)
        return fieldCoding.decodeText(field, value.as<QString>());
    if (isMemoType(type))
        return decodedMemo(field, value.as<QString>());
    if (isBlobType(type) && fieldCoding.decodeBlob)
        return fieldCoding.decodeBlob(field, value.as<QByteArray>());
    return value;
}

Variant encoded(const TField &field, Variant value) {
    const TFieldType type = field.DataType();
    if (value.isNull())
        return value;
    if (type == TFieldType::String && fieldCoding.encodeText)
        return fieldCoding.encodeText(field, value.as<QString>());
    if (isMemoType(type))
        return encodedMemo(field, value.as<QString>());
    if (isBlobType(type) && fieldCoding.encodeBlob)
        return fieldCoding.encodeBlob(field, value.as<QByteArray>());
    return value;
}

void cutToSize(const TField &field, Variant &value) {
    if (isTextType(field.DataType()) && field.Size > 0 && value.toString().size() > field.Size)
        value = value.toString().left(field.Size);
}

// With the letters that the column holds.
Variant storable(const TField &field, Variant value) {
    const bool isNarrow = field.DataType() == TFieldType::String || field.DataType() == TFieldType::Memo;
    if (!isNarrow || !value.holds<QString>())
        return value;
    return nearestInCodePage1250(value.as<QString>());
}

} // namespace

TField *TField::Create(TFieldType type, TComponent *owner) {
    return isBlobType(type) ? new TBlobField(type, owner) : new TField(type, owner);
}

TField::~TField() {
    beginDestruction();
    if (dataSet)
        dataSet->removeField(*this);
}

void TField::SetDataSet(TDataSet *newDataSet) {
    if (newDataSet == dataSet)
        return;
    if (dataSet)
        dataSet->removeField(*this);
    if (newDataSet)
        newDataSet->appendField(*this);
}

void TField::Widen() {
    if (type == TFieldType::String)
        type = TFieldType::WideString;
    else if (type == TFieldType::Memo)
        type = TFieldType::WideMemo;
}

int TField::Index() const {
    return dataSet ? int(std::ranges::find(dataSet->fields, this) - dataSet->fields.begin()) : -1;
}

int TField::DisplayWidth() const {
    if (displayWidth > 0)
        return displayWidth;
    return isTextType(type) && Size > 0 ? Size : 10;
}

// --- Reading

Variant TField::Value() const {
    if (proposed)
        return *proposed;
    return dataSet ? readable(dataSet->storedValue(*this)) : Variant();
}

Variant TField::readable(const Variant &stored) const {
    const Variant value = fieldValue(type, stored);
    const bool isLeft = value.holds<QByteArray>() && value.as<QByteArray>().isEmpty();
    return decoded(*this, isLeft ? dataSet->contentOnServer(*this) : value);
}

QString TField::AsString() const { return fieldText(type, Value()); }
int TField::AsInteger() const { return Value().toInt(); }
qint64 TField::AsLargeInt() const { return Value().toInt64(); }
bool TField::AsBoolean() const { return Value().toBool(); }
double TField::AsFloat() const { return Value().toDouble(); }
Money TField::AsCurrency() const { return Value().toMoney(); }
TDateTime TField::AsDateTime() const { return Value().toDateTime(); }

QByteArray TField::AsBytes() const {
    const Variant value = Value();
    return value.holds<QString>() ? textBytes(type, value.as<QString>()) : value.toBytes();
}

QString TField::Text() const {
    if (!OnGetText)
        return AsString();
    QString text;
    OnGetText(const_cast<TField &>(*this), text, false);
    return text;
}

QString TField::DisplayText() const {
    if (!OnGetText)
        return displayText(type, Value(), DisplayFormat);
    QString text;
    OnGetText(const_cast<TField &>(*this), text, true);
    return text;
}

// --- Writing

void TField::SetValue(const Variant &value) {
    if (!dataSet)
        throw DatabaseError(u"Field '%1' has no dataset"_s.arg(DisplayLabel()));
    dataSet->checkCanAssign(*this);
    Variant converted;
    try {
        converted = fieldValue(type, value);
    } catch (const Exception &error) {
        throw DatabaseError(u"Wrong value for field '%1': %2"_s.arg(DisplayLabel(), error.message()));
    }
    const Variant entered = converted;
    cutToSize(*this, converted);
    if (OnValidate) {
        const QScopedValueRollback<const Variant *> reading(proposed, &converted);
        const QScopedValueRollback busy(dataSet->inOwnStep, true);
        const QScopedValueRollback atWork(TDataSet::RulesAtWork, TDataSet::RulesAtWork + 1);
        OnValidate(*this); // a password is checked as it was typed
    }
    converted = storable(*this, std::move(converted));
    cutToSize(*this, converted); // some letters are spelled by two
    if (entered.holds<QString>()) {
        dataSet->lostTexts.removeOne(FieldName);
        if (converted != entered && TDataSet::RulesAtWork == 0) // nobody could correct what a rule fills in
            dataSet->lostTexts += FieldName;
    }
    dataSet->assign(*this, encoded(*this, std::move(converted)));
}

void TField::SetAsString(const QString &value) { SetValue(value); }

void TField::SetText(const QString &text) {
    if (OnSetText)
        OnSetText(*this, text);
    else
        SetAsString(text);
}

// --- Files

void TBlobField::SaveToFile(const QString &fileName) const {
    QFile file(systemPath(fileName));
    const QByteArray content = AsBytes();
    if (!file.open(QIODevice::WriteOnly) || file.write(content) != content.size() || !file.flush())
        throw Exception(u"Cannot create file \"%1\". %2"_s.arg(fileName, file.errorString()));
}

void TBlobField::LoadFromFile(const QString &fileName) {
    QFile file(systemPath(fileName));
    if (!file.open(QIODevice::ReadOnly))
        throw Exception(u"Cannot open file \"%1\". %2"_s.arg(fileName, file.errorString()));
    SetAsBytes(file.readAll());
}
