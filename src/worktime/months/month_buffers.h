#pragma once

#include "worktime/cards/card_buffers.h"

// A run of months of one employment side by side, for whatever looks back: averages, sick pay, certificates.
// Month N lies N months before the newest; each array is indexed [day][N].

template <typename T>
using ByDayAndMonth = ByCardDay<std::vector<T>>;

// Kinds 1 to 4 of actual time, then the minutes of a leave for a part of the day.
inline constexpr int partDayLeaveValue = 5;
using PastActualTimes = NumberedFromOne<qint32, partDayLeaveValue>;

inline constexpr qint8 noBenefit = -1;

inline int AktBufferRok = 0, AktBufferMc = 0; // month 0
inline int IlMiesLastLista = 0;               // the highest N
extern ByDayAndMonth<DayRecord> arrLastListaObecn;
extern ByDayAndMonth<NominalDay> arrLastNomListaObecn;
extern ByDayAndMonth<PastActualTimes> arrLastOdprac;
extern ByDayAndMonth<qint8> arrLastListaZUS,
    arrLastListaNieob;                                 // RIP_ZASILKU and R_NIEOB of the day's benefit
extern ByDayAndMonth<qint8> arrLastAng;                // X_IAngaz of the day's contract
extern ByDayAndMonth<bool> arrLastPlan;                // blank, as its absence is only planned
extern std::vector<std::array<qint32, 2>> arrLastZapl; // [N]: overtime paid at 50 % and at 100 %

bool isBuffered(int N); // false for all before the first read
inline CardMonth bufferedMonth(int N) { return CardMonth{AktBufferRok, AktBufferMc}.plus(-N); }
int bufferIndexOf(CardMonth month); // 0 for a month after the newest

// Every day is then outside the employment.
void allocateMonthBuffers(CardMonth newest, int highestIndex);
void storeMonthBuffers();
void restoreMonthBuffers();
void releaseMonthBuffers();

// --- One year, for the limits of leave: [day][month]

using ByDayOfYear = ByCardDay<NumberedFromOne<qint32, 12>>;
inline ByDayOfYear arrListaObecn;     // day codes
inline ByDayOfYear arrNomListaObecn;  // nominal kinds
inline ByDayOfYear arrNomGListaObecn; // the employee's nominal minutes
