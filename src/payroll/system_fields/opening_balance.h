#pragma once

#include "platform/system/date_time.h"
#include "platform/system/money.h"

#include <QHash>
#include <QString>

#include <memory>

// What an employee had earned elsewhere, or before the firm began to use the program: the row of Bo that
// belongs to an employment. Without one all is 0.
class OpeningBalance {
public:
    TDateTime DOCHODY_DO = 0; // the last day that it covers
    bool reachesInto(int year) const { return DOCHODY_DO > encodeDate(year, 1, 1); }

    Money operator[](QStringView column) const { return amounts.value(column.toString()); }

    // Kept for the position that is being computed.
    static std::shared_ptr<const OpeningBalance> of(int employment);

private:
    QHash<QString, Money> amounts; // by column
};
