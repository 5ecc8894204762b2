// What a position asks of whoever works in it, about the row on which "STANOWISKA" stands. The template reads
// its registers by itself.

#include "documents/catalogue/built_in_document.h"

using namespace Qt::StringLiterals;

namespace {

const DocumentContent::Registration jobCard{{
    .document = 159,
    .fill = [](BuiltInDocument &document) { document.set(u"#HTMLTitle#", u"KARTA STANOWISKOWA"_s, {}); },
}};

} // namespace
