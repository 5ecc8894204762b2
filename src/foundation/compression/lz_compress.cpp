/*
 * Packs and unpacks data between two files or two byte arrays, behind a header of a 4-byte format
 * name and the original size in 4 bytes. CompressFile and DeCompressFile each set up a Transfer,
 * which opens both ends, counts the bytes and reports progress. They hand its reader and writer to
 * the LZH functions or to the block functions here, then check the byte counts. Only after that
 * does finish deliver the output.
 */
#include "foundation/compression/lz_compress.h"

#include "foundation/compression/lzh.h"
#include "foundation/compression/lzrw1kh.h"
#include "platform/system/exception.h"
#include "platform/system/system_path.h"

#include <QBuffer>
#include <QFile>
#include <QFileInfo>
#include <QSaveFile>
#include <QtEndian>

#include <limits>
#include <optional>

using namespace Qt::StringLiterals;

// Each block follows its packed length, 2 bytes with the low one first. Only a short block ends
// the stream, so data of exactly two full blocks yields a third one made from no bytes.
void packBlocks(const ByteReader &read, const ByteWriter &write) {
    QByteArray data;
    do {
        data = read(maxBlockData);
        const QByteArray block = Compression(data);
        QByteArray withLength(sizeof(quint16), Qt::Uninitialized);
        qToLittleEndian(quint16(block.size()), withLength.data());
        write(withLength + block);
    } while (data.size() == maxBlockData);
}

bool unpackBlocks(const ByteReader &read, const ByteWriter &write) {
    std::optional<QByteArray> data;
    do {
        const QByteArray length = read(sizeof(quint16));
        if (length.size() < qsizetype(sizeof(quint16)))
            return false;
        const QByteArray block = read(qFromLittleEndian<quint16>(length.data()));
        // The blocks before a damaged one have already been written by now, so the caller has to
        // discard its output on false.
        if (block.size() < qFromLittleEndian<quint16>(length.data()))
            return false;
        data = Decompression(block);
        if (!data)
            return false;
        write(*data);
    } while (data->size() == maxBlockData);
    return true;
}

// The way between input and output of one call, with the words of its failures.
class TLZCompress::Transfer {
public:
    explicit Transfer(TLZCompress &owner) : owner(owner) {
        if (owner.FUseStream)
            openMemory();
        else
            openFiles();
        // Has to be set before anything else runs: the choice of mode, the size check and the
        // percentages depend on it.
        owner.fFileSize = input->size();
    }

    QByteArray read(qsizetype atMost) {
        QByteArray bytes(atMost, Qt::Uninitialized);
        const qint64 count = input->read(bytes.data(), atMost);
        if (count < 0)
            failReading();
        bytes.truncate(count);
        bytesIn += count;
        return bytes;
    }

    // Leaves the position and bytesIn as they were, so the samples don't upset the later
    // comparison of readCount with the file size.
    QByteArray readAt(qint64 offset, qsizetype size) {
        const qint64 back = input->pos();
        if (!input->seek(offset))
            failReading();
        const QByteArray bytes = input->read(size);
        if (bytes.size() != size || !input->seek(back))
            failReading();
        return bytes;
    }

    void write(QByteArrayView bytes) {
        if (output->write(bytes.data(), bytes.size()) != bytes.size())
            failWriting();
        bytesOut += bytes.size();
    }

    // What a compressor reads and writes through; `kind` tells the progress handler what goes on.
    ByteReader reader(TProgressType kind) {
        // The function holds a pointer to this Transfer and must not outlive it.
        return [this, kind](qsizetype atMost) {
            QByteArray bytes = read(atMost);
            report(kind);
            return bytes;
        };
    }
    ByteWriter writer(TProgressType kind) {
        return [this, kind](QByteArrayView bytes) {
            write(bytes);
            report(kind);
        };
    }

    // Until here the output is not there: a failure leaves neither half a file nor a lost one, even when
    // input and output are the same.
    qint64 finish() {
        if (owner.FUseStream)
            *owner.FOutputStream = memoryOut.data();
        else if (!fileOut.commit())
            failWriting();
        return bytesOut;
    }

    qint64 readCount() const { return bytesIn; }
    qint64 writtenCount() const { return bytesOut; }

    [[noreturn]] void failReading() const {
        throw Exception((owner.FUseStream ? u"Lzrw1 : Error reading from input stream !"_s
                                          : u"Lzrw1 : Error reading from input file : "_s + owner.FIn) +
                        way);
    }

    // Stays empty until CompressFile has chosen the format, and throughout DeCompressFile.
    QString way; // ends the message of a read error

private:
    void openMemory() {
        if (!owner.FInputStream)
            throw Exception(u"Lzrw1 (de)compression : Failed to initialize input stream !"_s);
        if (!owner.FOutputStream)
            throw Exception(u"Lzrw1 (de)compression : Failed to initialize output stream !"_s);
        memoryIn.setData(*owner.FInputStream);
        memoryIn.open(QIODevice::ReadOnly);
        memoryOut.open(QIODevice::WriteOnly);
        input = &memoryIn;
        output = &memoryOut;
    }

