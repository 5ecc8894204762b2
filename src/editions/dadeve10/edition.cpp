// What makes this library the current edition, beside the shells of its exported functions.

#include "interface/r_api.h"

namespace {

[[gnu::constructor]] void loaded() {
    RApi::libraryLoaded({.programName = u"DididizPRO",
                         .settingsFile = u"Dididiz.ini",
                         .programFile = u"Dididiz.exe",
                         .programVersion = u"10.00"});
}

} // namespace
