#pragma once

#include "tables/description/table_data.h"

namespace tables {

// 0 to 2 are sick pay from the employer, the others benefits.
inline constexpr List<Code> benefitKinds = {
    {12, u"niepłatny"},
    {0, u"wynagr.za czas choroby 80%"},
    {1, u"wynagr.za czas choroby 100%"},
    {2, u"wynagr.za czas choroby 100% wypadkowe"},
    {11, u"zasiłek chorobowy 70%"},
    {3, u"zasiłek chorobowy 80%"},
    {4, u"zasiłek chorobowy 100%"},
    {5, u"zasiłek chorobowy 100% wypadkowe"},
    {13, u"świadczenie rehabilitacyjne 75%"},
    {6, u"świadczenie rehabilitacyjne 90%"},
    {14, u"świadczenie rehabilitacyjne 100%"},
    {7, u"świadczenie rehabilitacyjne 100% wypadkowe"},
    {8, u"zasiłek opiekuńczy nad dzieckiem 80%"},
    {9, u"zasiłek opiekuńczy inne 80%"},
    {15, u"zasiłek macierzyński 60%"},
    {16, u"zasiłek macierzyński 80%"},
    {10, u"zasiłek macierzyński 100%"},
    {17, u"zagraniczny"},
    {18, u"zagraniczny wypadek"},
};

} // namespace tables
