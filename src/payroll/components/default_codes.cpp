/*
 * Puts together the values that a new component of a given kind starts with, as pairs of column
 * and value. They come from three tables in a fixed order: those common to the known kinds, those
 * by kind, and those that hold only under a setting of the installation. A column may occur twice
 * in the result, the later pair being the more specific, so pairs have to be applied in order for
 * the last to win.
 */
#include "payroll/components/default_codes.h"

#include "foundation/main_var.h"

#include <algorithm>

namespace {

constexpr int no = -1; // default: the column keeps what it holds

// clang-format off
constexpr int kindsWithDefaults[] =
                             { 1,  2,  6,  7,   8,   9, 11, 12, 13, 14,  15, 16, 31, 32, 41, 51, 61, 71, 99};
// The numbers stand under the kinds of kindsWithDefaults, so a kind added there needs a number in
// each row at the same place. A row that is too short compiles and is filled up with 0, which is a
// value to store, unlike no. Kind 71 has no for Kod_WPE and so gets no pair for that column.
constexpr struct {
    QStringView column;
    // Some columns hold bits, as their letters show: 256 in Kod_POB is the ninth letter, I; 63 in
    // Kod_WPN is ERCWFG, the first six of its own letters, and 191 adds 128, which is M.
    int ofKind[std::size(kindsWithDefaults)];
} defaultsByKind[] = {
    {u"Kod_POB",             { 1,  1,  1,  0, 256, 256,  1,  1,  1,  1,   1,  1,  0,  0,  0,  0,  0,  0,  0}},
    {u"Kod_POC",             { 1,  1,  0,  0,   0,   0,  1,  1,  1,  1,   2,  0,  0,  0,  0,  0,  0,  0,  0}},
    {u"Kod_POU",             { 0,  2,  0,  0,   0,   0,  0,  2,  0,  2,   0,  0,  0,  0,  0,  0,  0,  0,  0}},
    {u"Kod_POP",             { 2,  2,  0,  0,   0,   0,  2,  2,  2,  2,   2,  0,  0,  0,  0,  0,  0,  0,  0}},
    {u"Kod_PON",             { 2,  2,  0,  0,   0,   0,  2,  2,  2,  2,   2,  0,  0,  0,  0,  0,  0,  0,  0}},
    {u"Kod_POZ",             { 2,  2,  0,  0,   0,   0,  2,  2,  2,  2,   2,  0,  0,  0,  0,  0,  0,  0,  0}},
    {u"Kod_WPC",             { 2,  4,  7,  1,   1,   1,  2,  4,  5,  6,   8,  7,  1,  1,  0,  0,  0,  0,  0}},
    {u"Kod_WPU",             { 0,  2, 29,  1,   1,   1,  0,  2,  0,  4,   0, 29,  1,  0,  0,  0,  0,  0,  0}},
    {u"Kod_WPE",             { 2,  2, 29,  1,   1,   1,  2,  2,  5,  4,   5, 29,  1,  1,  0,  0,  0, no,  0}},
    {u"Kod_WPN",             {63, 63, 63, 63,  63,  63, 63, 63, 63, 63, 191, 63, 63, 63, 63,  0,  0,  0,  0}},
    {u"Kod_WPZ",             { 1,  1,  1,  1,   1,   1,  1,  1,  1,  1,   1,  1,  1,  1,  1,  0,  0,  0,  0}},
    {u"Kod_WRW",             { 1,  1,  1,  1,   1,   1,  1,  1,  1,  1,   1,  1,  1,  1,  1,  1,  0,  0,  0}},
    {u"Kod_WPO",             { 1,  1,  1,  1,   1,   1,  1,  1,  1,  1,   1,  1,  1,  1,  1,  1,  0,  0,  0}},
    {u"Kod_WRP",             { 0,  0,  0,  0,   0,   0,  0,  0,  0,  0,   0,  0,  0,  0,  0,  0,  1,  0,  0}},
    {u"Kod_WRD",             { 0,  0,  0,  0,   0,   0,  0,  0,  0,  0,   0,  0,  0,  0,  0,  0,  0,  1,  0}},
    {u"Kod_ZUS",             {11, 11, 11, 50,  12,  12, 11, 11, 11, 11,  11, 11, 50, 50, 32,  0,  0,  0,  0}},
    {u"Kod_WZB",             { 1,  1,  1,  1,   1,   1,  1,  1,  1,  1,   1,  1,  1,  1,  1,  1,  1,  1,  0}},
    {u"Kod_WKW",             { 1,  1,  1,  1,   1,   1,  1,  1,  1,  1,   1,  1,  1,  1,  1,  1,  1,  1,  0}},
    {u"Kod_KOR",             { 1,  1,  1,  1,   1,   1,  1,  1,  1,  1,   1,  1,  1,  1,  1,  1,  2,  2,  1}},
    {u"Kod_RodzDlaProgZewn", { 6,  6,  6,  2,   9,   9,  7,  7,  2,  2,   7,  7,  2,  2, no, no, no, no, no}},
    {u"Kod_RodzDlaPZewnZ02", { 1,  1,  1,  9,   9,   9,  3,  3,  9,  9,   3,  3,  9,  9, no, no, no, no, no}},
    {u"Kod_USR",             { 2,  2,  2,  0,   1,   1,  2,  2,  2,  2,   2,  2,  0,  0,  0,  0,  0,  0,  0}},
};

// Codes that pay rightly only where the installation counts that way, as new ones do.
constexpr struct {
    QStringView column;
    std::initializer_list<int> kinds;
    int value;
    // A pointer, so that the setting is read at each call and not when the table is built.
    const bool *setting;
} defaultsWithSetting[] = {
    // Terms that change within a month are paid by the working days of each.
    {u"Kod_USR", {1, 2, 11, 12, 13, 14, 15}, 5, &MainVar::mainAveCounting},
    // Leave is worth what all hours earned, with overtime, at the rates of today.
    {u"Kod_WPU", {6, 8, 9, 16}, 3, &MainVar::mainPlacagodzBezNadg},
    {u"Kod_WPE", {6, 8, 9, 16}, 3, &MainVar::mainPlacagodzBezNadg},
};
// clang-format on

constexpr std::pair<QStringView, int> defaultsOfEveryKind[] = {
    {u"Kod_WZK", 0},   {u"Kod_GPL", 0}, {u"Kod_WKO", 0},     {u"Kod_POL", 1},     {u"DL", 1}, {u"DP", 1},
    {u"BoldPrint", 0}, {u"DD", 2},      {u"Typ_pola_Wz", 0}, {u"Typ_pola_Ww", 0}, {u"PE", 0},
};

} // namespace

std::vector<std::pair<QStringView, int>> defaultCodesOfKind(int kind) {
    // The place found here is also the index into ofKind below.
    const int *found = std::ranges::find(kindsWithDefaults, kind);
    if (found == std::end(kindsWithDefaults))
        return {};
    // Round brackets are needed: with braces this would be a vector of two pointers, not of the
    // pairs between them.
    std::vector codes(std::begin(defaultsOfEveryKind), std::end(defaultsOfEveryKind));
    for (const auto &row : defaultsByKind)
        if (const int value = row.ofKind[found - kindsWithDefaults]; value != no)
            codes.emplace_back(row.column, value);
    // Appended last to override the table by kind. With mainPlacagodzBezNadg set, kind 6 gets
    // Kod_WPU 29 first and then Kod_WPU 3.
    for (const auto &[column, kinds, value, setting] : defaultsWithSetting)
        if (*setting && std::ranges::count(kinds, kind) > 0)
            codes.emplace_back(column, value);
    return codes;
}
