#pragma once

#include "documents/catalogue/built_in_document.h"
#include "documents/payslips/payslip_rows.h"
#include "documents/payslips/working_time.h"

// What the payslip of a position and the one from the employee's file have in common. The tables stand on the
// employee and on the employment.

std::vector<DocumentContent::Tag> payslipTags(std::initializer_list<DocumentContent::Tag> own = {});

// Before anything is read: other programs may have changed definitions and positions since the last print.
void forgetWhatWasPrinted();

void setSettings(BuiltInDocument &document, const PayslipSettings &settings, bool showsTime);
void setEmployee(BuiltInDocument &document, const std::optional<DayRange> &period);
void setInsuranceTitles(BuiltInDocument &document, const QString &titles);
void setWorkingTime(BuiltInDocument &document, const DayRange &period, const PayslipSettings &settings,
                    const OvertimeToPay &paid);
void setBalances(BuiltInDocument &document, const DayRange &payments);
void setPay(BuiltInDocument &document, const PayslipLines &lines, const PayslipSummary &summary);

// Rows of a table. Without any the tag is empty: a blank between rows would be shown above the table.
void setRows(BuiltInDocument &document, QStringView tag, const QString &rows);

// "01-09-2025 : 30-09-2025"
QString periodText(TDateTime from, TDateTime to);
