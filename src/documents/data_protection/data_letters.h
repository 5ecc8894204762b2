#pragma once

#include "platform/system/date_time.h"

#include <QString>

#include <span>

// Who entered or changed a record, and when.
struct DataStamp {
    QString user;
    TDateTime moment = 0; // 0: nobody did
};

// A letter by which an employee's data were passed on or collected.
struct DataLetter {
    QString title, party;
    TDateTime date = 0;
    bool isAgreedTo = false;
    DataStamp entered, changed;
};

// Rows of label and value for each letter, or one that tells there is none. Markup.
QString letterRows(std::span<const DataLetter> letters, QStringView partyLabel);
