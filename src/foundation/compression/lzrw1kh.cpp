#include "foundation/compression/lzrw1kh.h"

#include <algorithm>
#include <array>
#include <utility>

// A block is a flag and, when compressed, groups of up to 16 items, each group behind a 16-bit command word
// that tells literals (0) from copies (1), first item highest. A copy is a match (distance and length in two
// bytes) or, with distance 0, a run of one byte (four bytes). All words stand high byte first.

namespace {

constexpr uchar compressedFlag = 0x40, storedFlag = 0x80;
constexpr int itemsInGroup = 16;
constexpr int minRun = 16, maxRun = 4095;
constexpr int shortestCopy = 3, longestCopy = 18, maxDistance = 4095;

int equalBytes(QByteArrayView data, qsizetype a, qsizetype b, int atMost) {
    int count = 0;
    while (count < atMost && b + count < data.size() && data[a + count] == data[b + count])
        ++count;
    return count;
}

class BlockWriter {
public:
    explicit BlockWriter(QByteArrayView data) : data(data) {
        positions.fill(-1);
        block.reserve(maxBlockSize + itemsInGroup);
        block.append(char(compressedFlag));
        beginGroup();
    }

    QByteArray written() {
        for (qsizetype at = 0; at < data.size() && block.size() <= data.size();) {
            if (items == itemsInGroup) {
                endGroup();
                beginGroup();
            }
            at += putItem(at);
            ++items;
        }
        endGroup();
        if (block.size() > data.size())
            return char(storedFlag) + data.toByteArray();
        return block;
    }

private:
    void beginGroup() {
        groupStart = block.size();
        putWord(0);
        command = items = 0;
    }

    void endGroup() {
        const int bits = command << (itemsInGroup - items);
        block[groupStart] = char(bits >> 8);
        block[groupStart + 1] = char(bits);
    }

    // Writes one item and gives the number of bytes it stands for.
    int putItem(qsizetype at) {
        // Runs come first and leave no trace in the table of positions.
        if (const int run = 1 + equalBytes(data, at, at + 1, maxRun - 1); run >= minRun) {
            command = command * 2 + 1;
            block.append('\0');
            putWord(run - minRun);
            block.append(data[at]);
            return run;
        }
        const int earlier = std::exchange(positions[hashAt(at)], int(at));
        if (earlier >= 0 && at - earlier <= maxDistance) {
            if (const int length = equalBytes(data, earlier, at, longestCopy); length >= shortestCopy) {
                command = command * 2 + 1;
                putWord(int(at - earlier) * 16 + length - shortestCopy);
                return length;
            }
        }
        command *= 2;
        block.append(data[at]);
        return 1;
    }

    quint32 byteAt(qsizetype at) const { return at < data.size() ? uchar(data[at]) : 0; }
    quint32 hashAt(qsizetype at) const {
        const quint32 mixed = (((byteAt(at) * 16) ^ byteAt(at + 1)) * 16) ^ byteAt(at + 2);
        return (40543 * mixed >> 4) & 0xFFF;
    }
    void putWord(int word) {
        block.append(char(word >> 8));
        block.append(char(word));
    }

    QByteArrayView data;
    QByteArray block;
    std::array<int, 4096> positions; // where a hash was last seen
    qsizetype groupStart = 0;
    int command = 0, items = 0;
};

class BlockReader {
public:
    explicit BlockReader(QByteArrayView block) : block(block) {}

    std::optional<QByteArray> data() {
        int command = takeWord(), items = 0;
        while (at < block.size()) {
            if (items == itemsInGroup) {
                command = takeWord();
                items = 0;
            }
            if (!(command & 0x8000 >> items++))
                output.append(char(takeByte()));
            else if (!copyItem())
                return {};
            if (output.size() > maxBlockData)
                return {};
        }
        return overrun ? std::nullopt : std::optional(output);
    }

private:
    bool copyItem() {
        const int word = takeWord();
        const int distance = word >> 4;
        if (distance == 0) {
            const int run = ((word & 0xF) << 8 | takeByte()) + minRun;
            output.append(run, char(takeByte()));
            return true;
        }
        if (distance > output.size())
            return false;
        // One by one: a match may reach into what it writes itself.
        for (int left = (word & 0xF) + shortestCopy; left > 0; --left)
            output.append(output[output.size() - distance]);
        return true;
    }

    int takeByte() {
        if (at < block.size())
            return uchar(block[at++]);
        overrun = true;
        return 0;
    }
    int takeWord() {
        const int high = takeByte();
        return high << 8 | takeByte();
    }

    QByteArrayView block;
    qsizetype at = 1;
    bool overrun = false;
    QByteArray output;
};

} // namespace

QByteArray Compression(QByteArrayView data) {
    Q_ASSERT(data.size() <= maxBlockData);
    return BlockWriter(data).written();
}

std::optional<QByteArray> Decompression(QByteArrayView block) {
    if (block.isEmpty() || block.size() > maxBlockSize)
        return {};
    if (uchar(block.front()) == storedFlag)
        return block.sliced(1).toByteArray();
    return BlockReader(block).data();
}
