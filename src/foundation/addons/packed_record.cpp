#include "foundation/addons/packed_record.h"

#include "platform/system/code_page_1250.h"

#include <QtEndian>

#include <algorithm>
#include <atomic>
#include <bit>

QString asStored(const QString &text, PackedText field) {
    return fromCodePage1250(toCodePage1250(text).left(field.capacity));
}

QString PackedRecord::operator[](PackedText field) const {
    const int length = std::min<int>(bytes[field.at], field.capacity);
    return fromCodePage1250({reinterpret_cast<const char *>(bytes + field.at + 1), length});
}

qint32 PackedRecord::operator[](PackedInt field) const { return qFromLittleEndian<qint32>(bytes + field.at); }

double PackedRecord::operator[](PackedDouble field) const {
    return std::bit_cast<double>(qFromLittleEndian<quint64>(bytes + field.at));
}

void PackedRecord::set(PackedText field, const QString &text) const {
    const QByteArray letters = toCodePage1250(text).left(field.capacity);
    bytes[field.at] = quint8(letters.size());
    std::ranges::copy(letters, bytes + field.at + 1);
}

void PackedRecord::set(PackedInt field, qint32 value) const { qToLittleEndian(value, bytes + field.at); }

void PackedRecord::set(PackedDouble field, double value) const {
    qToLittleEndian(std::bit_cast<quint64>(value), bytes + field.at);
}

void PackedRecord::announce(PackedByte field, quint8 value) const {
    std::atomic_ref(bytes[field.at]).store(value, std::memory_order_release);
}

quint8 PackedRecord::awaited(PackedByte field) const {
    return std::atomic_ref(bytes[field.at]).load(std::memory_order_acquire);
}
