#pragma once

#include <QByteArray>
#include <QByteArrayView>

#include <optional>

// The fast compressor: each block of up to 32768 bytes stands alone. Hosts decode these blocks themselves, so
// the layout is fixed.
inline constexpr int maxBlockData = 32768;
inline constexpr int maxBlockSize = maxBlockData + 1;

// At most one byte longer than the data: what doesn't shrink is stored as it is.
QByteArray Compression(QByteArrayView data);

// Nothing when the block is damaged.
std::optional<QByteArray> Decompression(QByteArrayView block);
