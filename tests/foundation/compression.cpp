#include "foundation/compression/lz_compress.h"
#include "foundation/compression/lzr_bitmap.h"
#include "foundation/compression/lzrw1kh.h"
#include "platform/system/exception.h"
#include "support/print_qstring.h"

#include <QFile>
#include <QTemporaryDir>

#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include <random>

using namespace Qt::StringLiterals;

namespace {

QByteArray packed(const QByteArray &data, TLZCompress::TCompressMode mode) {
    QByteArray output;
    TLZCompress compressor;
    compressor.FCompressMode = mode;
    compressor.FInputStream = &data;
    compressor.FOutputStream = &output;
    const qint64 size = compressor.CompressFile();
    EXPECT_EQ(size, output.size());
    return output;
}

QByteArray unpacked(const QByteArray &data) {
    QByteArray output;
    TLZCompress compressor;
    compressor.FInputStream = &data;
    compressor.FOutputStream = &output;
    const qint64 size = compressor.DeCompressFile();
    EXPECT_EQ(size, output.size());
    return output;
}

QString failureOf(const std::function<void()> &action) {
    try {
        action();
    } catch (const Exception &failure) {
        return failure.message();
    }
    return {};
}

QByteArray randomBytes(std::mt19937 &random, qsizetype size, int kinds = 256) {
    QByteArray bytes(size, Qt::Uninitialized);
    for (char &byte : bytes)
        byte = char(random() % kinds);
    return bytes;
}

// Texts with repetitions near and far, runs and noise.
QByteArray mixedBytes(std::mt19937 &random, qsizetype size) {
    QByteArray bytes;
    while (bytes.size() < size) {
        const qsizetype length = random() % 300;
        switch (random() % 4) {
        case 0:
            bytes.append(length * 20, char(random()));
            break;
        case 1:
            bytes.append(randomBytes(random, length));
            break;
        default:
            bytes.append(bytes.mid(random() % (bytes.size() + 1), length));
        }
    }
    bytes.truncate(size);
    return bytes;
}

} // namespace

TEST(Compression, BlocksHaveTheirFixedLayout) {
    EXPECT_EQ(Compression({}), QByteArray("\x80"));
    // Eight runs of 4095, a literal, and a match of 7 that repeats it.
    QByteArray expected("\x40\xFF\x40", 3);
    for (int run = 0; run < 8; ++run)
        expected += QByteArray("\x00\x0F\xEFz", 4);
    expected += QByteArray("z\x00\x14", 3);
    EXPECT_EQ(Compression(QByteArray(32768, 'z')).toHex(), expected.toHex());

    std::mt19937 random(1);
    EXPECT_EQ(Compression(randomBytes(random, 32768)).size(), 32769);
    EXPECT_EQ(packed({}, TLZCompress::Fast), QByteArray("WRZL\0\0\0\0\x01\0\x80", 11));
    EXPECT_TRUE(packed(QByteArray(32768, 'z'), TLZCompress::Fast).endsWith(QByteArray("\x01\0\x80", 3)));
}

TEST(Compression, ThoroughStreamHasItsFixedBits) {
    EXPECT_EQ(packed("A rose is a rose is a rose", TLZCompress::Good).toHex(),
              "21485a4c1a000000e6eb3fdfbfffc713eb837fdb3009");
}

TEST(Compression, GivesTheDataBack) {
    std::mt19937 random(2);
    std::vector<QByteArray> samples = {{}, "a", QByteArray(100'000, ' '), randomBytes(random, 70'000)};
    for (const qsizetype size : {2, 59, 60, 61, 4096, 32767, 32768, 32769, 65536, 98303, 98304})
        samples.push_back(mixedBytes(random, size));
    for (const QByteArray &data : samples)
        for (const auto mode : {TLZCompress::Good, TLZCompress::Fast, TLZCompress::Auto})
            EXPECT_TRUE(unpacked(packed(data, mode)) == data) << data.size() << " bytes, mode " << mode;
}

TEST(Compression, ChoosesTheFastWayForWhatShrinksWell) {
    EXPECT_TRUE(packed(QByteArray(98304, 'z'), TLZCompress::Auto).startsWith(LZRWIdentifier));
    std::mt19937 random(3);
    EXPECT_TRUE(packed(randomBytes(random, 98304), TLZCompress::Auto).startsWith(LZHIdentifier));

    const QByteArray small(98303, 'z');
    QByteArray output;
    TLZCompress compressor;
    compressor.FInputStream = &small;
    compressor.FOutputStream = &output;
    compressor.CompressFile();
    EXPECT_TRUE(output.startsWith(LZHIdentifier));
    EXPECT_EQ(compressor.FCompressMode, TLZCompress::Good);
}

