#pragma once

#include "platform/system/date_time.h"

#include <QString>

// The work card of the current employment, and what is counted from it.
namespace RApi {

// Block: 32 pointers, to the record of each day and to that of the totals.
void GetKartaPracy(int Year, int Month, qint32 **Block);
void GetKartaPracyOnlyMies(int Year, int Month, qint32 **Block);
void SetKartaPracy(qint32 *const *Block);
void GetCalendarForKartaPracy(const QString &Name, int Year, int Month);
int GetKartaPracyParams(int Par);
int GetKPDay(int Mode, int Day, int What);
void SetKPDay(int Mode, int Day, int What, int Value);

int GetWolne(int Rok, int Mc, int Dzien, bool Mode);
int GetOdprac50(int IZatr, int Year, int Month);
int GetOdprac100(int IZatr, int Year, int Month);
int GetDaysOdDo(TDateTime DateOd, TDateTime DateDo, int What, int Mode, bool Url, bool NoCheckZatrDate);
double GetHoursOdDo(TDateTime DateOd, TDateTime DateDo, int What, int Mode, bool Url);
int GetMinTo8DaysEx(int N, TDateTime Data, bool Long, bool NoDays, QString &Value);

} // namespace RApi
