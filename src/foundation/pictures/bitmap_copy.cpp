/*
 * Combines a rectangle of one bitmap into another row by row, treating each row as a string of
 * bits so that the pixel size doesn't matter. BitmapCopyEx clips the rectangle against both
 * bitmaps and turns pixels into bit positions. copyBits then walks the target bytes, fetches the
 * eight source bits that fall on each through bitsAt, and merges them with combined under a mask.
 */
#include "foundation/pictures/bitmap_copy.h"

#include <algorithm>

namespace {

constexpr qsizetype bitsPerByte = 8;

quint8 combined(quint8 target, quint8 source, CopyMode mode) {
    switch (mode) {
    case CopyMode::sourceAnd:
        return target & source;
    case CopyMode::sourceOr:
        return target | source;
    case CopyMode::sourceInvert:
        return target ^ source;
    case CopyMode::source:
        break;
    }
    return source;
}

// Eight bits that may begin within a byte; what lies outside the row is 0.
quint8 bitsAt(QByteArrayView row, qsizetype bit) {
    // Plain division would round -3 up to byte 0. As byte -1 with shift 5 it yields three zero
    // bits, then the first five bits of the row.
    const qsizetype byte = bit < 0 ? -1 : bit / bitsPerByte, shift = bit - byte * bitsPerByte;
    const auto at = [&](qsizetype place) {
        return place < 0 || place >= row.size() ? 0 : quint8(row[place]);
    };
    return quint8((at(byte) << bitsPerByte | at(byte + 1)) >> (bitsPerByte - shift));
}

// The first pixel of a byte has its highest bits.
void copyBits(char *row, qsizetype to, QByteArrayView source, qsizetype from, qsizetype count,
              CopyMode mode) {
    const qsizetype end = to + count;
    for (qsizetype bit = to / bitsPerByte * bitsPerByte; bit < end; bit += bitsPerByte) {
        quint8 touched = 0xFF;
        // The masks keep neighbouring pixels in the first and last byte: bits 3 and 4 alone (to 3,
        // end 5) give 0x1F & 0xF8 = 0x18.
        if (bit < to)
            touched &= quint8(0xFF >> (to - bit));
        if (bit + bitsPerByte > end)
            touched &= quint8(0xFF << (bit + bitsPerByte - end));
        const quint8 before = quint8(row[bit / bitsPerByte]);
        const quint8 after = combined(before, bitsAt(source, from + bit - to), mode);
        row[bit / bitsPerByte] = char((before & ~touched) | (after & touched));
    }
}

} // namespace

void BitmapCopyEx(Bitmap &bitmap, const Bitmap &source, int xp, int yp, int w, int h, int xsrc, int ysrc,
                  CopyMode mode) {
    if (xp < 0 || yp < 0 || w < 0 || h < 0 || bitmap.bitsPerPixel != source.bitsPerPixel)
        return;
    // A negative source offset skips pixels on both sides: with xsrc -2, source pixel 0 lands at
    // xp + 2.
    const int left = std::max(0, -xsrc), top = std::max(0, -ysrc);
    const int right = std::min({w, bitmap.width - xp, source.width - xsrc}),
              bottom = std::min({h, bitmap.height - yp, source.height - ysrc});
    // Only the width needs this test, as the loop below doesn't run when top reaches bottom.
    if (left >= right)
        return;
    const qsizetype bits = bitmap.bitsPerPixel;
    const QByteArray rows = source.rows; // stay as they are when a bitmap is copied within itself
    for (int row = top; row < bottom; ++row)
        copyBits(bitmap.rows.data() + (yp + row) * bitmap.rowSize(), (xp + left) * bits,
                 QByteArrayView(rows).sliced((ysrc + row) * source.rowSize(), source.rowSize()),
                 (xsrc + left) * bits, (right - left) * bits, mode);
}
