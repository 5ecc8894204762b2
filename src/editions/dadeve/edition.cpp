#include "interface/r_api.h"
#include "legacy/edition.h"

namespace {

[[gnu::constructor]] void loaded() { RApi::libraryLoaded(earlierEdition); }

} // namespace
