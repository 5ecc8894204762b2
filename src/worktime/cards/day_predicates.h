#pragma once

#include "worktime/tables/card_codes.h"

#include <QString>

// The day code of a kind of leave, and of a kind of sickness (R_NIEOB of the benefit card); 0 for an unknown
// one.
int TranslateUrlToKp(int IUrl);
int TranslateChorToKp(int IChor);

constexpr bool IsPracDay(int IKp) { return IKp == kpDniPracy || IKp == kpDelegacje; }
constexpr bool IsUrlDay(int IKp) {
    return (IKp >= kpUrlopWyp && IKp <= kpNieobPl) || IKp == kpUrlopChor || IKp == kpUrlopSzkol ||
           IKp == kpUrlopRehabil;
}
constexpr bool IsChorDay(int IKp) {
    return (IKp >= kpChorobowe && IKp <= kpMacierzynski) || IKp == kpChoroboweSzp || IKp == kpChoroboweNiep;
}
// The code itself for a leave or a long absence, else 0. Leave on demand is not among them.
constexpr int IsNieobDay(int IKp) {
    return (IKp >= kpUrlopWyp && IKp <= kpSlWojsk) || IKp == kpUrlopSzkol || IKp == kpUrlopRehabil ? IKp : 0;
}

// Entered on the card itself: a day off, of work, or of a business trip.
constexpr bool isRecordedDay(int code) { return code >= kpDniWolne && code <= kpDelegacje; }

// Whether a stored code counts when a card of that year is read. All others come anew from their registers;
// until 2010 excused and unexcused absence had none.
constexpr bool isTakenFromCard(int code, int year) {
    constexpr int lastYearWithoutRegister = 2010;
    return isRecordedDay(code) ||
           (year <= lastYearWithoutRegister && (code == kpNieobUspr || code == kpNieobNieuspr));
}

// The texts of a day code; empty for a number that is none.
struct DayCodeTexts {
    QString name, abbreviation;
};
DayCodeTexts rodzaj_dnia(int code);
inline bool maternityDaysAreAFathers = false; // and rodzaj_dnia names them so
