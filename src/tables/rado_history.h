#pragma once

#include "platform/dataset/component.h"
#include "platform/system/date_time.h"

class RADOTable;

// What the host's window reads when a table asks it whether earlier values are to be kept.

struct THistRec {
    ComponentPointer<RADOTable> R;
    int Handle = 0; // of the window bound to it
    QString FName;  // the column found changed
};

inline THistRec HistRec;
inline QString HistChangedGroups; // "\"Adres\", \"Stawka\""
inline TDateTime HistDate = 0;    // the last day of the earlier values; 0: the working date
