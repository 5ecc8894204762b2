#pragma once

#include "tables/table_data.h"

// Texts of code columns that stand in several tables.

namespace tables {

inline constexpr List<Code> voivodeships = {
    u"dolnośląskie",
    u"kujawsko-pomorskie",
    u"lubelskie",
    u"lubuskie",
    u"łódzkie",
    u"małopolskie",
    u"mazowieckie",
    u"opolskie",
    u"podkarpackie",
    u"podlaskie",
    u"pomorskie",
    u"śląskie",
    u"świętokrzyskie",
    u"warmińsko-mazurskie",
    u"wielkopolskie",
    u"zachodniopomorskie",
    u"", // not given
};

inline constexpr List<Code> genders = {u"kobieta", u"mężczyzna"};
inline constexpr List<Code> identityDocuments = {u"dowód osobisty", u"paszport"};

inline constexpr List<Code> pensionRights = {
    u"brak",
    u"prawo do renty",
    u"prawo do emerytury",
    u"świadczenie przedemerytalne",
    u"świadczenie kompensacyjne",
};

inline constexpr List<Code> disabilityDegrees = {u"brak", u"znaczny", u"umiarkowany", u"lekki"};

} // namespace tables
