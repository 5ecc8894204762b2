#pragma once

#include "platform/ado/types.h"

#include <QByteArrayView>

#include <memory>
#include <vector>

namespace ado {

// The rows of a result on the client, kept flat: a null bit and a slot of 8 bytes a column, texts (UTF-8) and
// bytes behind the slots. A slot holds the number itself, or offset and length within the row.
class RowStore {
public:
    explicit RowStore(int columnCount);

    // Writing: one put for each column, in order, between beginRow and endRow.
    void beginRow();
    void putNull();
    void putInteger(qint64 value);
    void putReal(double value);
    void putBytes(QByteArrayView bytes); // texts too, as UTF-8
    void endRow();

    qsizetype rowCount() const { return qsizetype(rows.size()); }
    int columnCount() const { return columns; }

    // Reading. The view lives as long as the store.
    bool isNull(qsizetype row, int column) const;
    qint64 integer(qsizetype row, int column) const;
    double real(qsizetype row, int column) const;
    QByteArrayView bytes(qsizetype row, int column) const;

private:
    using Block = std::unique_ptr<void, void (*)(void *)>;

    void addBlock(qsizetype rowSize);
    const char *slot(qsizetype row, int column) const;

    int columns;
    qsizetype headerSize; // null bits, rounded up to 8, and the slots
    std::vector<char> building;
    int buildingColumn = 0;
    std::vector<Block> blocks;
    char *free = nullptr;
    qsizetype freeBytes = 0;
    qsizetype usedBytes = 0;
    std::vector<const char *> rows;
};

} // namespace ado
