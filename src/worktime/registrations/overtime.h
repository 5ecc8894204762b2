#pragma once

#include "worktime/worktime_components.h"

struct OvertimeMinutes;
struct RegisteredCard;

// The overtime that registrations make, and the requests that give it back.
class Overtime : public virtual WorktimeComponents {
public:
    // Of the card month's analysed days, into their registrations and the card buffers. Only for an
    // employment with "ECPN". The caller posts the card.
    void LiczFaktyczneNadgodziny();

    // Into the card's rows, or into the actual times of an employment that works its overtime off.
    static void putOvertime(int day, int worked, const OvertimeMinutes &overtime);

    // The hours above the norm of the settlement period that the date's month ends.
    static double GetG100Okr(TDateTime ADate);

    // The private exits of arrOdprac that are worked off, for the card that is being read.
    static void GetOdpracPryw();

    // Notes on the card that is being edited how much overtime its approved time off gives back.
    void UwzglednijWnioski();

private:
    void countDays(const RegisteredCard &card);
    void countPeriod(const RegisteredCard &card);
};
