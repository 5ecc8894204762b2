#pragma once

#include "platform/system/date_time.h"

#include <QStringView>

#include <array>

class RADOTable;

// Entries of the current employment that a later start of its first contract would leave outside.

struct DatedRegister {
    RADOTable *table;
    QStringView from, to; // its columns
    QStringView line;     // how a message lists it
};
std::array<DatedRegister, 4> datedRegisters();

// False when a row of the table that has both dates shares a day with UmOd..UmDo.
bool umpracabefpostCheck(RADOTable &Table, QStringView FieldOd, TDateTime UmDo, TDateTime UmOd,
                         QStringView FieldDo);

// The contract is to begin on the day after DataDo instead of on DataOd. Names the registers that have
// entries in between and stops silently; a start that moves the other way leaves nothing outside.
void umpracabefpostCheckConnectedTables(TDateTime DataDo, TDateTime DataOd);
