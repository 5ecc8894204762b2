#pragma once

#include "benefits/benefit_components.h"

// What other rules and documents ask of the current employment's benefit cards. No table moves.
class BenefitQueries : public virtual BenefitsComponents {
public:
    // How often the month changes within the latest run of adjacent cards that had ended by Data; the last of
    // them is unpaid or paid by the position.
    int CheckL4Cont(int IPozListy, TDateTime Data);
    // Days of the cards that begin in that month and are unpaid or paid by the position.
    int GetL4Days(int IPozListy, int Year, int Month);
    // No day of the month is left on which the employee could have worked.
    bool CheckMiesUrl(int Year, int Month);
    // Of the kind of absence What, on the cards that reach into the year before the date.
    int GetDniChorInYearBefore(int What, TDateTime Data);
    // The month's first long absence, by its kind: 1 unpaid leave, and so on; 0 for none.
    static int IsNieob(int Year, int Month);
    int CheckDayZUS(quint16 Year, quint16 Month, quint16 Day); // the day's kind of benefit, -1 for none
    int FindKorZas(int Ide);                                   // the card that corrects it, 0 for none

    // What a code of the insurer's reports means; empty for an unknown one.
    static QString RspToStr(const QString &Rsp);
    bool IsRodzKoszt(); // some kind of piecework belongs to a kind of cost
};