// Whatever stands in the stream, the answer is the data or one of the errors; the sanitizers watch the
// memory.
TEST(Compression, RefusesDamagedInput) {
    std::mt19937 random(4);
    const QByteArray data = mixedBytes(random, 40'000);
    const auto anError =
        testing::AnyOf(u"Lzrw1 : Error reading from input stream !"_s,
                       u"Lzrw1 (decompression LZRW1/KH) : Original and compressed sizes do not match !"_s,
                       u"Lzrw1 (LZH decompression) : Original and compressed sizes do not match !"_s);
    for (const auto mode : {TLZCompress::Good, TLZCompress::Fast}) {
        const QByteArray whole = packed(data, mode);
        for (int round = 0; round < 300; ++round) {
            QByteArray damaged = whole;
            for (int change = random() % 4; change >= 0; --change)
                damaged[8 + random() % (damaged.size() - 8)] = char(random());
            if (round % 3 == 0) // a size field of any value, with less data behind it
                damaged.replace(4, 4, randomBytes(random, 4)).truncate(8 + random() % 2000);
            QByteArray output;
            const QString failure = failureOf([&] { output = unpacked(damaged); });
            if (failure.isEmpty())
                EXPECT_EQ(output.size(), data.size());
            else
                EXPECT_THAT(failure, anError);
        }
        QByteArray tooLarge = whole;
        tooLarge[5] = char(tooLarge[5] + 1);
        EXPECT_TRUE(failureOf([&] { unpacked(tooLarge); }).endsWith(u"sizes do not match !"));
    }
    EXPECT_EQ(failureOf([] { unpacked("PK\3\4abcdefgh"); }),
              u"Lzrw1 decompression : input stream contains no valid header !"_s);
}

TEST(Compression, RefusesEveryKindOfDamagedBlock) {
    const std::pair<const char *, QByteArray> blocks[] = {
        {"empty", {}},
        {"too long", char(0x80) + QByteArray(32769, 'x')},
        {"no command word", "\x40"},
        {"half a match", QByteArray("\x40\x40\x00q\x00", 5)},
        {"match before the start", QByteArray("\x40\x40\x00q\x00\x20", 6)},
        {"half a run", QByteArray("\x40\x80\x00\x00\x00\x00", 6)},
        {"too much data", QByteArray("\x40\xFF\x80", 3) + QByteArray("\x00\x0F\xEFz", 4).repeated(9)},
    };
    for (const auto &[name, block] : blocks)
        EXPECT_FALSE(Decompression(block)) << name;
}

TEST(Compression, WorksOnFilesAndKeepsThemWhenItFails) {
    const QTemporaryDir folder;
    const QString name = folder.filePath(u"list.txt"_s);
    const QByteArray text = QByteArray("lista płac;").repeated(5000);
    const auto contents = [&] {
        QFile file(name);
        EXPECT_TRUE(file.open(QIODevice::ReadOnly));
        return file.readAll();
    };
    QFile file(name);
    ASSERT_TRUE(file.open(QIODevice::WriteOnly));
    file.write(text);
    file.close();

    TLZCompress compressor;
    compressor.FUseStream = false;
    compressor.FIn = compressor.FOut = name;
    compressor.ArchiveName = folder.path() + u"\\list.txt"_s; // onto itself: the hardest case
    int lastPercent = 0;
    compressor.fProgressStatus = [&](TLZCompress &, auto, qint64, qint64, int percent) {
        lastPercent = percent;
    };
    EXPECT_EQ(failureOf([&] { compressor.DeCompressFile(); }),
              name + u" : Lzrw1 decompression : this file has no valid header !"_s);
    EXPECT_EQ(contents(), text);
    compressor.CompressFile();
    EXPECT_EQ(lastPercent, 100);
    EXPECT_LT(contents().size(), text.size() / 10);
    compressor.DeCompressFile();
    EXPECT_EQ(contents(), text);

    compressor.FIn = folder.filePath(u"none"_s);
    EXPECT_EQ(failureOf([&] { compressor.CompressFile(); }),
              u"Lzrw1 compression : Failed to obtain the size of : "_s + compressor.FIn);
}

TEST(Bitmap, SurvivesItsFileLayoutAndCompression) {
    std::mt19937 random(5);
    for (const int bits : {1, 4, 8, 16, 24, 32}) {
        TLZRBitmap bitmap;
        bitmap.width = 37;
        bitmap.height = 5;
        bitmap.bitsPerPixel = bits;
        if (bits <= 8)
            bitmap.palette.assign(1 << bits, 0x123456);
        bitmap.rows = randomBytes(random, 5 * bitmap.rowSize());

        QByteArray stream("before");
        const qint64 size = bitmap.LZRSaveToStream(stream);
        EXPECT_EQ(stream.size(), 6 + size);
        TLZRBitmap loaded;
        loaded.LZRLoadFromStream(stream.mid(6));
        EXPECT_TRUE(loaded == bitmap) << bits << " bits";

        const QByteArray file = toBitmapFile(bitmap);
        for (qsizetype length = 0; length < file.size(); ++length)
            EXPECT_THROW(fromBitmapFile(file.first(length)), Exception);
    }
    // One pixel: blue, green, red, and a byte that fills the row.
    EXPECT_EQ(toBitmapFile({1, 1, 24, {}, QByteArray("\x01\x02\x03\x00", 4)}).toHex(),
              "424d3a0000000000000036000000280000000100000001000000010018000000000004000000000000000000000000"
              "00000000"
              "00000001020300");
}
