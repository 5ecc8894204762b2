/*
 * Defines the shared buffers of a card month that are not inline in the header, and the few
 * operations that sum, clear or release them. Releasing the buffers includes forgetting the rows.
 */
#include "worktime/cards/card_buffers.h"

#include <cstddef>

static_assert(offsetof(DayRecord, elements) == sizeof(qint32), "hosts find the count before element 0");

std::vector<ByCardDay<DayRecord>> tmpArrKartaPracy;
std::vector<ByCardDay<NominalDay>> tmpArrDniNominalne;
std::vector<ByCardDay<ActualTimes>> tmpArrOdprac;
std::vector<QString> arrNazwy, arrDefinicje, arrKosztNazwa;
std::vector<bool> arrPokazuj, arrGPU;
std::vector<int> arrKosztNum;

// A number outside dayCodeRow to KartaRows gives 0, where operator[] would throw for one beyond
// the array.
qint32 DayRecord::valueOrZero(int row) const {
    return row >= dayCodeRow && row <= KartaRows ? (*this)[row] : 0;
}

int actualTimeOfDays(int kind, CardMonth month) {
    int sum = 0;
    for (int day = month.days(); day >= 1; --day)
        sum += arrOdprac[day][kind];
    return sum;
}

// heldMonth is emptied together with the days, or the blank buffers would still pass for
// somebody's month.
void forgetCardRows() {
    KartaRows = GNRow = GNUPRow = GNUNRow = GNNNRow = GODBRow = GPOSRow = GDYZRow = GKDPRow = GIIZRow = 0;
    arrNazwy = arrDefinicje = arrKosztNazwa = {};
    arrPokazuj = arrGPU = {};
    arrKosztNum = {};
    arrKartaPracy = {};
    heldMonth = {};
}

void releaseCardBuffers() {
    forgetCardRows();
    setCardMonth({});
    arrDniNominalne = {};
    arrUrlNominalne = {};
    arrEtat = {};
    arrOdprac = {};
    arrPlanUrl = {};
    arrNDUrl = {};
    arrPracaZdalna = {};
    remoteDaysOnCard = 0;
    KPG100 = 0;
    tmpArrKartaPracy.clear();
    tmpArrDniNominalne.clear();
    tmpArrOdprac.clear();
}

void clearWorkedRows(DayRecord &day, bool keepsOvertime100) {
    day[workedRow] = day[overtime50Row] = 0;
    if (!keepsOvertime100)
        day[overtime100Row] = 0;
    // Without this test a card that has no such row would get element 0 overwritten.
    if (GNRow > 0)
        day[GNRow] = 0;
}
