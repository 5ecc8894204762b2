/*
 * Connects trips to the shared numbering of documents: choosing a register looks up a number, and
 * changing the number rewrites its text. Both depend on the trips being bound to an employment, as
 * does the replacement of a taken number before a post.
 */
#include "hr/trips/trip_numbers.h"

#include "hr/registers/number_registers.h"
#include "hr/trips_module.h"
#include "payroll/definition_tables.h"
#include "tables/table_walk.h"

using namespace Qt::StringLiterals;

namespace {

// Place 1 gives the domestic register and other places the foreign one. Both start with Nakl off,
// so SprawdzPoprzOkres includes their trips when it looks for overlaps.
SqlParameters firstTripRegister(int place) {
    SqlParameters series = place == 1
                               ? firstYearlyRegister(place, u"Delegacja krajowa"_s, u"#/RR/Kraj"_s)
                               : firstYearlyRegister(place, u"Delegacja zagraniczna"_s, u"#/RR/Zagranica"_s);
    series.emplace_back(u"Nakl"_s, false);
    return series;
}

} // namespace

TripNumbers::TripNumbers()
    : numbers({.table = *DelegacjeT,
               .registers = u"RejestrD",
               .day = u"DATA_ZLECENIA",
               .text = u"NUMER",
               .employee = u"JOIN HISTORIA H ON A.[X_I_HISTORII]=H.[X_I] "
                           u"JOIN PRACOWNK B ON H.[X_IPracownik]=B.[X_I]"_s}) {
    DelegacjeT[u"X_IRejestr"].OnChange = handler(this, &TripNumbers::FirstAndLastNr);
    DelegacjeT[u"X_Nr"].OnChange = [this](TField &) {
        if (JDM->isBoundToEmployment())
            numbers.writeAsText();
    };
    RejestrDT->AfterOpen = [this](TDataSet &) { storeFirstRows(*RejestrDT, 2, firstTripRegister); };
    RejestrDT->OnNewRecord = newYearlyRegister([](TDataSet &series) { series[u"Nakl"].SetAsBoolean(false); });
}

void TripNumbers::FirstAndLastNr() {
    if (JDM->isBoundToEmployment())
        numbers.FirstAndLastNr();
}

// Has no check of the employment, unlike its neighbours, so a number is remembered in either case.
void TripNumbers::rememberNumber() { numbers.rememberNumber(); }

void TripNumbers::replaceTakenNumber() {
    if (JDM->isBoundToEmployment())
        numbers.replaceTakenNumber();
}

// Replaces what D held. With AddEmpty the entry for all registers comes first, which shifts the
// places of the others by one.
void TripNumbers::FillRejestr(QStringList &D, bool AddEmpty) const {
    D = AddEmpty ? QStringList{u"<Wszystkie>"_s} : QStringList();
    RejestrDT->Reopen();
    const TableWalk walk(*RejestrDT);
    for (RejestrDT->First(); !RejestrDT->Eof(); RejestrDT->Next())
        D += RejestrDT[u"Nazwa"].AsString();
}