    void openFiles() {
        if (!QFileInfo(systemPath(owner.FIn)).isFile())
            throw Exception(u"Lzrw1 compression : Failed to obtain the size of : "_s + owner.FIn);
        fileIn.setFileName(systemPath(owner.FIn));
        if (!fileIn.open(QIODevice::ReadOnly))
            throw Exception(u"Lzrw1 (de)compression : Failed to open input file : "_s + owner.FIn);
        fileOut.setFileName(systemPath(owner.ArchiveName));
        if (!fileOut.open(QIODevice::WriteOnly))
            throw Exception(u"Lzrw1 (de)compression : Failed to open output file : "_s + owner.FOut);
        input = &fileIn;
        output = &fileOut;
    }

    [[noreturn]] void failWriting() const {
        throw Exception(owner.FUseStream ? u"Lzrw1 : Error writing to output stream !"_s
                                         : u"Lzrw1 : Error writing to output file : "_s + owner.FOut);
    }

    void report(TProgressType kind) {
        // An empty input would divide by zero. ptNothing silences one side, so the block functions
        // report once per block, on writing.
        if (owner.fProgressStatus && owner.fFileSize > 0 && kind != ptNothing)
            owner.fProgressStatus(owner, kind, bytesIn, bytesOut, int(bytesIn * 100 / owner.fFileSize));
    }

    TLZCompress &owner;
    QBuffer memoryIn, memoryOut;
    QFile fileIn;
    QSaveFile fileOut;
    QIODevice *input = nullptr, *output = nullptr;
    qint64 bytesIn = 0, bytesOut = 0;
};

// Two samples from the middle of the data tell whether the fast way shrinks them enough.
TLZCompress::TCompressMode TLZCompress::chosenMode(Transfer &transfer) {
    if (FCompressMode != Auto)
        return FCompressMode;
    // FCompressMode itself is overwritten, so a later call on the same object no longer takes
    // samples unless Auto is set again.
    if (fFileSize < 3 * maxBlockData) // too small for samples; callers rely on the choice being kept
        return FCompressMode = Good;
    qint64 packed = 0;
    // Each offset is rounded down to a block boundary, so a sample is a block that packBlocks
    // would cut. From three blocks on, the second sample still ends within the data.
    for (const qint64 offset : {fFileSize / 3, 2 * fFileSize / 3})
        packed += Compression(transfer.readAt(offset / maxBlockData * maxBlockData, maxBlockData)).size();
    // With a threshold of 10, the two packed samples together must stay below a fifth of one full
    // block.
    return packed < 2 * maxBlockData * FThreshold / 100 ? Fast : Good;
}

qint64 TLZCompress::CompressFile() {
    Transfer transfer(*this);
    if (fFileSize > std::numeric_limits<quint32>::max()) // the header has no room for such a size
        throw Exception(FUseStream ? u"Lzrw1 compression : Failed to obtain the size of the input stream !"_s
                                   : u"Lzrw1 compression : Failed to obtain the size of : "_s + FIn);
    const bool fast = chosenMode(transfer) == Fast;
    transfer.way = fast ? u" (LZRW1/KH)"_s : u" (LZH)"_s;

    QByteArray size(sizeof(quint32), Qt::Uninitialized);
    qToLittleEndian(quint32(fFileSize), size.data());
    transfer.write(fast ? LZRWIdentifier : LZHIdentifier);
    transfer.write(size);
    if (fast)
        packBlocks(transfer.reader(ptNothing), transfer.writer(ptCompressing));
    else
        LZHPack(transfer.reader(ptReading), transfer.writer(ptWriting));
    if (transfer.readCount() != fFileSize) // the file changed meanwhile: its header would be wrong
        transfer.failReading();

    OriginalSize = fFileSize;
    // Includes the 8 bytes of the header.
    CompressedSize = transfer.finish();
    return CompressedSize;
}

qint64 TLZCompress::DeCompressFile() {
    Transfer transfer(*this);
    const QByteArray identifier = transfer.read(LZRWIdentifier.size());
    const bool fast = identifier == LZRWIdentifier;
    // An input shorter than the identifier ends here as well, because read gives only the bytes
    // that exist.
    if (!fast && identifier != LZHIdentifier)
        throw Exception(FUseStream ? u"Lzrw1 decompression : input stream contains no valid header !"_s
                                   : FIn + u" : Lzrw1 decompression : this file has no valid header !"_s);
    const QByteArray sizeBytes = transfer.read(sizeof(quint32));
    if (sizeBytes.size() < qsizetype(sizeof(quint32)))
        transfer.failReading();
    const qint64 size = qFromLittleEndian<quint32>(sizeBytes.data());

    // The LZH stream has no end mark, so the size from the header tells LZHUnpack when to stop;
    // the blocks find their own end.
    if (!fast)
        LZHUnpack(size, transfer.reader(ptReading), transfer.writer(ptWriting));
    else if (!unpackBlocks(transfer.reader(ptNothing), transfer.writer(ptUncompressing)))
        transfer.failReading();
    // LZHUnpack returns quietly when its bits run out, and its last match may run past the size.
    // This comparison catches both before finish delivers anything.
    if (transfer.writtenCount() != size)
        throw Exception(
            fast ? u"Lzrw1 (decompression LZRW1/KH) : Original and compressed sizes do not match !"_s
                 : u"Lzrw1 (LZH decompression) : Original and compressed sizes do not match !"_s);

    CompressedSize = fFileSize;
    OriginalSize = transfer.finish();
    return OriginalSize;
}
