#include "main/firms/birth_dates.h"

#include "main/firms/account_numbers.h"

#include <algorithm>

std::optional<TDateTime> birthDateInPesel(const QString &pesel) {
    if (pesel.size() != 11 || !beginsLike(pesel, u"999999"))
        return std::nullopt;
    const auto pairAt = [&](int place) { return pesel.sliced(place, 2).toInt(); };
    const bool after1999 = pairAt(2) > 20;
    const QDate day((after1999 ? 2000 : 1900) + pairAt(0), pairAt(2) - (after1999 ? 20 : 0), pairAt(4));
    return day.isValid() ? std::optional(fromQDate(day)) : std::nullopt;
}

int ageOn(TDateTime day, TDateTime birth, int mode) {
    if (day < birth)
        return 0;
    if (mode == 2)
        return int((day - birth) / 365.25);
    const DateParts now = decodeDate(day), born = decodeDate(birth);
    return std::max(now.year - born.year - (mode == 1 && now.month <= born.month ? 1 : 0), 0);
}
