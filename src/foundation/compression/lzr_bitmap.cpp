/*
 * Turns a picture into a bitmap file in memory and packs it in the fast mode, and goes back the
 * same way. The file versions only move bytes between disk and the stream versions, which do the
 * packing. A failure to open, write or unpack ends in an Exception.
 */
#include "foundation/compression/lzr_bitmap.h"

#include "foundation/compression/lz_compress.h"
#include "platform/system/exception.h"
#include "platform/system/system_path.h"

#include <QFile>
#include <QSaveFile>

using namespace Qt::StringLiterals;

qint64 TLZRBitmap::LZRSaveToStream(QByteArray &stream) const {
    const QByteArray file = toBitmapFile(*this);
    QByteArray packed;
    TLZCompress compressor;
    compressor.FCompressMode = TLZCompress::Fast;
    compressor.FInputStream = &file;
    compressor.FOutputStream = &packed;
    const qint64 size = compressor.CompressFile();
    stream.append(packed);
    return size;
}

qint64 TLZRBitmap::LZRSaveToFile(const QString &fileName) const {
    QByteArray packed;
    const qint64 size = LZRSaveToStream(packed);
    QSaveFile file(systemPath(fileName));
    if (!file.open(QIODevice::WriteOnly))
        throw Exception(u"Lzrw1 (de)compression : Failed to open output file : "_s + fileName);
    // CompressFile's count must equal the length of packed, or a complete write would count as
    // failed. QSaveFile replaces an earlier file only on commit, so a failed save leaves that one
    // as it was.
    if (file.write(packed) != size || !file.commit())
        throw Exception(u"Lzrw1 : Error writing to output file : "_s + fileName);
    return size;
}

// The header is skipped unread: the blocks alone tell where the picture ends.
void TLZRBitmap::LZRLoadFromStream(const QByteArray &stream) {
    constexpr qsizetype headerSize = 8;
    qsizetype at = headerSize;
    const auto read = [&](qsizetype atMost) {
        const QByteArray bytes = stream.mid(at, atMost);
        at += bytes.size();
        return bytes;
    };
    QByteArray file;
    if (!unpackBlocks(read, [&](QByteArrayView bytes) { file.append(bytes); }))
        throw Exception(u"Lzrw1 : Error reading from input stream !"_s);
    // Assigned last, so a stream that can't be unpacked leaves the present picture untouched.
    Bitmap::operator=(fromBitmapFile(file));
}

void TLZRBitmap::LZRLoadFromFile(const QString &fileName) {
    QFile file(systemPath(fileName));
    if (!file.open(QIODevice::ReadOnly))
        throw Exception(u"Lzrw1 (de)compression : Failed to open input file : "_s + fileName);
    LZRLoadFromStream(file.readAll());
}
