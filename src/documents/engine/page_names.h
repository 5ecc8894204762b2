#pragma once

#include <QString>

// The files of a rendered document, without their folder. Nothing in a name leads out of it.

// Of the first page: "_pu09051.htm", or "_pu_x.htm" with the suffix "_x".
QString firstPageName(const QString &prefix, const QString &suffix, int document);
// Of the others, from that of the first: "_pu09052.htm" … "_pu0905a.htm" (the tenth) … "_pu0905_page16_.htm".
QString pageName(const QString &first, int page);
// Of a template that is only checked: "_0036.rml", "_0036_page_2.rml".
QString checkedPageName(const QString &templateName, int page);
