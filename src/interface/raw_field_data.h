#pragma once

class TField;

// A field's value as the bytes that a host keeps in a variable or record of its own. The layout of each type
// stands in the public header. Memos and blobs have none: their size is not known in advance.
namespace RApi {

void readRawData(const TField &field, void *buffer); // null reads as zeros
void writeRawData(TField &field, const void *buffer);

} // namespace RApi
