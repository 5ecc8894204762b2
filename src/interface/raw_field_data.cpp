#include "interface/raw_field_data.h"

#include "platform/dataset/field.h"
#include "platform/system/exception.h"

#include <QtEndian>

#include <algorithm>

using namespace Qt::StringLiterals;

namespace RApi {

namespace {

// Hosts' records are packed: no buffer is taken to be aligned.
template <typename Number>
QByteArray bytesOf(Number number) {
    return QByteArray(reinterpret_cast<const char *>(&number), sizeof number);
}

template <typename Letter>
qsizetype textLength(const char *text, int most) {
    qsizetype length = 0;
    while (length < most && qFromUnaligned<Letter>(text + length * qsizetype(sizeof(Letter))) != 0)
        ++length;
    return length;
}

[[noreturn]] void throwNoLayout(const TField &field) {
    throw Exception(u"Pole %1 nie ma stałego rozmiaru"_s.arg(field.FieldName));
}

QByteArray rawData(const TField &field) {
    switch (field.DataType()) {
    case TFieldType::String:
        return field.AsBytes().left(field.Size) + '\0';
    case TFieldType::WideString: {
        const QString text = field.AsString().left(field.Size);
        return QByteArray(reinterpret_cast<const char *>(text.utf16()), (text.size() + 1) * 2);
    }
    case TFieldType::SmallInt:
    case TFieldType::Word:
        return bytesOf(quint16(field.AsInteger()));
    case TFieldType::Boolean:
        return bytesOf(quint16(field.AsBoolean()));
    case TFieldType::Integer:
    case TFieldType::AutoInc:
        return bytesOf(field.AsInteger());
    case TFieldType::LargeInt:
        return bytesOf(field.AsLargeInt());
    case TFieldType::Float:
    case TFieldType::Currency:
    case TFieldType::BCD:
    case TFieldType::Date:
    case TFieldType::Time:
    case TFieldType::DateTime:
        return bytesOf(field.AsFloat());
    case TFieldType::Bytes:
        return field.AsBytes().leftJustified(field.Size, '\0', true);
    case TFieldType::VarBytes: {
        const QByteArray bytes = field.AsBytes().left(field.Size);
        return bytesOf(quint16(bytes.size())) + bytes;
    }
    default:
        throwNoLayout(field);
    }
}

Variant valueOfRawData(const TField &field, const char *data) {
    switch (field.DataType()) {
    case TFieldType::String:
        return QByteArray(data, textLength<char>(data, field.Size));
    case TFieldType::WideString: {
        QString text(textLength<quint16>(data, field.Size), Qt::Uninitialized);
        std::copy_n(data, text.size() * 2, reinterpret_cast<char *>(text.data()));
        return text;
    }
    case TFieldType::SmallInt:
        return int(qFromUnaligned<qint16>(data));
    case TFieldType::Word:
        return int(qFromUnaligned<quint16>(data));
    case TFieldType::Boolean:
        return qFromUnaligned<quint16>(data) != 0;
    case TFieldType::Integer:
    case TFieldType::AutoInc:
        return qFromUnaligned<qint32>(data);
    case TFieldType::LargeInt:
        return qFromUnaligned<qint64>(data);
    case TFieldType::Float:
    case TFieldType::Currency:
    case TFieldType::BCD:
    case TFieldType::Date:
    case TFieldType::Time:
    case TFieldType::DateTime:
        return qFromUnaligned<double>(data);
    case TFieldType::Bytes:
        return QByteArray(data, field.Size);
    case TFieldType::VarBytes:
        return QByteArray(data + 2, std::min<int>(qFromUnaligned<quint16>(data), field.Size));
    default:
        throwNoLayout(field);
    }
}

} // namespace

void readRawData(const TField &field, void *buffer) {
    std::ranges::copy(rawData(field), static_cast<char *>(buffer));
}

void writeRawData(TField &field, const void *buffer) {
    field.SetValue(valueOfRawData(field, static_cast<const char *>(buffer)));
}

} // namespace RApi
