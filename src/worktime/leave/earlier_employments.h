#pragma once

#include <QString>

#include <map>
#include <memory>

class TADOQuery;
class TDataSet;

// What an employee did before the current employment began. Jobs elsewhere are rows of his history. An
// employment in this firm may have been moved there, or stand among the current ones with its end: either way
// it counts as the same. One that goes on beside the current one owes leave of its own, and changes none
// here.

std::unique_ptr<TADOQuery> selectEarlierEmployments(const QString &columns); // by their start

// It has contracts and a leave card of its own. Needs AzNazwa and Tymczasowy. Temporary workers earn leave
// apart for each firm that they are sent to.
bool wasInThisFirm(const TDataSet &employment);

// Days of the year in which it ended. What was carried over into that year takes nothing from its leave.
struct LeaveTakenHere {
    double annual = 0, onDemand = 0, additional = 0, childcare = 0;
};
std::map<int, LeaveTakenHere> leaveTakenInThisFirm(); // by the X_I of the earlier employment
