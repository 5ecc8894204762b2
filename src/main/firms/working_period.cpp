#include "main/firms/working_period.h"

#include "foundation/dates/calendar_dates.h"
#include "foundation/main_var.h"
#include "foundation/messages.h"
#include "foundation/window_message_numbers.h"
#include "main/data.h"
#include "platform/system/format_date.h"
#include "platform/system/window_messages.h"

using namespace Qt::StringLiterals;
using namespace MainVar;

bool leavesPeriodFor(TDateTime ADate) {
    if (mainBeginDate <= ADate && dateOf(ADate) <= mainEndDate)
        return false;
    confirmOrAbort(u"%1 (%2) nie należy do wybranego okresu (%3 - %4). Dostosować okres?"_s.arg(
        ADate == mainCurDate ? u"Bieżąca data"_s : u"Data"_s, dateToStr(ADate), dateToStr(mainBeginDate),
        dateToStr(mainEndDate)));
    return true;
}

void AdjustMonthAndYear(TDateTime ADate) {
    if (!leavesPeriodFor(ADate))
        return;
    mainActYear = decodeDate(ADate).year;
    mainActMonth = decodeDate(ADate).month;
    PeriodToDates(mainActYear, mainActMonth, mainBeginDate, mainEndDate, mainCurDate);
    sendWindowMessage(DM->PMainHandle, periodChangedMessage);
}
