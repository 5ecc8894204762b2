#pragma once

#include <QByteArray>
#include <QByteArrayView>

#include <functional>

// How a compressor reaches its data without knowing whether they lie in a file or in memory.
using ByteReader = std::function<QByteArray(qsizetype atMost)>; // fewer bytes than asked for: the end
using ByteWriter = std::function<void(QByteArrayView bytes)>;

inline constexpr qsizetype flowChunk = 32768;

// Byte by byte over a reader.
class ByteSource {
public:
    explicit ByteSource(const ByteReader &read) : read(read) {}

    // -1 at the end.
    int next() {
        if (at == chunk.size()) {
            if (atEnd)
                return -1;
            chunk = read(flowChunk);
            at = 0;
            atEnd = chunk.size() < flowChunk;
            if (chunk.isEmpty())
                return -1;
        }
        ++taken;
        return uchar(chunk[at++]);
    }
    qint64 count() const { return taken; }

private:
    const ByteReader &read;
    QByteArray chunk;
    qsizetype at = 0;
    qint64 taken = 0;
    bool atEnd = false;
};

// Byte by byte over a writer. What is not flushed is lost.
class ByteSink {
public:
    explicit ByteSink(const ByteWriter &write) : write(write) {}

    void put(int byte) {
        chunk.append(char(byte));
        ++given;
        if (chunk.size() == flowChunk)
            flush();
    }
    void flush() {
        if (!chunk.isEmpty())
            write(chunk);
        chunk.clear();
    }
    qint64 count() const { return given; }

private:
    const ByteWriter &write;
    QByteArray chunk;
    qint64 given = 0;
};
