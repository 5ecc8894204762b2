// A host may exit or unload the library without ApiFinalize. Its user must be logged off all the same, and
// that takes the library's globals and the static variables of its functions.
//
// Those are destroyed in the reverse order of their construction, and many are constructed only at their
// first use: no single clean-up, wherever it is registered, is sure to run before them all. So the linker
// leads every registration of a destructor in this library here (--wrap), and each is followed by one of the
// clean-up.

#include "interface/r_api.h"

extern "C" {

int __real___cxa_atexit(void (*destructor)(void *), void *object, void *library);

int __wrap___cxa_atexit(void (*destructor)(void *), void *object, void *library) {
    const int failed = __real___cxa_atexit(destructor, object, library);
    return failed ? failed : __real___cxa_atexit([](void *) { RApi::libraryUnloading(); }, nullptr, library);
}
}
