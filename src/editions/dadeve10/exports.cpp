#include "editions/export_functions.h"

// UTF-16 alone, so every function has one form.
#define WIDE(name, count) EXPORT(name, count, Exported::name, Utf16Text)
#define NO_TEXT WIDE
#define TEXT WIDE
#define MEMO WIDE
#define W_ONLY WIDE
#define NEWER WIDE
#include "editions/exports.inc"
