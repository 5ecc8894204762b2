#pragma once

#include "tables/description/table_data.h"

namespace tables {

// Of a kind of piecework, and shown again at its positions.
inline constexpr List<Code> pieceworkUnits = {
    {0, u"szt"}, {6, u"100 szt"}, {1, u"1000 szt"}, {2, u"min"},   {3, u"h"},        {4, u"kg"},
    {10, u"t"},  {5, u"l"},       {7, u"m"},        {8, u"m kw."}, {9, u"m sześć."},
};

} // namespace tables
