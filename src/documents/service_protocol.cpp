// What a service technician and his customer, the current firm, sign after the work. Most of it is filled in
// by hand.

#include "documents/catalogue/built_in_document.h"

namespace {

const DocumentContent::Registration serviceProtocol{{
    .document = 68,
    .fill = [](BuiltInDocument &document) { document.set(u"#HTMLTitle#", document.Nazwa, {}); },
}};

} // namespace
