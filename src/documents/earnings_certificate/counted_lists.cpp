#include "documents/earnings_certificate/counted_lists.h"

#include "platform/system/exception.h"

using namespace Qt::StringLiterals;

namespace {

constexpr QStringView basisTexts[] = {u"daty wypłaty dochodów", u"okresu wynagrodzeń", u"kartotek"};

} // namespace

QString CountedLists::basisText() const { return basisTexts[basis].toString(); }

void CountedLists::check() const {
    const auto isMonth = [](int month) { return month >= 1 && month <= 12; };
    const auto isYear = [](int year) { return year >= 1 && year <= 9999; };
    if (!isMonth(monthFrom) || !isMonth(monthTo))
        throw Exception(u"Zaświadczenie: miesiąc spoza zakresu 1-12"_s);
    if (!isYear(yearFrom) || !isYear(yearTo))
        throw Exception(u"Zaświadczenie: rok spoza zakresu 1-9999"_s);
    if (months() < 1)
        throw Exception(u"Zaświadczenie: koniec okresu wypada przed jego początkiem"_s);
    if (basis < 0 || basis >= int(std::size(basisTexts)))
        throw Exception(u"Zaświadczenie: nieznany sposób zaliczania list płac (%1)"_s.arg(basis));
}
