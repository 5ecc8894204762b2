#pragma once

#include "platform/system/date_time.h"

#include <vector>

// Choices of the employee that his pay goes by, as the month's tax relief. When a host changes one, the
// former value is kept as a row of FIELDHIST up to the last day that was paid by it. Only corrections read
// such rows: what is computed anew goes by the present choice.
namespace formerChoices {

inline constexpr int transaction = -1; // X_Trans of these rows, of which no edit has written a group

inline bool areRead = false; // while a correction is computed

struct Row {
    int ide = 0;
    TDateTime from = 0, to = 0;
};
inline std::vector<Row> passedOver; // by the position that is being computed

} // namespace formerChoices
