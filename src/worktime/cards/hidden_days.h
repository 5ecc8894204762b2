#pragma once

#include "worktime/cards/card_buffers.h"

// What the absences hide on the card month. An absence comes from its register at every read, so a post
// stores the day beneath it: once the absence is taken back, the work is there again.
struct HiddenDay {
    DayRecord record; // the code, and the minutes of those rows that the absence has emptied
    ActualTimes actual;
};
inline ByCardDay<std::optional<HiddenDay>> hiddenDays;

// The card's days before absences are laid over them, and after. The month's totals lose what those hide.
void noteHiddenDays(const ByCardDay<DayRecord> &days, const ByCardDay<ActualTimes> &actual);

// While it lives, the buffers hold the day as it is beneath its absence, if it has one: what is registered
// meanwhile counts once the absence is taken back.
class WithoutAbsence {
public:
    explicit WithoutAbsence(int day);
    ~WithoutAbsence();
    Q_DISABLE_COPY_MOVE(WithoutAbsence)

private:
    int day;
    std::optional<HiddenDay> shown; // with the absence
};

bool hidesRecordedDays();

// As a post stores them.
int codeToStore(int day, int year);
int minutesToStore(int day, int row);
int actualTimeToStore(int day, int kind);
int totalToStore(int row, CardMonth month);
