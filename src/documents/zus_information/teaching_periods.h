#pragma once

#include "worktime/cards/contract_days.h"

#include <QString>

#include <span>
#include <vector>

// When a teacher has taught within a month, and with what load.
struct TRMUAOkresyPracNauczycRec {
    TDateTime OdDaty = 0, DoDaty = 0;
    QString WymiarLicz, WymiarMian; // "50" and "100" for half of the full load
    friend bool operator==(const TRMUAOkresyPracNauczycRec &, const TRMUAOkresyPracNauczycRec &) = default;
};
using TRMUAOkresyPracNauczycArr = std::vector<TRMUAOkresyPracNauczycRec>;

// The percentage of a full load in whole hundredths, "0" for a load that nobody has set.
QString teachingLoad(double numerator, double denominator);

// A period that continues one of the same load lengthens it.
void DodajOkresNauczyciela(TRMUAOkresyPracNauczycArr &Lista, const TRMUAOkresyPracNauczycRec &okres);

bool JestNieobecnosc(std::span<const WholeDays> Nieobecnosci, TDateTime Dzien);
// What absences leave of the periods: each run of days at work is a period of its own.
TRMUAOkresyPracNauczycArr withoutAbsences(const TRMUAOkresyPracNauczycArr &Okresy,
                                          std::span<const WholeDays> Nieobecnosci);

// Of the current employment; none for anybody but a teacher at a school.
TRMUAOkresyPracNauczycArr UstalOkresyPracyNauczycielskiej(TDateTime DataOd, TDateTime DataDo);
