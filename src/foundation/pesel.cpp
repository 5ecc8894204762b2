/*
 * Checks a PESEL, reads the birth date and sex out of it and compares both with what is stored for
 * a person. The month digits also carry the century: birthDateInPesel decodes them and
 * peselBeginning encodes them, so a change to one concerns the other.
 */
#include "foundation/pesel.h"

#include "foundation/my_lib_text.h"

#include <algorithm>

using namespace Qt::StringLiterals;

namespace {

constexpr int digitsOfBirth = 6, placeOfSex = 9;

} // namespace

bool ValidatePESEL(const QString &text) {
    // The last weight brings in the check digit, and the whole sum must end in 0. Eleven nines
    // give 45 * 9 = 405 and fail.
    static constexpr int weights[peselLength] = {1, 3, 7, 9, 1, 3, 7, 9, 1, 3, 1};
    if (text.isEmpty())
        return true;
    if (text.size() != peselLength)
        return false;
    int sum = 0;
    for (int place = 0; place < peselLength; ++place) {
        const int digit = text[place].unicode() - u'0';
        if (digit < 0 || digit > 9)
            return false;
        sum += weights[place] * digit;
    }
    return sum % 10 == 0;
}

std::optional<TDateTime> birthDateInPesel(const QString &pesel) {
    // The check digit isn't tested here, so a number that fails ValidatePESEL can still give a
    // date.
    if (pesel.size() != peselLength || !std::ranges::all_of(pesel.first(digitsOfBirth), IsDigit))
        return std::nullopt;
    const auto pairAt = [&](int place) { return pesel.sliced(place, 2).toInt(); };
    // "0225" is May 2002, as 25 - 20 = 5. A month of 81 becomes 61, which is no valid date.
    const bool after1999 = pairAt(2) > 20;
    const QDate day((after1999 ? 2000 : 1900) + pairAt(0), pairAt(2) - (after1999 ? 20 : 0), pairAt(4));
    return day.isValid() ? std::optional(fromQDate(day)) : std::nullopt;
}

int sexInPesel(const QString &pesel) { return (pesel[placeOfSex].unicode() - u'0') % 2; }

std::optional<QString> peselBeginning(TDateTime birth) {
    const DateParts day = decodeDate(birth);
    if (day.year >= 2100)
        return std::nullopt;
    // 14 May 2002 gives "022514".
    const int centuryMark = day.year < 1900 ? 80 : day.year < 2000 ? 0 : 20;
    return QString::asprintf("%02d%02d%02d", day.year % 100, day.month + centuryMark, day.day);
}

bool isOnlyBegun(const QString &pesel) { return pesel.size() == digitsOfBirth; }

QString wholePesel(const QString &stored) {
    const QString number = NoSpace(stored);
    return number.size() == peselLength ? number : QString();
}

QString disagreementWithPesel(const QString &pesel, TDateTime birth, int sex) {
    const std::optional<QString> beginning = peselBeginning(birth);
    // Without a number and a birth date there is nothing to compare. A birth date alone ends in
    // the message about the date.
    if (!beginning || (pesel.isEmpty() && birth == 0))
        return {};
    if (pesel.size() > placeOfSex && sexInPesel(pesel) != sex)
        return u"płeć <> PESEL"_s;
    return pesel.startsWith(*beginning) ? QString() : u"data urodzenia <> PESEL"_s;
}
