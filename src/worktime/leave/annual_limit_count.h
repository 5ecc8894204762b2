#pragma once

#include "worktime/leave/annual_limit.h"

// One run of annualLimits. Each way to a limit has a source file: annual_limit_<way>.cpp.
class AnnualLimitCount {
public:
    explicit AnnualLimitCount(const AnnualLeaveFacts &facts) : facts(facts) {}
    AnnualLimits run();

private:
    // What all ways start from
    void noteEarlierJobs();
    void countMonths();
    void countSeniority();
    void countMonthsWithEarlier();
    int daysPresent(WholeDays among) const;
    bool followsOldRules() const;

    // Whole years
    LimitYear::Share shareOf(int base) const;
    void yearlyLimit();
    bool reachesThresholdInYear(int years);

    // The first year of work, month by month
    void monthlyLimits();
    TDateTime firstAccrualDay() const;
    void GenMiesUrl(int Mies, TDateTime day);
    bool qualifiesDespiteAbsence(int Mies, TDateTime &day);

    // Until 2003; still for young workers and outworkers
    void oldYearlyLimit();
    void oldThresholdLimit(int years);
    void oldLimitsFromHalfAYear();
    void oldLimitsOfBeginner();
    void writeHalfYearLimit(TDateTime day, int days);
    void writeFirstYearLimit(TDateTime day);
    int youngWorkersBase() const { return facts.isUnder18 ? 26 : 20; }
    int firstJobBase() const;
    int halfOfFirstJobBase() const;

    void note(QStringView key, const QString &value);
    void note(QStringView key, double value);
    void noteDate(QStringView key, TDateTime day);
    void write(TDateTime from, int days);

    const AnnualLeaveFacts &facts;
    AnnualLimits result;
    TWyjLim &WL = result.figures;

    bool hasLostTime = false;
    int DniObecRok = 0; // days present in the calendar year in which the employment began
    bool isFirstJob = false, isYoung = false;
    TOkres seniority; // of work, before the year or the employment
    bool underHalfAYear = false, underAYear = false;

    double GlobalLim = 0; // days accrued so far
    bool lostAccrualMonth = false;
};
