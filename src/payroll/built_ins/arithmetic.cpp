// Sums, signs and roundings: they read no data.

#include "foundation/rounding.h"
#include "payroll/built_ins/built_in.h"
#include "platform/system/exception.h"

#include <numeric>

using namespace Qt::StringLiterals;

namespace {

std::span<const double> atLeastOne(Call call) {
    if (call.arguments.empty())
        throw Exception(u"Brak argumentów funkcji "_s + call.name);
    return call.arguments;
}

double total(Call call) { return std::accumulate(call.arguments.rbegin(), call.arguments.rend(), 0.0); }
double smallest(Call call) { return std::ranges::min(atLeastOne(call)); }
double largest(Call call) { return std::ranges::max(atLeastOne(call)); }

double firstPositive(Call call) {
    return call.perArgument([](double x) { return x > 0 ? std::optional(x) : std::nullopt; });
}

double absolute(Call call) {
    return call.perArgument([](double x) { return std::abs(x); });
}

double signOf(Call call) {
    return call.perArgument([](double x) { return (x > 0) - (x < 0); });
}

double rest(Call call) {
    const auto [dividend, divisor] = call.last<2>();
    if (wholeNumber(divisor) == 0)
        throw Exception(u"Dzielenie przez zero w funkcji "_s + call.name);
    return wholeNumber(dividend) % wholeNumber(divisor);
}

// From the right, each result is the exponent for the argument before it.
template <double (*round)(double, int)>
double rounded(Call call) {
    const std::span<const double> arguments = atLeastOne(call);
    return std::accumulate(arguments.rbegin() + 1, arguments.rend(), arguments.back(),
                           [](double exponent, double x) { return round(x, wholeNumber(exponent)); });
}

constexpr BuiltIn arithmeticFamily[] = {
    {u"sum", total},
    {u"min", smallest},
    {u"max", largest},
    {u"dod", firstPositive},
    {u"mod", absolute},
    {u"res", rest},
    {u"znak", signOf},
    {u"okr", rounded<MyRound>},
    {u"okrg", rounded<MyCeil>},
    {u"okrd", rounded<MyFloor>},
};

} // namespace

std::span<const BuiltIn> arithmeticBuiltIns() { return arithmeticFamily; }
