#include "foundation/compression/lzh.h"

#include "foundation/compression/adaptive_code.h"

#include <algorithm>
#include <array>

namespace {

constexpr int ringSize = 4096, ringMask = ringSize - 1;
constexpr int maxMatch = 60;
constexpr int minMatch = 3;
constexpr int firstPosition = ringSize - maxMatch; // before it, the ring holds blanks that may be matched
constexpr int lengthSymbol = 256 - minMatch;       // symbols below 256 are bytes, those above are lengths

// The upper 6 bits of a distance have a fixed code: so many of its values are 1, 2, 3 ... 8 bits long. Short
// distances are frequent and get the short codes.
constexpr int valuesOfLength[] = {0, 0, 1, 3, 8, 12, 24, 16};

void putDistance(int distance, BitWriter &bits) {
    int value = distance >> 6, code = 0, length = 0;
    for (const int values : valuesOfLength) {
        code *= 2;
        ++length;
        if (value < values)
            break;
        value -= values;
        code += values;
    }
    bits.put(code + value, length);
    bits.put(distance & 0x3F, 6);
}

int takeDistance(BitReader &bits) {
    int value = 0, code = 0;
    for (const int values : valuesOfLength) {
        code = code * 2 + bits.take(1);
        if (code < values)
            break;
        code -= values;
        value += values;
    }
    return (value + code) << 6 | bits.take(6);
}

struct Match {
    int length = 0;
    int distance = 0;
};

// The last 4096 bytes and, for every position among them, the text that begins there, sorted in search trees:
// one tree for each first byte.
class MatchFinder {
public:
    MatchFinder() {
        text.fill(' ');
        parent.fill(none);
        for (auto &side : children)
            side.fill(none);
    }

    uchar byteAt(int at) const { return text[at]; }

    void setByte(int at, int byte) {
        text[at] = uchar(byte);
        if (at < maxMatch - 1)
            text[at + ringSize] = uchar(byte); // comparisons run on past the ring's end
    }

    // Sorts in the text at a position and gives the longest match met on the way, the nearest of equal ones.
    Match insert(int at) {
        Match best;
        children[0][at] = children[1][at] = none;
        int node = firstRoot + text[at];
        bool larger = true; // a root has a child on this side only
        for (;;) {
            int &next = children[larger][node];
            if (next == none) {
                next = at;
                parent[at] = node;
                return best;
            }
            node = next;
            int length = 1;
            while (length < maxMatch && text[at + length] == text[node + length])
                ++length;
            const int distance = (at - node) & ringMask;
            if (length > best.length || (length == best.length && distance < best.distance))
                best = {length, distance};
            if (length == maxMatch) {
                replace(node, at);
                return best;
            }
            larger = text[at + length] > text[node + length];
        }
    }

    void remove(int at) {
        if (parent[at] == none)
            return;
        int heir = children[0][at];
        if (heir == none || children[1][at] == none) {
            heir = heir == none ? children[1][at] : heir;
        } else if (children[1][heir] != none) {
            while (children[1][heir] != none)
                heir = children[1][heir];
            hang(children[0][heir], parent[heir], true);
            hang(children[0][at], heir, false);
            hang(children[1][at], heir, true);
        } else {
            hang(children[1][at], heir, true);
        }
        hang(heir, parent[at], isLarger(at));
        parent[at] = none;
    }

private:
    static constexpr int none = ringSize, firstRoot = ringSize + 1;

    bool isLarger(int node) const { return children[1][parent[node]] == node; }

    void hang(int node, int under, bool larger) {
        children[larger][under] = node;
        parent[node] = under; // `none` has a parent too, which nobody reads
    }

    // The newer position takes the older one's place: the text is the same, the distance shorter.
    void replace(int old, int at) {
        hang(children[0][old], at, false);
        hang(children[1][old], at, true);
        hang(at, parent[old], isLarger(old));
        parent[old] = none;
    }

    std::array<uchar, ringSize + maxMatch - 1> text;
    std::array<int, ringSize + 1> parent;
    std::array<std::array<int, firstRoot + 256>, 2> children; // smaller, larger
};

} // namespace

qint64 LZHPack(const ByteReader &read, const ByteWriter &write) {
    ByteSource source(read);
    BitWriter bits(write);
    AdaptiveCode code;
    MatchFinder finder;

    int at = firstPosition, oldest = 0, ahead = 0;
    for (int byte; ahead < maxMatch && (byte = source.next()) >= 0; ++ahead)
        finder.setByte(at + ahead, byte);
    for (int i = 1; i <= maxMatch; ++i)
        finder.insert(at - i);
    Match match = finder.insert(at);

    while (ahead > 0) {
        int length = std::min(match.length, ahead);
        if (length < minMatch) {
            length = 1;
            code.put(finder.byteAt(at), bits);
        } else {
            code.put(lengthSymbol + length, bits);
            putDistance(match.distance - 1, bits);
        }
        for (; length > 0; --length) {
            finder.remove(oldest);
            if (const int byte = source.next(); byte >= 0)
                finder.setByte(oldest, byte);
            else
                --ahead;
            oldest = (oldest + 1) & ringMask;
            at = (at + 1) & ringMask;
            if (ahead > 0)
                match = finder.insert(at);
        }
    }
    bits.finish();
    return source.count();
}

void LZHUnpack(qint64 size, const ByteReader &read, const ByteWriter &write) {
    BitReader bits(read);
    ByteSink sink(write);
    AdaptiveCode code;
    std::array<uchar, ringSize> ring;
    ring.fill(' ');

    int at = firstPosition;
    const auto put = [&](int byte) {
        ring[at] = uchar(byte);
        at = (at + 1) & ringMask;
        sink.put(byte);
    };
    while (sink.count() < size) {
        const int symbol = code.take(bits);
        const int distance = symbol < 256 ? 0 : takeDistance(bits) + 1;
        if (bits.passedEnd())
            break;
        if (symbol < 256)
            put(symbol);
        for (int left = symbol - lengthSymbol; symbol >= 256 && left > 0; --left)
            put(ring[(at - distance) & ringMask]);
    }
    sink.flush();
}
