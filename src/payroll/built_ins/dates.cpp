// Day (0), month (1) and year (2) of the dates of a list.

#include "payroll/built_ins/built_in.h"

namespace {

double datePart(Call call, DateParts date) {
    return call.perArgument([&](double argument) -> std::optional<double> {
        const std::array parts = {date.day, date.month, date.year};
        const auto wanted = size_t(wholeNumber(argument));
        return wanted < parts.size() ? std::optional(parts[wanted]) : std::nullopt;
    });
}

constexpr BuiltIn dateFamily[] = {
    {u"dm", [](Call c) { return datePart(c, decodeDate(c.paymentDay())); }, 0},
    {u"wm",
     [](Call c) {
         return datePart(c, {c.Source.YearDo, c.Source.MonthDo, c.Source.DayDo});
     },
     0},
    {u"wo",
     [](Call c) {
         return datePart(c, {c.Source.YearOd, c.Source.MonthOd, c.Source.DayOd});
     },
     0},
    {u"nm", [](Call c) { return datePart(c, decodeDate(c.Source.KpDo)); }, 0},
    {u"no", [](Call c) { return datePart(c, decodeDate(c.Source.KpOd)); }, 0},
    {u"km",
     [](Call c) {
         return datePart(c, {c.Source.YearWyn, c.Source.MonthWyn, 1});
     },
     0},
};

} // namespace

std::span<const BuiltIn> dateBuiltIns() { return dateFamily; }
