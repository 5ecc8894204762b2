#pragma once

#include <QString>

// Records that programs share byte by byte: packed, in little-endian order, texts in code page 1250 behind a
// byte with their length. A field is its place; integers may lie anywhere, so they are copied and never
// pointed to.
struct PackedText {
    int at, capacity; // a longer text is cut
};
// What such a field gives back of a text.
QString asStored(const QString &text, PackedText field);
struct PackedByte {
    int at;
};
struct PackedInt {
    int at;
};
struct PackedDouble {
    int at;
};

class PackedRecord {
public:
    explicit PackedRecord(quint8 *bytes) : bytes(bytes) {}

    // What another program wrote: a length beyond the capacity counts as that.
    QString operator[](PackedText field) const;
    quint8 operator[](PackedByte field) const { return bytes[field.at]; }
    qint32 operator[](PackedInt field) const;
    double operator[](PackedDouble field) const;

    void set(PackedText field, const QString &text) const;
    void set(PackedByte field, quint8 value) const { bytes[field.at] = value; }
    void set(PackedInt field, qint32 value) const;
    void set(PackedDouble field, double value) const;

    // A byte that tells the other program that all else is written, and its counterpart.
    void announce(PackedByte field, quint8 value) const;
    quint8 awaited(PackedByte field) const;

    const quint8 *start() const { return bytes; }

protected:
    quint8 *bytes;
};
