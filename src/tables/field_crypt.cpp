#include "tables/field_crypt.h"

#include "foundation/field_key.h"
#include "foundation/stored_constants.h"
#include "platform/dataset/field.h"
#include "platform/system/code_page_1250.h"
#include "platform/system/exception.h"

#include <QRandomGenerator>

using namespace Qt::StringLiterals;
using namespace MainVar;

namespace {

constexpr qsizetype headerSize = codedValueMarker.size();
constexpr int shifts = 255, longestText = 255;
constexpr int blobKeyBytes = 64;

FieldKeyUse useOfKey = FieldKeyUse::readAndWrite;

QByteArray header() {
    QByteArray bytes(reinterpret_cast<const char *>(codedValueMarker.data()), headerSize);
    EncodeWithKey(bytes, 0);
    return bytes;
}

QByteArray shiftedBlob(QByteArray bytes, quint8 shift, int direction) {
    char *data = bytes.data();
    for (qsizetype i = 0; i < bytes.size(); ++i)
        data[i] = char(data[i] + direction * (fieldKeyByte(int(i % blobKeyBytes)) + shift));
    return bytes;
}

QByteArray encodeBlob(const TField &field, const QByteArray &plain) {
    if (!isMarkedForCoding(field) || plain.isEmpty() || !writesCoded())
        return plain;
    const auto shift = quint8(QRandomGenerator::global()->bounded(1, 254));
    return header() + char(shift) + shiftedBlob(plain, shift, 1);
}

QByteArray decodeBlob(const TField &, const QByteArray &stored) {
    if (stored.size() <= headerSize || mainFieldKey.isEmpty() || !stored.startsWith(header()))
        return stored;
    return shiftedBlob(stored.sliced(headerSize + 1), quint8(stored[headerSize]), -1);
}

// Like any text that is too long for its column it is cut, here so that it fits once coded.
QString encodeText(const TField &field, const QString &plain) {
    if (!isMarkedForCoding(field) || !writesCoded())
        return plain;
    return EncodeFieldString(field.Size > codedTextGrowth ? plain.left(field.Size - codedTextGrowth) : plain);
}

} // namespace

void setFieldKey(QByteArray key, FieldKeyUse use) {
    // The header has no shift by which it could avoid a zero byte, so the key gives way.
    for (qsizetype place = 1; place <= headerSize && place < key.size(); ++place)
        if (quint8(key.at(place) + codedValueMarker[size_t(place - 1)]) == 0)
            key[place] = char(key.at(place) + 1);
    mainFieldKey = key;
    useOfKey = use;
    mainFieldEncryption = !key.isEmpty();
    fieldCoding = {};
    if (mainFieldEncryption)
        fieldCoding = {[](const TField &, const QString &stored) { return DecodeFieldString(stored); },
                       encodeText, decodeBlob, encodeBlob};
}

bool writesCoded() { return !mainFieldKey.isEmpty() && useOfKey == FieldKeyUse::readAndWrite; }

bool isMarkedForCoding(const TField &field) { return field.Tag & codedFieldMark; }

bool isCodedString(const TField &field) {
    return mainFieldEncryption && isMarkedForCoding(field) && field.DataType() == TFieldType::String &&
           field.FieldKind == TFieldKind::Data && field.Origin.isEmpty();
}

bool EncodeWithKey(QByteArray &text, quint8 shift) {
    QByteArray coded = text;
    for (int i = 0; i < coded.size(); ++i)
        coded[i] = char(text.at(i) + fieldKeyByte(i + 1) + shift);
    if (coded.contains('\0'))
        return false;
    text = coded;
    return true;
}

QByteArray DecodeWithKey(QByteArray text, quint8 shift) {
    for (int i = 0; i < text.size(); ++i)
        text[i] = char(text.at(i) - fieldKeyByte(i + 1) - shift);
    return text;
}

QString EncodeFieldString(const QString &plain) {
    if (!writesCoded() || plain.count(u'*') == plain.size())
        return plain;
    QByteArray block = toCodePage1250(plain);
    if (block.size() <= longestText) {
        block.prepend(char(block.size()));
        const int first = QRandomGenerator::global()->bounded(shifts - 1);
        for (int tried = 0; tried < shifts; ++tried)
            if (const auto shift = quint8((first + tried) % shifts + 1); EncodeWithKey(block, shift))
                return fromCodePage1250(QByteArray(header() + char(shift) + block));
    }
    throw Exception(u"Tekst jest za długi, aby go zaszyfrować (%1 znaków)"_s.arg(plain.size()));
}

QString DecodeFieldString(const QString &text) {
    if (text.size() <= codedTextGrowth || mainFieldKey.isEmpty())
        return text;
    const QString mark = fromCodePage1250(header());
    QString result = text;
    for (qsizetype at = result.indexOf(mark); at >= 0; at = result.indexOf(mark, at)) {
        const QByteArray coded = toCodePage1250(QStringView(result).mid(at + headerSize, 2 + longestText));
        const QByteArray block = coded.isEmpty() ? coded : DecodeWithKey(coded.sliced(1), quint8(coded[0]));
        const qsizetype length = block.isEmpty() ? 0 : quint8(block[0]);
        if (length < block.size())
            result.replace(at, length + codedTextGrowth, fromCodePage1250(block.sliced(1, length)));
        else
            at += headerSize; // its end was cut off: it stays as it is stored
    }
    return result;
}
