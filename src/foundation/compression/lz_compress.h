#pragma once

#include "foundation/compression/byte_flow.h"

#include <QByteArray>
#include <QString>

#include <functional>

// Every compressed file or stream begins with the name of its format and the size of the original data.
inline constexpr QByteArrayView LZRWIdentifier = "WRZL", LZHIdentifier = "!HZL";

// The data of a WRZL stream after its header: blocks with their lengths; the first one that holds less than a
// full block ends them. Reading gives false when one is damaged.
void packBlocks(const ByteReader &read, const ByteWriter &write);
bool unpackBlocks(const ByteReader &read, const ByteWriter &write);

// Compresses a file into a file, or bytes in memory into others. A failed call leaves no output file behind.
class TLZCompress {
public:
    enum TCompressMode { Good, Fast, Auto };
    enum TProgressType { ptNothing, ptReading, ptWriting, ptCompressing, ptUncompressing };
    using TProgressStatus = std::function<void(TLZCompress &sender, TProgressType doingWhat, qint64 bytesIn,
                                               qint64 bytesOut, int percentComplete)>;

    bool FUseStream = true;
    const QByteArray *FInputStream = nullptr;
    QByteArray *FOutputStream = nullptr;
    QString FIn;         // input file
    QString ArchiveName; // output file
    QString FOut;        // the output file's name in messages

    TCompressMode FCompressMode = Auto;
    int FThreshold = 10; // Auto takes the fast way for data that it shrinks below so many percent
    TProgressStatus fProgressStatus;

    qint64 fFileSize = 0;                        // of the input
    qint64 OriginalSize = 0, CompressedSize = 0; // of the last call

    // Both give the number of bytes written.
    qint64 CompressFile();
    qint64 DeCompressFile();

private:
    class Transfer;
    TCompressMode chosenMode(Transfer &transfer);
};
