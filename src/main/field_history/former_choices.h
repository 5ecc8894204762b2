#pragma once

#include "platform/system/date_time.h"

#include <QString>

#include <map>

// Choices of the employee that his pay goes by, as the month's tax relief. When a host changes one, the
// former value is kept as a row of FIELDHIST up to the last day that was paid by it. Only corrections read
// such rows: what is computed anew goes by the present choice.
//
// A position that was computed anew on such a day has a row of its own, by X_Master and without days, as the
// others of the day were still paid by the former choice. Its value is null until the choice changes.
namespace formerChoices {

inline constexpr int transaction = -1; // X_Trans of these rows, of which no edit has written a group

inline bool areRead = false; // while a correction is computed
inline int corrected = 0;    // the position that it corrects

struct Row {
    TDateTime from = 0, to = 0;
    int position = 0;       // 0: of those days
    QString choice;         // table, record and field
    bool isPresent = false; // the position was computed by the choice that still holds
};
inline std::map<int, Row> passedOver; // by the position that is being computed; by their keys

} // namespace formerChoices
