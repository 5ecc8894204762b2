/*
 * Puts amounts of leave into Polish words, choosing the form of the noun by the number.
 */
#include "documents/work_certificate/leave_texts.h"

#include "documents/contracts/contract_wording.h"

#include <algorithm>

using namespace Qt::StringLiterals;

namespace {

// The teens are an exception: 2 and 22 weeks are "tygodnie", but 12 are "tygodni".
QStringView weeksWord(int weeks) {
    if (weeks == 1)
        return u"tydzień";
    const int tens = weeks / 10, units = weeks % 10;
    return units >= 2 && units <= 4 && tens != 1 && tens <= 3 ? u"tygodnie" : u"tygodni";
}

} // namespace

QString daysText(int days) {
    QString text = leaveDaysText(days);
    if (days % 7 == 0)
        text += u" (%1 %2)"_s.arg(days / 7).arg(weeksWord(days / 7));
    return text;
}

QString partsText(int parts) {
    const int count = std::max(parts, 1);
    return u"%1 %2"_s.arg(count).arg(count == 1 ? u"części" : u"częściach");
}
