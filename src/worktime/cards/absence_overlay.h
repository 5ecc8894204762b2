#pragma once

#include "worktime/cards/absences.h"

// Where the card month, the year and the previous months read absences differently.
struct OverlayRules {
    bool teacher = false; // his annual leave takes every day, not only those of work
    bool teacherLeaveByTheHour = false;
    bool additionalLeaveByTheHour = true;
    bool plannedLeaveOnFreeDays = false;
    // What is only planned leaves the day without a code: pay is not computed from it.
    bool plannedLeaveIsBlank = false, plannedUnpaidLeaveIsBlank = false;
    bool sicknessOutsideEmployment = false;
};

// Lays absences over days that hold their stored codes: long absences, then leave, then sickness. The later
// wins, and a day outside the employment keeps its code. Each kind of buffer derives from it.
class AbsenceOverlay {
public:
    AbsenceOverlay(WholeDays days, const OverlayRules &rules) : days(days), rules(rules) {}
    virtual ~AbsenceOverlay() = default;

    // The first two tell whether they left a planned day blank.
    bool layPeriods(std::span<const TGlobalKNBuf> periods);
    bool layLeaves(std::span<const TGlobalKUBuf> leaves);
    void laySicknesses(std::span<const TGlobalKZBuf> sicknesses);
    void layAll(const AllAbsences &absences);

protected:
    struct Day {
        qint32 &code;
        int nominalKind, nominalMinutes;
    };
    virtual Day dayAt(const DateParts &date) = 0;
    virtual void leaveBlank(const DateParts &date);
    virtual void clearWork(const DateParts &) {}
    virtual void takePartOfDay(const DateParts &, const TGlobalKUBuf &) {}
    // Before the day gets its new code, also outside the employment.
    virtual void noteLeave(const DateParts &, const TGlobalKUBuf &) {}
    virtual void noteSickness(const DateParts &, const TGlobalKZBuf &) {}

private:
    bool layLeave(const DateParts &date, const TGlobalKUBuf &leave);
    bool isPartOfDay(const TGlobalKUBuf &leave, int nominalMinutes) const;

    WholeDays days;
    OverlayRules rules;
};
