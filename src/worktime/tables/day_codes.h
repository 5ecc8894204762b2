#pragma once

#include "tables/description/table_data.h"

namespace tables {

// What a day of the work card was. Days outside the employment are stored as 99; 22 only asks for them.
inline constexpr List<Code> dayNames = {
    u"Nominalne dni pracy",
    u"Dni wolne",
    u"Dni pracy",
    u"Delegacje",
    u"Chorobowe",
    u"Chorobowe 100%",
    u"Chorobowe wypadkowe",
    u"Rehabilitacja",
    u"Rehabilitacja wypadkowa",
    u"Opieka nad dzieckiem",
    u"Opieka inne",
    u"Macierzyński",
    u"Urlop wypoczynkowy",
    u"Urlop okolicznościowy",
    u"Urlop-opieka nad dziec.",
    u"Urlop dodatkowy",
    u"Nieobecność płatna",
    u"Urlop wychowawczy",
    u"Urlop bezpłatny",
    u"Nieobecność usprawiedl.",
    u"Nieobecność nieuspraw.",
    u"Służba wojskowa",
    u"Dni nieobjęte umową",
    u"Chorobowe szpitalne",
    u"Urlop wyp.na żądanie",
    u"Chorobowe niepłatne",
    u"Urlop szkoleniowy",
    u"Urlop rehabilitacyjny",
    {99, u"Dni nieobjęte umową"},
};

inline constexpr List<Code> dayAbbreviations = {
    u"Ndp", u"&nbsp;", u"Dp", u"De", u"Ch", u"Cs", u"Cw", u"Rh", u"Rw",      u"Op",
    u"On",  u"Ma",     u"Uw", u"Uo", u"Un", u"Ud", u"Np", u"Wu", u"Bu",      u"Nu",
    u"Nn",  u"Sw",     u"--", u"Cp", u"Uc", u"Cn", u"Us", u"Ur", {99, u"--"}};

// The order in which people read the day codes.
inline constexpr int kp_values[] = {0,  1,  2,  3,  25, 4,  23, 5,  6,  7,  8,  9,  10, 11,
                                    12, 24, 13, 14, 26, 15, 27, 16, 17, 18, 19, 20, 21, 22};

} // namespace tables
