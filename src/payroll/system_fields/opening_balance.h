#pragma once

#include "platform/system/money.h"

#include <QHash>
#include <QString>

#include <memory>

// What an employee had earned in the year elsewhere, or before the firm began to use the program: the rows of
// Bo that belong to his employments. Without one all is 0.
class OpeningBalance {
public:
    Money operator[](QStringView column) const { return amounts.value(column.toString()); }

    // Kept for the position that is being computed.
    static std::shared_ptr<const OpeningBalance> of(int employee, int year);

private:
    QHash<QString, Money> amounts; // by column
};
