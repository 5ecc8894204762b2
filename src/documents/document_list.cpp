#include "documents/document_list.h"

#include <algorithm>

TRML *DocumentList::document(int number) const {
    const auto found = std::ranges::find(Items, number, &TRML::Ide);
    return found == Items.end() ? nullptr : found->get();
}
