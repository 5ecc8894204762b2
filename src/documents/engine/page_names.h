#pragma once

#include <QString>

// The files of a rendered document, without their folder. Nothing in a name leads out of it.

// "_pu09051.htm", "_pu09052.htm" … "_pu0905a.htm" (the tenth) … "_pu0905_page16_.htm". A suffix tells one
// person's paper from another's, so it stays whole: "_pu_17.htm", "_pu_17_page2_.htm".
QString pageName(const QString &prefix, const QString &suffix, int document, int page);
// Of a template that is only checked: "_0036.rml", "_0036_page_2.rml".
QString checkedPageName(const QString &templateName, int page);
