#include "interface/r_api.h"

namespace {

[[gnu::constructor]] void loaded() { RApi::libraryLoaded({}); } // the usual values are this edition's

} // namespace
