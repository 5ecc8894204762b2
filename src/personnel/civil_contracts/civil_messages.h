#pragma once

#include "foundation/window_message_numbers.h"
#include "tables/rado_table.h"

// Tells the window that is bound to a table of civil contracts or appointments. It may refuse.
inline void tellWindowOf(RADOTable &table, SubjectMessage message, int value = 0) {
    if (table._LFormHandle != 0)
        table.SendMessage(table._LFormHandle, message, 0, value);
}
