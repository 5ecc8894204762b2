#include "personnel/contracts/working_time_text.h"

#include "platform/dataset/dataset.h"
#include "platform/system/format_number.h"

#include <cmath>
#include <numeric>

using namespace Qt::StringLiterals;

namespace {

constexpr int eighths = 8;

QString fractionText(WorkingTime time) {
    return floatToStr(time.numerator) + u'/' + floatToStr(time.denominator);
}

// Lowest terms are shown only where people would say them: 2/3, but not 9/10.
WorkingTime withCommonFactorsRemoved(WorkingTime time) {
    constexpr double mostHours = 1e6; // beyond that the search would take long, and nobody means it
    WorkingTime reduced = time;
    for (double n = std::nearbyint(std::min(time.denominator, mostHours)); n >= 2; --n)
        if (n <= reduced.denominator && std::fmod(std::nearbyint(reduced.denominator), n) == 0 &&
            std::fmod(std::nearbyint(reduced.numerator), n) == 0) {
            reduced.numerator /= n;
            reduced.denominator /= n;
        }
    return reduced.denominator > eighths ? time : reduced;
}

QString workingTimeInWords(WorkingTime time) {
    if (time.denominator <= 0)
        return {};
    const double share = time.numerator / time.denominator;
    return share == 1 ? u"pełny etat"_s : share == 0.5 ? u"pół etatu"_s : fractionText(time) + u" etatu"_s;
}

} // namespace

WorkingTime workingTimeOf(const TDataSet &contract) {
    return {contract[u"Etat_licznik"].AsFloat(), contract[u"Etat_mianownik"].AsFloat(),
            HoursOf(contract[u"Etat_okres"].AsInteger())};
}

bool UproscWymiar(double &etl, double &etm) {
    for (int count = 1; etm > 0 && count <= eighths; ++count)
        if (etl / etm == double(count) / eighths) {
            const int factor = std::gcd(count, eighths);
            etl = double(count) / factor;
            etm = double(eighths) / factor;
            return true;
        }
    return false;
}

QString workingTimeText(WorkingTime time, etoOps style, wcpOps document, bool simplify) {
    if (time.denominator == 0 || (document != wcpUmowa && document != wcpSwiadectwo))
        return {};
    WorkingTime reduced = time;
    const bool inEighths = simplify && UproscWymiar(reduced.numerator, reduced.denominator);
    if (style == etoWords)
        return workingTimeInWords(reduced);
    if (simplify && !inEighths)
        reduced = withCommonFactorsRemoved(time);

    const double share = time.numerator / time.denominator;
    const QString fullTime = share >= 1 && share == std::floor(share) ? u" (pełny wymiar)"_s : QString();
    if (document == wcpSwiadectwo)
        return fractionText(style == etoStandard ? time : reduced) + fullTime;
    if (time.hours != HoursOf::week && time.hours != HoursOf::month)
        return fractionText(time) + fullTime;
    return u"%1%2 tj. %3 godzin %4"_s.arg(fractionText(reduced), fullTime, floatToStr(time.numerator),
                                          time.hours == HoursOf::week ? u"tygodniowo" : u"miesięcznie");
}
