/*
 * Owns the arrays of the look-back and treats them as one set. Allocation gives each day's vectors
 * the same length, and a tuple of references to the whole set makes storing, restoring and
 * releasing single assignments. Until the first allocation no month counts as buffered. There is
 * one stored copy, so a second store replaces the first.
 */
#include "worktime/months/month_buffers.h"

#include <tuple>

ByDayAndMonth<DayRecord> arrLastListaObecn;
ByDayAndMonth<NominalDay> arrLastNomListaObecn;
ByDayAndMonth<PastActualTimes> arrLastOdprac;
ByDayAndMonth<qint8> arrLastListaZUS, arrLastListaNieob, arrLastAng;
ByDayAndMonth<bool> arrLastPlan;
std::vector<std::array<qint32, 2>> arrLastZapl;

namespace {

// A buffer left out of this list would be skipped by store, restore and release.
auto allMonthBuffers() {
    return std::tie(AktBufferRok, AktBufferMc, IlMiesLastLista, arrLastListaObecn, arrLastNomListaObecn,
                    arrLastOdprac, arrLastListaZUS, arrLastListaNieob, arrLastAng, arrLastPlan, arrLastZapl);
}

template <typename... Buffers>
std::tuple<Buffers...> valuesOf(std::tuple<Buffers &...>);
using MonthBuffersCopy = decltype(valuesOf(allMonthBuffers()));

MonthBuffersCopy storedMonthBuffers;

} // namespace

// The size test covers the time before allocation, when N = 0 already passes the test against
// IlMiesLastLista.
bool isBuffered(int N) { return N >= 0 && N <= IlMiesLastLista && N < std::ssize(arrLastZapl); }

int bufferIndexOf(CardMonth month) { return std::max(bufferedMonth(0).serial() - month.serial(), 0); }

void allocateMonthBuffers(CardMonth newest, int highestIndex) {
    AktBufferRok = newest.year;
    AktBufferMc = newest.month;
    IlMiesLastLista = highestIndex;
    const auto months = size_t(highestIndex) + 1;
    DayRecord outside = {.count = KartaRows + 1};
    outside.reset(kpDniNieobjUm);
    for (int day = 1; day <= monthTotals; ++day) {
        arrLastListaObecn[day].assign(months, outside);
        arrLastNomListaObecn[day].assign(months, {});
        arrLastOdprac[day].assign(months, {});
        arrLastListaZUS[day].assign(months, noBenefit);
        arrLastListaNieob[day].assign(months, noBenefit);
        arrLastAng[day].assign(months, 0);
        arrLastPlan[day].assign(months, false);
    }
    arrLastZapl.assign(months, {});
}

void storeMonthBuffers() { storedMonthBuffers = allMonthBuffers(); }

void restoreMonthBuffers() { allMonthBuffers() = storedMonthBuffers; }

void releaseMonthBuffers() {
    // Empty vectors and zeroed numbers, after which isBuffered is false again.
    allMonthBuffers() = MonthBuffersCopy();
    storedMonthBuffers = {};
}
