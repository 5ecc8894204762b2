#include "editions/export_functions.h"

namespace {

constexpr qsizetype longestText = 16'383, longestMemo = 131'071;

} // namespace

#define NO_TEXT(name, count) EXPORT(name, count, Exported::name, ByteText)
#define W_ONLY(name, count) EXPORT(name##W, count, Exported::name, Utf16OverBytes<longestText>)
#define TEXT(name, count) NO_TEXT(name, count) W_ONLY(name, count)
#define MEMO(name, count)                                                                                    \
    NO_TEXT(name, count) EXPORT(name##W, count, Exported::name, Utf16OverBytes<longestMemo>)
#define WIDE(name, count) EXPORT(name##W, count, Exported::name, Utf16Text)
#define NEWER(name, count)
#include "editions/exports.inc"
