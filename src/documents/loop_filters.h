#pragma once

#include "documents/tag_categories.h"

#include <QString>

#include <map>

// A document about a period shows only these rows in its loop over a category. It takes them back when its
// values are taken.
inline std::map<ctOps, QString> loopFilters;
