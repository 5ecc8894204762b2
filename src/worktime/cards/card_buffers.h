#pragma once

#include "worktime/cards/card_month.h"
#include "worktime/cards/day_values.h"
#include "worktime/tables/card_codes.h"

#include <QString>

#include <memory>
#include <optional>
#include <vector>

// One month of one work card in memory. Rules and hosts read and change its days here, and a post of the card
// stores them. All times are minutes.

inline constexpr int monthTotals = 32; // the entry after the days
template <typename T>
using ByCardDay = NumberedFromOne<T, monthTotals>;

inline constexpr int mostCardRows = 33;

// Element 1 is the day code, element r the minutes of card row r. Hosts hold pointers to element 0 and find
// the number of elements in the word before it, so the layout is fixed and a record never moves.
struct DayRecord {
    qint32 count = 0;
    std::array<qint32, mostCardRows + 1> elements{};

    qint32 &operator[](int row) { return elements.at(size_t(row)); }
    qint32 operator[](int row) const { return elements.at(size_t(row)); }
    qint32 &code() { return elements[dayCodeRow]; }
    qint32 code() const { return elements[dayCodeRow]; }
    bool isEmployed() const { return code() < kpDniNieobjUm; }
    qint32 valueOrZero(int row) const; // for a number that comes from a formula or a host
    void reset(int dayCode) { elements = {0, dayCode}; }
};

struct NominalDay {
    qint32 NDP = 0;  // a NominalDayKind
    qint32 NGPK = 0; // the calendar's minutes
    qint32 NGP = 0;  // the employee's
};

using ActualTimes = NumberedFromOne<qint32, actualTimeKinds>;

// Leave for a part of a day.
struct PartDayLeave {
    static constexpr qint8 none = -1;
    qint8 rodz = none; // a LeaveKind
    qint32 godz = 0;
};

// Whoever reads or writes a month sets these first.
inline int RokKarty = 0, MiesiacKarty = 0;
inline CardMonth cardMonth() { return {RokKarty, MiesiacKarty}; }
inline void setCardMonth(CardMonth month) { RokKarty = month.year, MiesiacKarty = month.month; }

inline ByCardDay<DayRecord> arrKartaPracy;
inline ByCardDay<NominalDay> arrDniNominalne;
inline ByCardDay<qint32> arrUrlNominalne; // NGP as it was stored: leave is counted anew when that changes
inline ByCardDay<double> arrEtat;         // the fraction of full time
inline ByCardDay<ActualTimes>
    arrOdprac;                     // as read, the totals of overtime include the balance brought forward
inline ByCardDay<bool> arrPlanUrl; // the day's leave is only planned
inline ByCardDay<std::array<PartDayLeave, 2>> arrNDUrl;
inline ByCardDay<quint8> arrPracaZdalna;
inline quint32 remoteDaysOnCard = 0; // those of them that remote work has entered
inline int KPG100 = 0;

int actualTimeOfDays(int kind, CardMonth month); // their sum

// Copies of the buffers, one for each month of a settlement period.
extern std::vector<ByCardDay<DayRecord>> tmpArrKartaPracy;
extern std::vector<ByCardDay<NominalDay>> tmpArrDniNominalne;
extern std::vector<ByCardDay<ActualTimes>> tmpArrOdprac;

// Whose days the buffers hold in full. Only into that card does a post write them; an edit of any other reads
// its month first. Whoever puts saved buffers back puts this back with them.
struct HeldMonth {
    int employment = 0; // 0: nobody's
    CardMonth month;
    int card = 0;                           // 0: the month has none
    bool onlyEmptied = false;               // for a new card, whose month the host may still change
    std::optional<int> periodOvertime = {}; // OKR_100 that was counted before the card's edit began
    std::shared_ptr<const struct AllAbsences> absences = {}; // that were laid over the days
};
inline HeldMonth heldMonth;

// --- The rows of every card, from the card parameters

inline int KartaRows = 0; // 0 until the card table was opened
// The rows that carry particular kinds of time; 0 where there is none.
inline int GNRow = 0, GNUPRow = 0, GNUNRow = 0, GNNNRow = 0, GODBRow = 0, GPOSRow = 0, GDYZRow = 0,
           GKDPRow = 0, GIIZRow = 0;
// Row r stands at r - 1.
extern std::vector<QString> arrNazwy, arrDefinicje, arrKosztNazwa;
extern std::vector<bool> arrPokazuj, arrGPU;
extern std::vector<int> arrKosztNum;

void forgetCardRows();
void releaseCardBuffers();

// What an absence leaves of a day. Drivers (the calendar's Tacho) keep their overtime at 100 %.
void clearWorkedRows(DayRecord &day, bool keepsOvertime100);
