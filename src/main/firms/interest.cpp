#include "main/firms/interest.h"

#include "foundation/rounding.h"

namespace {

Money rateOn(int day, std::span<const TOdsetki> rates) {
    for (auto rate = rates.rbegin(); rate != rates.rend(); ++rate)
        if (rate->firstDay <= day && day <= rate->lastDay)
            return rate->percentAYear;
    return {};
}

bool isLate(TDateTime due, TDateTime paid) { return due != 0 && paid != 0 && paid > due; }

} // namespace

int OdsetkiDni(TDateTime Termin, TDateTime Data) { return isLate(Termin, Data) ? int(Data - Termin) : 0; }

Money interestFor(Money amount, TDateTime due, TDateTime paid, std::span<const TOdsetki> rates) {
    if (!isLate(due, paid))
        return {};
    Money interest;
    for (int day = int(due) + 1; day <= int(paid);) {
        const Money rate = rateOn(day, rates);
        int days = 0;
        for (; day <= int(paid) && rateOn(day, rates) == rate; ++day)
            ++days;
        // Each stretch of one rate is rounded by itself: rounding the sum can differ by a grosz.
        interest += Money::fromDouble(MyRound(amount.toDouble() * rate.toDouble() / 100 * days / 365, -2));
    }
    return interest;
}
