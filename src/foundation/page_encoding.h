#pragma once

#include <QStringView>

// Of the HTML files of printouts, as browsers read them. The declared charset of a UTF-16 page isn't the
// stored one: they go by its byte-order mark.
struct PageEncoding {
    QStringView charset;
    bool isUtf16;
};
inline constexpr PageEncoding utf16Page{u"utf-8", true};
inline constexpr PageEncoding codePage1250Page{u"windows-1250", false};
