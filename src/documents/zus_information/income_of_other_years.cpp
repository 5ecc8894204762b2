#include "documents/zus_information/income_of_other_years.h"

#include <algorithm>

void DodajPrzychod(TRMUAPrzychodyArr &Lista, int Rok, PrzychodTyp Typ, Money Suma) {
    if (Rok == 0 || Suma == Money())
        return;
    const auto same = std::ranges::find_if(
        Lista, [&](const TRMUAPrzychodyRec &entry) { return entry.Rok == Rok && entry.Typ == Typ; });
    if (same == Lista.end())
        Lista.push_back({.Rok = Rok, .Typ = Typ, .Suma = Suma});
    else
        same->Suma += Suma;
}
