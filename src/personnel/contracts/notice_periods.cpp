#include "personnel/contracts/notice_periods.h"

#include "foundation/rounding.h"

#include <algorithm>

namespace {

struct NoticeLength {
    enum Unit { days, workingDays, weeks, months } unit;
    int count;
};

std::optional<NoticeLength> lengthOfNotice(int period) {
    using namespace NoticePeriod;
    if (period < none || period > threeWorkingDays)
        return {};
    if (period < oneWeek)
        return {{NoticeLength::days, period}};
    if (period <= threeWeeks)
        return {{NoticeLength::weeks, period - oneWeek + 1}};
    if (period <= threeMonths)
        return {{NoticeLength::months, period - oneMonth + 1}};
    return period == sevenDays ? NoticeLength{NoticeLength::days, 7}
                               : NoticeLength{NoticeLength::workingDays, 3};
}

} // namespace

std::optional<TDateTime> endOfNotice(int period, TDateTime given, int monthsOff,
                                     const std::function<bool(TDateTime)> &isSundayOrHoliday) {
    constexpr int saturday = 7;
    const std::optional<NoticeLength> length = lengthOfNotice(period);
    if (!length)
        return {};
    TDateTime end = given;
    switch (length->unit) {
    case NoticeLength::days:
        return given + length->count;
    case NoticeLength::workingDays:
        for (int counted = 0; counted < length->count;)
            counted += !isSundayOrHoliday(++end);
        return end;
    case NoticeLength::weeks:
        return given + (saturday - dayOfWeek(given)) + 7 * length->count;
    case NoticeLength::months:
        break;
    }
    const DateParts day = decodeDate(given);
    return addMonths(encodeDate(day.year, day.month, 1), std::max(length->count - monthsOff, 0) + 1) - 1;
}

TDateTime middleOfNotice(int period, TDateTime end) {
    const NoticeLength length = lengthOfNotice(period).value_or(NoticeLength{});
    const int daysOfUnit = length.unit == NoticeLength::months  ? 30
                           : length.unit == NoticeLength::weeks ? 7
                                                                : 1;
    return end - IDod(length.count * daysOfUnit / 2.0);
}

int statutoryNotice(TOkres service) {
    using namespace NoticePeriod;
    return service >= TOkres{.Year = 3} ? threeMonths : service >= TOkres{.Month = 6} ? oneMonth : twoWeeks;
}

int noticeOnTrial(TDateTime from, TDateTime to) {
    using namespace NoticePeriod;
    constexpr int shortTrial = 14;
    return to >= addMonths(from, 3) - 1 ? twoWeeks : to - from + 1 > shortTrial ? oneWeek : threeDays;
}
