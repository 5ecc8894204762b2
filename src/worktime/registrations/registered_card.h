#pragma once

#include "worktime/cards/card_month.h"
#include "worktime/cards/day_values.h"
#include "worktime/registrations/day_analysis.h"

#include <QtGlobal>

#include <map>
#include <vector>

// A stay as the analysis of its day has counted it.
struct CountedWork {
    int key = 0;
    Stay stay;
    int night = 0;
    OvertimeMinutes overtime;
};

// Whether somebody has typed something else into the day in the buffers than its stays have given it.
bool hasTypedHours(int day, const std::vector<CountedWork> &stays);
bool hasTypedOvertime(int day);

// A card as the rules of registration see it: with the values of its edit, if it is being edited.
struct RegisteredCard {
    int key = 0;
    CardMonth month;
    quint32 correctedDays = 0; // ECP_KOR
    bool isCorrection = false; // KOREKTA: its totals are what somebody entered

    static RegisteredCard of(int key, CardMonth month);
    // That of the card month, whose days the buffers then hold. Throws when there is none.
    static RegisteredCard current();

    bool isCorrected(int day) const { return isMarked(correctedDays, day); }
    bool followsRegistrations(int day) const; // neither corrected nor a day of absence

    // For each day that was analysed its stays at work, by their entries.
    std::map<int, std::vector<CountedWork>> countedWork() const;
    // A bit for each day. Registrations that were filled only stand for real ones, with the planned hours or
    // with those that remote work was given.
    struct RegisteredDays {
        quint32 planned = 0, given = 0, real = 0;
        quint32 filled() const { return planned | given; }
        bool contain(int day) const { return isMarked(filled() | real, day); }
    };
    RegisteredDays registeredDays() const;

    // After a change of the buffers: the day's rows with formulas, and the month's totals.
    void renewFormulas(int day) const;
    void renewTotals() const;
};

Stay nightOfCardMonth();
