#pragma once

#include "tables/rado_table.h"

// What civil contracts and appointments tell the window that is bound to their table.
enum CivilMessage {
    appointmentMovedMessage = 1024 + 527,
    appointmentPostMessage = 1024 + 555,
    workPeriodMessage = 1024 + 563,
    ownEmployeeMessage = 1024 + 564, // with 1 or 0
    instalmentCountMessage = 1024 + 566,
    amountToPayMessage = 1024 + 576,
    newInstalmentMessage = 1024 + 578,
    annexFilledMessage = 1024 + 593,
};

inline void tellWindowOf(RADOTable &table, CivilMessage message, int value = 0) {
    if (table._LFormHandle != 0)
        table.SendMessage(table._LFormHandle, message, 0, value);
}
