#pragma once

#include "foundation/compression/byte_flow.h"

#include <array>

// Bits of a stream, the highest of each byte first.
class BitWriter {
public:
    explicit BitWriter(const ByteWriter &write) : sink(write) {}
    void put(int bits, int count);
    void finish(); // fills the last byte with 0 bits

private:
    ByteSink sink;
    int current = 0, used = 0;
};

class BitReader {
public:
    explicit BitReader(const ByteReader &read) : source(read) {}
    int take(int count);                      // 0 bits beyond the end
    bool passedEnd() const { return beyond; } // a bit was asked for that the stream doesn't have

private:
    ByteSource source;
    int current = 0, left = 0;
    bool beyond = false;
};

// A Huffman code that learns: both sides count the symbols as they pass and so keep the same tree.
class AdaptiveCode {
public:
    static constexpr int symbolCount = 314;

    AdaptiveCode();
    void put(int symbol, BitWriter &bits);
    int take(BitReader &bits);

private:
    static constexpr int nodeCount = 2 * symbolCount - 1, root = nodeCount - 1;
    static constexpr int maxCount = 0x8000;

    void count(int symbol);
    void halveCounts();
    void adoptChildren(int node);

    // Nodes stand in ascending order of their counts; the two children of a node are neighbours. A child from
    // nodeCount on is a symbol. One more count than nodes: a fence that no node passes.
    std::array<int, nodeCount + 1> counts;
    std::array<int, nodeCount> firstChild;
    std::array<int, nodeCount + symbolCount> parent;
};
