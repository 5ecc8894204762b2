#include "interface/working_day.h"

#include "foundation/main_var.h"

using namespace MainVar;

namespace RApi {

namespace {

std::time_t midnight(TDateTime day) {
    const DateParts date = decodeDate(day);
    std::tm local{};
    local.tm_year = date.year - 1900;
    local.tm_mon = date.month - 1;
    local.tm_mday = date.day;
    local.tm_isdst = -1;
    return std::mktime(&local);
}

} // namespace

void takeWorkingDay() {
    const DateParts former = decodeDate(mainCurDate);
    // Else a user works in a month that he has chosen.
    const bool followsMonth =
        mainCurDate == 0 || (mainActYear == former.year && mainActMonth == former.month);
    mainCurDate = today();
    workingDayBegins = midnight(mainCurDate);
    workingDayEnds = midnight(mainCurDate + 1);
    const DateParts date = decodeDate(mainCurDate);
    mainActDay = date.day;
    if (followsMonth) {
        mainActYear = date.year;
        mainActMonth = date.month;
    }
}

} // namespace RApi
