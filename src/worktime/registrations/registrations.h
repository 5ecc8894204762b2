#pragma once

#include "worktime/worktime_components.h"

// The entries and exits of the card month's days. Registrations are stored at once; what they make of a day
// stands in the card buffers until the caller posts the card. With Rozlicz the month's overtime is counted
// afterwards.
class Registrations : public virtual WorktimeComponents {
public:
    // Counts the day's registrations, and puts their sums in the place of the day's minutes.
    void AnalizujDzien(int Day, bool Rozlicz);

    // Each analyses the day afterwards. Without times the first registers the nominal ones; the second puts
    // the trip's hours of that day in the place of those that it had registered.
    void InsertIntoECP(int Day, bool Rozlicz, TDateTime OdGodz = 0, TDateTime DoGodz = 0);
    void InsertIntoECPFromWniosek(int Day, int IDelegacji);
    void DeleteFromECP(int Day);

    static bool SprawdzECP(TDateTime DataOd, TDateTime DataDo); // the employment has some between the dates

    // The night work of arrOdprac, for the card that is being read.
    static void GetOdpracNocne();

    // Around statements that write registrations: a row that a host is entering comes first, and he sees the
    // result.
    void changeRegistrations(const std::function<void()> &statements);
};
