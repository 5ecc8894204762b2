#pragma once

#include <QByteArray>
#include <QByteArrayView>

#include <vector>

// A picture as pixels, without anything that needs a screen. Lies in memory as the usual toolkits hold it:
// rows from the top, each filled up to 4 bytes; a pixel of 24 or 32 bits is blue, green, red.
struct Bitmap {
    int width = 0, height = 0;
    int bitsPerPixel = 32;        // 1, 4, 8, 16, 24, 32
    std::vector<quint32> palette; // 0x00RRGGBB, up to 8 bits a pixel
    QByteArray rows;

    qsizetype rowSize() const { return (qsizetype(width) * bitsPerPixel + 31) / 32 * 4; }
    friend bool operator==(const Bitmap &, const Bitmap &) = default;
};

quint32 colorAt(const Bitmap &bitmap, int x, int y); // 0x00RRGGBB

// The layout of a .bmp file. Throws when the bytes are no such file or hold packed pixels.
QByteArray toBitmapFile(const Bitmap &bitmap);
Bitmap fromBitmapFile(QByteArrayView file);
