#pragma once

#include <QStringView>

#include <span>

// Rows of the common database that belong to a firm or a user by his number alone.
struct OwnedRows {
    QStringView table;
    QStringView condition; // "%1" is the number
};

// Deletes what somebody who is no more has left: the next one may get his number, and would inherit it.
// owners: the table of those that exist, FIRM or USERS; false, and nothing is done, when he is among them.
bool deleteRowsLeftBy(int owner, QStringView owners, std::span<const OwnedRows> rows);
