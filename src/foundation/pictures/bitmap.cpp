/*
 * Turns a Bitmap into the bytes of an unpacked .bmp file and back, and reads the colour of single
 * pixels. Files usually begin with the lowest row and a Bitmap with the top one, so rows change
 * their order on the way. When a file is read, its header numbers come through Fields, which
 * throws for an offset beyond the end, and the pixels are copied once the stated sizes have been
 * checked.
 */
#include "foundation/pictures/bitmap.h"

#include "platform/system/exception.h"

#include <QtEndian>

#include <algorithm>
#include <cstdlib>
#include <limits>

using namespace Qt::StringLiterals;

namespace {

constexpr qsizetype fileHeaderSize = 14, infoHeaderSize = 40;

void appendWord(QByteArray &bytes, quint16 value) { bytes.append(char(value)).append(char(value >> 8)); }
void appendLong(QByteArray &bytes, quint32 value) {
    appendWord(bytes, quint16(value));
    appendWord(bytes, quint16(value >> 16));
}

[[noreturn]] void notValid() { throw Exception(u"Bitmap image is not valid"_s); }

// Numbers of a header; everything beyond the end is refused.
class Fields {
public:
    explicit Fields(QByteArrayView file) : file(file) {}
    quint32 longAt(qsizetype at) const { return read<quint32>(at); }
    quint16 wordAt(qsizetype at) const { return read<quint16>(at); }

private:
    template <typename T>
    T read(qsizetype at) const {
        // The size is signed: for a file shorter than the number the right side is negative, and
        // each offset is refused.
        if (at > file.size() - qsizetype(sizeof(T)))
            notValid();
        return qFromLittleEndian<T>(file.data() + at);
    }
    QByteArrayView file;
};

std::vector<quint32> readPalette(const Fields &fields, int bitsPerPixel) {
    if (bitsPerPixel > 8)
        return {};
    // A stated count of 0 means as many colours as the depth allows, 16 for 4 bits. A larger count
    // is cut to that.
    const quint32 possible = 1u << bitsPerPixel, stated = fields.longAt(46);
    std::vector<quint32> palette(stated == 0 ? possible : std::min(stated, possible));
    // The info header states its own length and may be longer than 40 bytes, so the palette's
    // place is counted from there.
    qsizetype at = fileHeaderSize + fields.longAt(fileHeaderSize);
    for (quint32 &color : palette) {
        color = fields.longAt(at) & 0xFFFFFF;
        at += 4;
    }
    return palette;
}

} // namespace

// x and y must lie inside the picture, as they go straight into the offset.
quint32 colorAt(const Bitmap &bitmap, int x, int y) {
    const int bits = bitmap.bitsPerPixel;
    const char *pixel = bitmap.rows.constData() + y * bitmap.rowSize() + x * bits / 8;
    if (bits <= 8) {
        // The leftmost pixel has the highest bits of its byte. With 4 bits and x = 3 the byte is
        // 12 / 8 = 1 and the shift 8 - 4 - 4 = 0, the lower half.
        const uint place = quint8(*pixel) >> (8 - bits - x * bits % 8) & ((1u << bits) - 1);
        // A palette may be shorter than the depth allows; a place beyond it is black.
        return place < bitmap.palette.size() ? bitmap.palette[place] : 0;
    }
    if (bits >= 24)
        return quint8(pixel[2]) << 16 | quint8(pixel[1]) << 8 | quint8(pixel[0]);
    const quint32 packed = qFromLittleEndian<quint16>(pixel); // 5 bits for each colour
    // Multiplying first keeps both ends exact: 31 gives 255 and 16 gives 131.
    const auto widened = [&](int shift) { return (packed >> shift & 31) * 255 / 31; };
    return widened(10) << 16 | widened(5) << 8 | widened(0);
}

QByteArray toBitmapFile(const Bitmap &bitmap) {
    // A picture with 16 colours has its pixels at 14 + 40 + 64 = 118.
    const qsizetype pixelsAt = fileHeaderSize + infoHeaderSize + 4 * qsizetype(bitmap.palette.size());
    QByteArray file("BM");
    file.reserve(pixelsAt + bitmap.rows.size());
    appendLong(file, quint32(pixelsAt + bitmap.rows.size()));
    appendLong(file, 0);
    appendLong(file, quint32(pixelsAt));

    appendLong(file, infoHeaderSize);
    appendLong(file, quint32(bitmap.width));
    appendLong(file, quint32(bitmap.height));
    appendWord(file, 1); // planes
    appendWord(file, quint16(bitmap.bitsPerPixel));
    appendLong(file, 0); // pixels are not packed
    appendLong(file, quint32(bitmap.rows.size()));
    appendLong(file, 0); // no resolution
    appendLong(file, 0);
    appendLong(file, quint32(bitmap.palette.size()));
    appendLong(file, 0);
    for (const quint32 color : bitmap.palette)
        appendLong(file, color);
    for (int row = bitmap.height; row-- > 0;) // the lowest row comes first
        file.append(QByteArrayView(bitmap.rows).sliced(row * bitmap.rowSize(), bitmap.rowSize()));
    return file;
}

Bitmap fromBitmapFile(QByteArrayView file) {
    const Fields fields(file);
    if (!file.startsWith("BM") || fields.longAt(fileHeaderSize) < infoHeaderSize || fields.longAt(30) != 0)
        notValid();
    const qint32 width = qint32(fields.longAt(18)), signedHeight = qint32(fields.longAt(22));
    const bool fromTop = signedHeight < 0;
    const int bits = fields.wordAt(28);
    constexpr int possibleBits[] = {1, 4, 8, 16, 24, 32};
    // The lowest 32-bit number has no positive counterpart, so abs() below couldn't give a height
    // for it.
    if (width < 0 || signedHeight == std::numeric_limits<qint32>::min() ||
        std::ranges::find(possibleBits, bits) == std::end(possibleBits))
        notValid();

    Bitmap bitmap{width, std::abs(signedHeight), bits, readPalette(fields, bits), {}};
    // Without width a row has 0 bytes, which the check below would divide by.
    if (width == 0)
        return bitmap;
    const qsizetype rowSize = bitmap.rowSize(), pixelsAt = fields.longAt(10);
    // Sizes are checked against the bytes at hand before anything of that size is taken from memory.
    if (pixelsAt > file.size() || bitmap.height > (file.size() - pixelsAt) / rowSize)
        notValid();
    bitmap.rows.reserve(rowSize * bitmap.height);
    for (int row = 0; row < bitmap.height; ++row)
        bitmap.rows.append(
            file.sliced(pixelsAt + (fromTop ? row : bitmap.height - 1 - row) * rowSize, rowSize));
    return bitmap;
}
