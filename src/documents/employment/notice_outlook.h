#pragma once

#include "foundation/dates/okres.h"

#include <vector>

// What an employer tells a new employee of the notice period: the one that holds, and those to which longer
// service will bring it.
struct NoticeFacts {
    int contractKind = -1;
    TDateTime workFrom = 0, workTo = 0; // by the contract; 0: open
    TDateTime employedSince = 0;
    std::vector<TOkres> earlierService = {}; // that counts too
};

QString noticeOutlook(const NoticeFacts &facts, TDateTime today); // empty where the law sets none
