#pragma once

#include "platform/dataset/component.h"
#include "platform/system/date_time.h"

#include <optional>

class RADOTable;
class TField;

// What the host's window reads when a table asks it whether earlier values are to be kept.

struct THistRec {
    ComponentPointer<RADOTable> R;
    int Handle = 0; // of the window bound to it
    QString FName;  // the column found changed
};

inline THistRec HistRec;
inline QString HistChangedGroups; // "\"Adres\", \"Stawka\""
inline TDateTime HistDate = 0;    // the last day of the earlier values; 0: the working date

// The history keeps a code as the text that people saw. Both ways back leave the field itself alone.
int codeEnteredAs(const TField &field, const QString &text);              // 0 for a text that it doesn't know
std::optional<int> codeShownAs(const TField &field, const QString &text); // the first of 0 to 255
