/*
 * Reads and writes single bits, and codes symbols with a Huffman tree that is updated after each
 * symbol. The tree lies in arrays sorted by count; put climbs from a symbol's leaf to the root,
 * take descends from the root, and both then call count with that symbol. Writer and reader must
 * start from a fresh AdaptiveCode and pass the same symbols in the same order, or their trees
 * drift apart.
 */
#include "foundation/compression/adaptive_code.h"

#include <algorithm>
#include <limits>

void BitWriter::put(int bits, int count) {
    while (count-- > 0) {
        current = current * 2 + (bits >> count & 1);
        if (++used == 8) {
            sink.put(current);
            current = used = 0;
        }
    }
}

void BitWriter::finish() {
    if (used > 0)
        put(0, 8 - used);
    sink.flush();
}

int BitReader::take(int count) {
    int bits = 0;
    while (count-- > 0) {
        if (left == 0) {
            const int next = source.next();
            // Only a bit taken from a missing byte sets this; the padding of the last byte
            // doesn't. Once set, it stays.
            beyond = beyond || next < 0;
            current = std::max(next, 0);
            left = 8;
        }
        bits = bits * 2 + (current >> --left & 1);
    }
    return bits;
}

AdaptiveCode::AdaptiveCode() {
    for (int symbol = 0; symbol < symbolCount; ++symbol) {
        counts[symbol] = 1;
        firstChild[symbol] = nodeCount + symbol;
    }
    // The fence stops the search in count even when the node is the root.
    counts[nodeCount] = std::numeric_limits<int>::max();
    for (int node = symbolCount, child = 0; node < nodeCount; ++node, child += 2) {
        counts[node] = counts[child] + counts[child + 1];
        firstChild[node] = child;
    }
    for (int node = 0; node < nodeCount; ++node)
        adoptChildren(node);
}

void AdaptiveCode::adoptChildren(int node) {
    const int child = firstChild[node];
    parent[child] = node;
    if (child < nodeCount)
        parent[child + 1] = node;
}

void AdaptiveCode::put(int symbol, BitWriter &bits) {
    // From the leaf up to the root; the reader walks the other way. The second of two neighbours is a 1:
    // pairs begin at even places.
    std::array<int, nodeCount> path;
    int length = 0;
    for (int node = parent[nodeCount + symbol]; node != root; node = parent[node])
        path[length++] = node & 1;
    while (length > 0)
        bits.put(path[--length], 1);
    // Counted only after the code is written: the reader, too, finds the symbol in the tree as it
    // was before.
    count(symbol);
}

int AdaptiveCode::take(BitReader &bits) {
    int child = firstChild[root];
    while (child < nodeCount)
        child = firstChild[child + bits.take(1)];
    count(child - nodeCount);
    return child - nodeCount;
}

void AdaptiveCode::count(int symbol) {
    if (counts[root] == maxCount)
        halveCounts();
    for (int node = parent[nodeCount + symbol];; node = parent[node]) {
        ++counts[node];
        // A node that has overtaken its neighbours changes places with the last of them.
        int place = node;
        while (counts[place + 1] < counts[node])
            ++place;
        if (place != node) {
            // In a fresh tree, symbol 0 rises from 1 to 2 and moves from place 0 to 313, the last
            // leaf with count 1. The climb then goes on from the new place's parent.
            std::swap(counts[place], counts[node]);
            std::swap(firstChild[place], firstChild[node]);
            adoptChildren(place);
            adoptChildren(node);
            node = place;
        }
        if (node == root)
            return;
    }
}

// Recent symbols weigh more than old ones: the leaves keep half their counts, and the tree grows anew.
void AdaptiveCode::halveCounts() {
    int leaves = 0;
    for (int node = 0; node < nodeCount; ++node) {
        if (firstChild[node] < nodeCount)
            continue;
        // Rounding up keeps 1 at 1, so that no count falls to 0. The leaves keep their order, so
        // the counts stay ascending.
        counts[leaves] = (counts[node] + 1) / 2;
        firstChild[leaves++] = firstChild[node];
    }
    for (int node = symbolCount, child = 0; node < nodeCount; ++node, child += 2) {
        const int sum = counts[child] + counts[child + 1];
        // The sum is greater than either child's count, so it lands behind both, and the shift
        // never moves a pair that already has its parent. The child places stored so far stay
        // valid.
        const int place = int(std::upper_bound(counts.begin(), counts.begin() + node, sum) - counts.begin());
        std::copy_backward(counts.begin() + place, counts.begin() + node, counts.begin() + node + 1);
        std::copy_backward(firstChild.begin() + place, firstChild.begin() + node,
                           firstChild.begin() + node + 1);
        counts[place] = sum;
        firstChild[place] = child;
    }
    for (int node = 0; node < nodeCount; ++node)
        adoptChildren(node);
}
