#pragma once

#include "platform/system/date_time.h"

#include <QString>

#include <vector>

// For whom an agency's worker works: his branch or department stands for that firm.

// What somebody or something was called until it changed. Without a beginning: from the start.
struct EarlierName {
    TDateTime from = 0, to = 0;
    QString name;
};

struct UserEmployer {
    QString name; // now
    std::vector<EarlierName> earlier;
};
UserEmployer currentUserEmployer();
std::vector<EarlierName> earlierUserEmployers(int employment, QStringView unit = u"X_IDzial"); // by date
