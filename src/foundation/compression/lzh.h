#pragma once

#include "foundation/compression/byte_flow.h"

// The thorough compressor: earlier text is repeated by distance and length, and how often each letter or
// length occurs decides how few bits it takes. Hosts decode the stream themselves, so every detail of the
// code is fixed.

// Gives the number of bytes read.
qint64 LZHPack(const ByteReader &read, const ByteWriter &write);

// Writes about `size` bytes: less when the stream ends early, up to 59 more when its last item reaches
// beyond. Callers compare the sizes.
void LZHUnpack(qint64 size, const ByteReader &read, const ByteWriter &write);
