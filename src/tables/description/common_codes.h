#pragma once

#include "tables/description/table_data.h"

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
inline constexpr List<Code> familyDisabilityDegrees = {u"brak", u"znaczny", u"umiarkowany", u"lekki",
                                                       u"do 16 roku życia"};

// The texts begin with the code that ZUS knows; the stored codes are the system's own.
inline constexpr List<Code> kinships = {
    {4, u"brak"},
    {1, u"01 - małżonek"},
    {0, u"11 - dziecko"},
    {5, u"21 - wnuk lub dziecko na wychowaniu"},
    {2, u"30 - matka"},
    {6, u"31 - ojciec"},
    {7, u"32 - macocha"},
    {8, u"33 - ojczym"},
    {3, u"40 - babka"},
    {9, u"41 - dziadek"},
    {10, u"50 - osoby przysp.os.ubezp."},
    {11, u"60 - inni krewni wsp.gosp."},
};

// Of whatever an employee may apply for. Approved is 0, so that a row nobody applied for is in force.
inline constexpr List<Code> approvalStates = {{1, u"planowany"}, {0, u"zatwierdzony"}, {2, u"odrzucony"}};

// The kind of engagement that a list or a pay component goes by.
inline constexpr List<Code> engagements = {u"brak", u"1", u"2", u"3", u"4", u"5", u"6", u"7"};

inline constexpr List<Code> engineClasses = {u"nieokreślona", u"do 900 cm3", u"powyżej 900 cm3", u"motocykl",
                                             u"motorower"};

} // namespace tables
