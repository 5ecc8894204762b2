#pragma once

#include "platform/system/date_time.h"

#include <QString>

#include <functional>
#include <span>
#include <vector>

// What a referral to a medical examination says about the workplace. A set of ZESTAWBADAN holds for each
// factor whether it occurs ("B_<key>_czy") and more about it.
struct WorkplaceFactor {
    enum Details : quint8 { none, name = 1, time = 2, results = 4, description = 8, licence = 16 };

    QStringView key;
    quint8 details = none;
    std::vector<QStringView> options = {}; // what it consists of; they count as one with it
};
const std::vector<WorkplaceFactor> &workplaceFactors();

struct FactorDetail {
    WorkplaceFactor::Details detail;
    QStringView suffix; // of the column and of the tag
};
std::span<const FactorDetail> factorDetails();

// "occurs" answers for a key. Drivers were counted by two entries until the form changed in May 2021.
int countFactors(const std::function<bool(QStringView key)> &occurs, TDateTime referral);
