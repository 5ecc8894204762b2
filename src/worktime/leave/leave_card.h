#pragma once

#include "worktime/cards/contract_days.h"
#include "worktime/worktime_components.h"

#include <optional>

// The rows of the leave card: what a new one begins with, what refuses a post or a delete, and what follows.
class LeaveCard : public virtual WorktimeComponents {
public:
    LeaveCard();

    static bool IsTeacher();    // the current employment is a teacher's, at a school
    static bool IsTymczasowy(); // it is an agency worker's
    static bool IsT36();        // and he earns leave for 36 months instead of 18

    // For printouts: from now on maternity days are named as a father's when the current employee is a man;
    // with Origin never.
    static void SetOjcowski(bool Origin);

    bool SprawdzPoprzOkres() const; // another leave shares a day with the current row

    // A process lists the current employment, and on one of these days too few of its other people are there.
    bool CheckProcesKryt(TDateTime DataOd, TDateTime DataDo);
    QString LastProcesKryt; // its name

    bool InternalKartaUrlAfterPost = false;  // a rule writes back: no lock is asked and nothing is recounted
    bool InternalKartaUrlAfterPost1 = false; // the second part of a split leave is being inserted

private:
    // What a leave over the end of a month leaves for the next one.
    struct TNowyUrlop {
        TDateTime _OD = 0, _DO = 0;
        std::vector<std::pair<QString, Variant>> values;
    };

    WholeDays period() const;
    bool isOpenForChange(TDateTime day) const;
    void refuseClosedPeriod();
    void refuseChildcareWithoutChild() const;
    void checkCriticalProcesses();
    void checkOtherAbsences() const;
    void refuseFifthDayOnDemand() const;
    bool SprawdzOkres(TDateTime paidUntil);
    void takePlaceOfComputedLimit() const;
    void insertSecondPart(const TNowyUrlop &part);

    void tblKartUrlBeforeOpen();
    void tblKartUrlBeforeInsert();
    void tblKartUrlNewRecord();
    void tblKartUrlBeforeEdit();
    void tblKartUrlBeforePost();
    void tblKartUrlAfterPost();
    void tblKartUrlBeforeDelete();
    void tblKartUrlAfterDelete();

    TDateTime LastDateDO = 0, EditedKartUrlDate = MAX_DATE, DeletedKartUrlDate = 0;
    int OldKartUrlStatus = -1;
    std::optional<TNowyUrlop> secondPart;
};
