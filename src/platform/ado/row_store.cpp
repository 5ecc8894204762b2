/*
 * Builds each row in a buffer and, at endRow(), copies it in one piece into a large block of
 * memory. Blocks are neither moved nor freed while the store lives, so the row pointers and the
 * views handed out stay valid as rows are added. Reading goes from the row's pointer to a slot at
 * a fixed distance and, for texts and bytes, on to the place that slot names.
 */
#include "platform/ado/row_store.h"

#include <algorithm>
#include <cstdlib>
#include <cstring>
#include <sys/mman.h>

namespace ado {

namespace {

// Most results are a few rows, which a block of the usual size would make several times dearer.
constexpr qsizetype firstBlockSize = 1024, blockSize = 64 * 1024;
// A big result goes on in huge pages: in a virtual machine, getting its memory 4 KB at a time can cost more
// than reading the rows.
constexpr qsizetype hugePage = 2 * 1024 * 1024;

// Offsets count from the start of the row, so a row stays valid when it is copied from the buffer
// to its block.
struct Extent {
    quint32 offset, length;
};
static_assert(sizeof(Extent) == 8);

// Rounds up to whole groups of 8 bytes, which keeps the slots aligned: 1 to 64 columns take 8
// bytes, 65 take 16.
qsizetype nullBytes(int columns) { return (columns + 63) / 64 * 8; }

} // namespace

RowStore::RowStore(int columnCount)
    : columns(columnCount), headerSize(nullBytes(columnCount) + 8 * columnCount) {}

// Zeroing clears the null bits of the row before.
void RowStore::beginRow() {
    building.assign(size_t(headerSize), 0);
    buildingColumn = 0;
}

// Column 10 is bit 2 of byte 1. The slot is skipped and stays 0.
void RowStore::putNull() {
    building[size_t(buildingColumn / 8)] |= char(1 << (buildingColumn % 8));
    ++buildingColumn;
}

void RowStore::putInteger(qint64 value) {
    std::memcpy(building.data() + nullBytes(columns) + 8 * buildingColumn++, &value, 8);
}

void RowStore::putReal(double value) {
    std::memcpy(building.data() + nullBytes(columns) + 8 * buildingColumn++, &value, 8);
}

// With 3 columns the header is 8 + 24 = 32 bytes: a first text "abc" gets offset 32 and length 3,
// the next one offset 35. The offset must be taken before the bytes are appended.
void RowStore::putBytes(QByteArrayView bytes) {
    const Extent extent{quint32(building.size()), quint32(bytes.size())};
    std::memcpy(building.data() + nullBytes(columns) + 8 * buildingColumn++, &extent, 8);
    building.insert(building.end(), bytes.begin(), bytes.end());
}

// Blocks grow with the data: 1 KB at first, then four times what is used, up to 64 KB. A row
// larger than that gets a block of its own size. What is left of the block before stays unused.
void RowStore::addBlock(qsizetype rowSize) {
    const bool huge = usedBytes >= hugePage && rowSize <= blockSize;
    const qsizetype size =
        huge ? hugePage : std::max(rowSize, std::clamp(4 * usedBytes, firstBlockSize, blockSize));
    Block block(huge ? std::aligned_alloc(hugePage, hugePage) : std::malloc(size_t(size)), std::free);
    if (!block)
        throw std::bad_alloc();
    if (huge)
        madvise(block.get(), hugePage, MADV_HUGEPAGE); // only a wish
    blocks.push_back(std::move(block));
    free = static_cast<char *>(blocks.back().get());
    freeBytes = size;
}

void RowStore::endRow() {
    Q_ASSERT(buildingColumn == columns);
    // A row of 37 bytes takes up 40.
    const qsizetype size = (qsizetype(building.size()) + 7) / 8 * 8; // slots stay aligned
    if (size > freeBytes)
        addBlock(size);
    std::memcpy(free, building.data(), building.size());
    rows.push_back(free);
    free += size;
    freeBytes -= size;
    usedBytes += size;
}

const char *RowStore::slot(qsizetype row, int column) const {
    return rows[size_t(row)] + nullBytes(columns) + 8 * column;
}

bool RowStore::isNull(qsizetype row, int column) const {
    return rows[size_t(row)][column / 8] & (1 << (column % 8));
}

// Copies the slot's bits whatever their type, which RowSet::equals() uses for real numbers too.
qint64 RowStore::integer(qsizetype row, int column) const {
    qint64 value;
    std::memcpy(&value, slot(row, column), 8);
    return value;
}

double RowStore::real(qsizetype row, int column) const {
    double value;
    std::memcpy(&value, slot(row, column), 8);
    return value;
}

// An empty text gives a view of length 0; only isNull() tells it from null.
QByteArrayView RowStore::bytes(qsizetype row, int column) const {
    Extent extent;
    std::memcpy(&extent, slot(row, column), 8);
    return {rows[size_t(row)] + extent.offset, qsizetype(extent.length)};
}

} // namespace ado
