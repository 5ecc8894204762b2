/*
 * Writes the codes of absences into days, over whatever buffer a derived class offers through
 * dayAt. Every absence is first cut to the overlay's days, then each day gets its code and loses
 * its work through clearWork. The rules settle where leave applies to free days and where
 * something planned ends up blank.
 */
#include "worktime/cards/absence_overlay.h"

#include "worktime/cards/day_predicates.h"

namespace {

// By TGlobalKNBuf::Kind.
constexpr DayCode codesOfPeriods[] = {kpUrlopBezpl, kpUrlopWych, kpSlWojsk, kpNieobUspr, kpNieobNieuspr};

// Codes from kpDniNieobjUm upwards mark days outside the employment and are not replaced.
void setWhenEmployed(qint32 &code, int absence) {
    if (code < kpDniNieobjUm)
        code = absence;
}

} // namespace

void AbsenceOverlay::layAll(const AllAbsences &absences) {
    layPeriods(absences.periods);
    layLeaves(absences.leaves);
    laySicknesses(absences.sicknesses);
}

void AbsenceOverlay::leaveBlank(const DateParts &date) { dayAt(date).code = kpNominalne; }

bool AbsenceOverlay::layPeriods(std::span<const TGlobalKNBuf> periods) {
    bool leftBlank = false;
    for (const TGlobalKNBuf &period : periods) {
        // The kind is an index into codesOfPeriods; one without an entry there is passed over.
        if (period.R_NIEOB < 0 || period.R_NIEOB >= std::ssize(codesOfPeriods))
            continue;
        const bool blank =
            period.planned && period.R_NIEOB == TGlobalKNBuf::unpaidLeave && rules.plannedUnpaidLeaveIsBlank;
        forEachDay(period.days.within(days), [&](const DateParts &date) {
            setWhenEmployed(dayAt(date).code, codesOfPeriods[period.R_NIEOB]);
            // After the code, so that the blank replaces it.
            if (blank)
                leaveBlank(date);
            // Set inside the loop, so a planned period that has no day in the range doesn't count.
            leftBlank |= blank;
            clearWork(date);
        });
    }
    return leftBlank;
}

bool AbsenceOverlay::layLeaves(std::span<const TGlobalKUBuf> leaves) {
    bool leftBlank = false;
    for (const TGlobalKUBuf &leave : leaves)
        forEachDay(leave.days.within(days),
                   [&](const DateParts &date) { leftBlank |= layLeave(date, leave); });
    return leftBlank;
}

bool AbsenceOverlay::layLeave(const DateParts &date, const TGlobalKUBuf &leave) {
    // The code is a reference into the buffer: assigning to it changes the day itself.
    const Day day = dayAt(date);
    const bool holidaysOfTeacher = rules.teacher && leave.R_DNIA == rdUrlopWypoczynkowy;
    // Leave takes only days of work. On others it leaves no trace, except a teacher's annual
    // leave, or a planned one where the rules allow it.
    if (!holidaysOfTeacher && !isWorkingKind(day.nominalKind) &&
        !(leave.planned && rules.plannedLeaveOnFreeDays))
        return false;
    // Leave for some hours keeps the day's code and goes to takePartOfDay alone, without noteLeave
    // or clearWork. For a teacher's annual leave that needs a rule of its own.
    if ((!holidaysOfTeacher || rules.teacherLeaveByTheHour) && isPartOfDay(leave, day.nominalMinutes)) {
        takePartOfDay(date, leave);
        return false;
    }
    noteLeave(date, leave);
    setWhenEmployed(day.code, TranslateUrlToKp(leave.R_DNIA));
    const bool blank = leave.planned && rules.plannedLeaveIsBlank && !holidaysOfTeacher;
    if (blank)
        leaveBlank(date);
    clearWork(date);
    return blank;
}

// Only leave of a single day can be part of one. IL_GODZ is compared in minutes: 240 of a nominal
// 480 is a part, 480 is the whole day.
bool AbsenceOverlay::isPartOfDay(const TGlobalKUBuf &leave, int nominalMinutes) const {
    const int kind = leave.R_DNIA;
    const bool byTheHour = kind == rdUrlopWypoczynkowy || kind == rdUrlopOpNadDzieck ||
                           kind == rdNieobPlatna || kind == rdUrlopSzkoleniowy ||
                           (kind == rdUrlopDodatkowy && rules.additionalLeaveByTheHour);
    return byTheHour && leave.EKWIWALENT && leave.days.from == leave.days.to &&
           leave.IL_GODZ < nominalMinutes;
}

// Unlike leave, sickness covers free days too, as the nominal kind is not asked.
void AbsenceOverlay::laySicknesses(std::span<const TGlobalKZBuf> sicknesses) {
    for (const TGlobalKZBuf &sickness : sicknesses)
        forEachDay(sickness.days.within(days), [&](const DateParts &date) {
            noteSickness(date, sickness);
            if (qint32 &code = dayAt(date).code; code < kpDniNieobjUm || rules.sicknessOutsideEmployment)
                code = TranslateChorToKp(sickness.R_NIEOB);
            clearWork(date);
        });
}
