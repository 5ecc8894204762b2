#pragma once

#include "tables/description/table_data.h"

namespace tables {

// Priorities and importance. The stored code is one less than the number shown.
inline constexpr List<Code> ranks = {u"1", u"2",  u"3",  u"4",  u"5",  u"6",  u"7", u"8",
                                     u"9", u"10", u"11", u"12", u"13", u"14", u"15"};

inline constexpr List<Code> unitsOfMeasure = {u"sztuka", u"para", u"kilogram", u"litr", u"kpl"};

inline constexpr List<Code> trainingStates = {
    {1, u"planowane"}, {0, u"zrealizowane"}, {2, u"odwołane"}, {3, u"zatwierdzone"}};

// The place in this list is what the tables store, so codes that stand twice or have lapsed must stay.
// clang-format off
inline constexpr List<Code> currencyCodes = {
    u"PLN", u"AFA", u"ALL", u"DZD", u"AON", u"ANG", u"SAR", u"ARS", u"AMD", u"AWG",
    u"AUD", u"AZM", u"BSD", u"BHD", u"BDT", u"BBD", u"BZD", u"BTN", u"BYN", u"BOB",
    u"BAM", u"BWP", u"BRL", u"BND", u"BGN", u"BIF", u"CLP", u"CNY", u"HRK", u"CYP",
    u"CZK", u"DKK", u"DOP", u"DJF", u"EGP", u"ERN", u"EEK", u"ETB", u"FJD", u"PHP",
    u"GMD", u"GHC", u"GIP", u"XCD", u"GEL", u"GYD", u"GTQ", u"GNF", u"HTG", u"HNL",
    u"HKD", u"INR", u"IDR", u"IQD", u"IRR", u"ISK", u"ILS", u"JMD", u"JPY", u"YER",
    u"JOD", u"KHR", u"XAF", u"CAD", u"QAR", u"KZT", u"KES", u"KGS", u"COP", u"KMF",
    u"CDF", u"KRW", u"WN", u"CRC", u"CUP", u"KWD", u"LAK", u"LSL", u"LBP", u"LRD",
    u"LYD", u"LTL", u"LVL", u"MKD", u"MGF", u"MOP", u"MWK", u"MVR", u"MYR", u"MTL",
    u"MAD", u"MRO", u"MUR", u"MXN", u"MDL", u"MNT", u"MZM", u"MMK", u"NAD", u"NPR",
    u"NGN", u"NIO", u"NOK", u"NZD", u"OMR", u"PKR", u"PAB", u"PGK", u"PYG", u"PEN",
    u"XPF", u"CVE", u"RUB", u"ZAR", u"RON", u"RWF", u"SVC", u"WST", u"STD", u"XOF",
    u"RSD", u"SCR", u"SLL", u"SGD", u"SKK", u"SIT", u"SOS", u"LKR", u"SZL", u"SDD",
    u"SRG", u"SYP", u"CHF", u"SEK", u"TJS", u"THB", u"TWD", u"TZS", u"TOP", u"TTD",
    u"TND", u"TRY", u"TMM", u"SLL", u"EUR", u"UGX", u"UAH", u"UYU", u"USD", u"UZS",
    u"VUV", u"VEB", u"HUF", u"GBP", u"VND", u"SBD", u"STD", u"ZMK", u"ZWD", u"AED",
};
// clang-format on
constexpr QStringView currencyCode(int place) { // empty for a place that the list lacks
    return size_t(place) < currencyCodes.size() ? currencyCodes.begin()[place].text : QStringView();
}

} // namespace tables
