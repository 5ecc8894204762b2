#include "foundation/edition.h"

#include "foundation/main_var.h"

namespace {

// Ready before the first constructor of the library runs, as that is what sets it.
constinit Edition current;

} // namespace

const Edition &edition() { return current; }

void setEdition(const Edition &edition) {
    current = edition;
    MainVar::mainFontName = edition.fontName.toString();
}
