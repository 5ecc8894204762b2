#pragma once

#include <QStringView>

// REJESTR of a registration: what the time between its entry and exit was.
enum RegisteredTime : int {
    registeredWork = 0,
    registeredOnBusiness = 1,
    registeredOtherWork = 2,
    registeredPaidAbsence = 3,
    registeredUnpaidAbsence = 4,
    registeredUnexcusedAbsence = 5,
    registeredTimeOff = 6,
    registeredPaidBreak = 7,
    registeredDuty = 8,
};
inline constexpr QStringView r_rejestr_sk[] = {u"PR",  u"SŁ",  u"I-P", u"NP", u"NNU",
                                               u"NNN", u"ODB", u"PPL", u"DYŻ"};

// RODZAJ of a registration: where it came from.
enum RegistrationOrigin : int {
    enteredByHand = 0,
    enteredByClock = 1,
    enteredByClockAndCorrected = 2,
    enteredByTrip = 3,
    enteredByRequest = 4,
    enteredByFilling = 5,
};
inline constexpr QStringView r_ecp_sk[] = {u"R", u"C", u"C-K", u"D", u"W", u"U"};

// RODZAJ of a schedule's template.
enum TemplateKind : int { workingTemplate = 0, dayOffTemplate = 1, holidayTemplate = 2 };
