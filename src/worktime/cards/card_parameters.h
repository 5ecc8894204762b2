#pragma once

#include "worktime/worktime_components.h"

// The rows that every work card has (PARAM_KA).
class CardParameters : public virtual WorktimeComponents {
public:
    CardParameters();
    ~CardParameters() override;

    void WczytajParametry(); // makes the rows anew and empties the day records

private:
    void addRow(const QString &name, bool shown);
    void addUserRow();
    void tblParKartyPracyNewRecord();
    void tblParKartyPracyBeforeInsert();
    void tblParKartyPracyBeforePost();
    void tblParKartyPracyBeforeDelete();
};
