#pragma once

#include "platform/system/date_time.h"

#include <QStringView>

class RADOTable;
class TDataSet;
struct TOkresArray;

// What the absences of current and of earlier employments have in common: both are rows of OkresHis.

enum class AbsenceKind { unpaidLeave, parentalLeave, militaryService, excused, unexcused };

// A condition in SQL: neither cancelled nor a request that was rejected.
inline constexpr QStringView absenceInForce = u"ISNULL([Anuluj],0)=0 AND ISNULL([Status],0)<>2";

bool unexcusedAbsenceReducesSeniority(); // the firm's choice

// The days of unexcused absence on the work cards of an employment, where they reduce seniority; else 0.
int unexcusedDaysOf(int employment);

// What all absences take off the lengths of an employment, by kind of seniority.
TOkresArray reductionsOf(int employment);

void addReductionFlags(RADOTable &absences); // to an older database, which has one flag for all kinds
// Gives the dates, the length and the reduction flags their handlers.
void bindAbsenceFields(RADOTable &absences);
void setReductionFlags(TDataSet &absence, AbsenceKind kind);
void requireBothDates(const TDataSet &absence);

// The days meet an entry of the employment's benefit card, or an absence in force other than IOkres.
bool okreszatrKartZasOverlap(int IHistorii, TDateTime DataOd, TDateTime DataDo);
bool okreszatrOkresOverlap(int IOkres, int IHistoria, TDateTime DataOd, TDateTime DataDo);
