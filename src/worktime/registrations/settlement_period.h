#pragma once

#include "worktime/cards/card_buffers.h"
#include "worktime/registrations/period_norm.h"

// The months over which the current employment's working time is settled, as its calendar has them. With
// OneMonth, or where the calendar names no first period, the month is a period by itself.
class SettlementPeriod {
public:
    static bool GetKalendarIndParams(const QString &FN); // that flag of the calendar

    // Of the card month's period; with Poprz of the one before, with Nast of the one after.
    static void ZnajdzPoczatekOkresu(TDateTime &DataOd, TDateTime &DataDo, bool Poprz, bool Nast,
                                     bool OneMonth);

    static CardMonth firstMonthOfPeriod(CardMonth month);

    // Read the card month's period into tmpArrKartaPracy and its siblings, and the card month into the card
    // buffers, unless it is being edited there. The second leaves the card table where it is.
    static void CzytajOkresRozl(bool OneMonth);
    static void CzytajTmpOkresRozl();

    // The norm of the month's period against its cards. AOdprac counts the actual times of an employment that
    // works its overtime off. Nothing moves, and the card buffers stay as they are.
    static TWynikOLG OblLimituGodz(bool AOdprac, bool OneMonth, CardMonth month = cardMonth());
    // The same over tmpArrKartaPracy and its siblings, which the caller has read and may have changed.
    static TWynikOLG OblLimituGodzOfPeriodBuffers(bool AOdprac, bool OneMonth);
    // The same with the card month as the card buffers have it, stored or not.
    static TWynikOLG periodWithBuffers();
};
