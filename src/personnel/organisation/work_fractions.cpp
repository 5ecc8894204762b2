#include "personnel/organisation/work_fractions.h"

#include <cmath>
#include <numeric>

using namespace Qt::StringLiterals;

namespace {

WorkFraction addWorkFraction(WorkFraction sum, WorkFraction part) {
    if (part.denominator == 0)
        return sum;
    if (part.denominator == sum.denominator)
        return {sum.numerator + part.numerator, sum.denominator};
    const double common = sum.denominator * part.denominator;
    const double before = sum.denominator > 0 ? sum.numerator * std::nearbyint(common / sum.denominator) : 0;
    return {before + part.numerator * std::nearbyint(common / part.denominator), common};
}

} // namespace

QString sumOfWorkFractions(const std::vector<WorkFraction> &fractions) {
    const WorkFraction sum =
        std::accumulate(fractions.begin(), fractions.end(), WorkFraction{0, 1}, addWorkFraction);
    if (sum.numerator == 0)
        return u"0/0"_s;
    const bool whole =
        sum.numerator == std::trunc(sum.numerator) && sum.denominator == std::trunc(sum.denominator);
    const double scale = whole ? 1 : 10;
    const qint64 numerator = std::llrint(sum.numerator * scale),
                 denominator = std::llrint(sum.denominator * scale);
    const qint64 divisor = denominator > 0 ? std::gcd(numerator, denominator) : 1;
    return u"%1/%2"_s.arg(numerator / divisor).arg(denominator / divisor);
}
