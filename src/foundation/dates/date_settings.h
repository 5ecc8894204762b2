#pragma once

#include <QString>

class TDataModule;

// The pattern of dates in printouts and in the filters of tables.
inline constexpr char16_t FilterDateFormat[] = u"dd-mm-yyyy";

// Sets how the whole process writes dates and times: "31-12-2024", or the year first where spreadsheets need
// it (MainVar::ExcelCompat). Runs once, when the host initialises the library.
void SetDefaultDateFormat();

// Masks by which windows let dates and times be entered.
QString dateEditMask();
QString timeEditMask();
void SetDateFieldsEditMask(TDataModule &module);
void SetTimeFieldsEditMask(TDataModule &module);
