#include "forms/remote/form_picture.h"

#include "foundation/compression/lz_compress.h"
#include "foundation/compression/lzr_bitmap.h"

#include <QImage>

#include <cstring>

namespace {

// The colours of a picture that names them by number.
QList<QRgb> paletteOf(int bitsPerPixel) {
    if (bitsPerPixel == 1)
        return {0xFF000000, 0xFFFFFFFF};
    if (bitsPerPixel == 4)
        return {0xFF000000, 0xFF800000, 0xFF008000, 0xFF808000, 0xFF000080, 0xFF800080,
                0xFF008080, 0xFFC0C0C0, 0xFF808080, 0xFFFF0000, 0xFF00FF00, 0xFFFFFF00,
                0xFF0000FF, 0xFFFF00FF, 0xFF00FFFF, 0xFFFFFFFF};
    QList<QRgb> colours;
    constexpr int step = 51; // six shades of each colour, then as many greys as there is room for
    for (int red = 0; red <= 255; red += step)
        for (int green = 0; green <= 255; green += step)
            for (int blue = 0; blue <= 255; blue += step)
                colours += qRgb(red, green, blue);
    const int greys = 256 - int(colours.size());
    for (int grey = 1; grey <= greys; ++grey) {
        const int shade = 255 * grey / (greys + 1);
        colours += qRgb(shade, shade, shade);
    }
    return colours;
}

void copyNumbers(const QImage &numbers, Bitmap &bitmap) {
    const int bits = bitmap.bitsPerPixel;
    for (int y = 0; y < bitmap.height; ++y) {
        const uchar *const from = numbers.constScanLine(y);
        char *const row = bitmap.rows.data() + y * bitmap.rowSize();
        for (int x = 0; x < bitmap.width; ++x)
            row[x * bits / 8] |= char(from[x] << (8 - bits - x * bits % 8));
    }
}

void copyColours(const QImage &image, Bitmap &bitmap) {
    for (int y = 0; y < bitmap.height; ++y) {
        char *const row = bitmap.rows.data() + y * bitmap.rowSize();
        std::memcpy(row, image.constScanLine(y), size_t(bitmap.width) * size_t(bitmap.bitsPerPixel) / 8);
        if (bitmap.bitsPerPixel == 32)
            for (int x = 0; x < bitmap.width; ++x)
                row[4 * x + 3] = 0; // would make black differ from 0
    }
}

} // namespace

Bitmap toBitmap(const QImage &image, int bitsPerPixel) {
    Bitmap bitmap{.width = image.width(), .height = image.height()};
    const bool hasPalette = bitsPerPixel == 1 || bitsPerPixel == 4 || bitsPerPixel == 8;
    if (hasPalette || bitsPerPixel == 16 || bitsPerPixel == 24)
        bitmap.bitsPerPixel = bitsPerPixel;
    bitmap.rows = QByteArray(bitmap.rowSize() * bitmap.height, 0);
    if (hasPalette) {
        const QList<QRgb> colours = paletteOf(bitsPerPixel);
        for (const QRgb colour : colours)
            bitmap.palette.push_back(colour & RGB_MASK);
        copyNumbers(image.convertToFormat(QImage::Format_Indexed8, colours, Qt::ThresholdDither), bitmap);
    } else {
        copyColours(image.convertToFormat(bitmap.bitsPerPixel == 16   ? QImage::Format_RGB555
                                          : bitmap.bitsPerPixel == 24 ? QImage::Format_BGR888
                                                                      : QImage::Format_RGB32),
                    bitmap);
    }
    return bitmap;
}

QByteArray encodedPicture(const Bitmap &bitmap, int compression) {
    enum { compressedBitmap = 1, container };
    QByteArray packed;
    if (compression == compressedBitmap) {
        TLZRBitmap compressed;
        static_cast<Bitmap &>(compressed) = bitmap;
        compressed.LZRSaveToStream(packed);
        return packed;
    }
    const QByteArray file = toBitmapFile(bitmap);
    if (compression != container)
        return file;
    TLZCompress compressor;
    compressor.FCompressMode = TLZCompress::Good;
    compressor.FInputStream = &file;
    compressor.FOutputStream = &packed;
    compressor.CompressFile();
    return packed;
}
