#pragma once

#include "interface/host.h"
#include "support/page_text.h"

// The first page of a document about the current rows; nothing when it is refused.
inline QString printed(int document) {
    std::u16string path(4096, u'\0');
    if (!PreviewMakieta(document, u"", u"", path.data()))
        return {};
    return pageIn(QString::fromUtf16(path.c_str()));
}
