#pragma once

#include "platform/system/date_time.h"

#include <QStringList>

#include <vector>

// The tables of average exchange rates that the central bank publishes each working day, and their names on
// its server.

struct PublishedRate {
    int currency; // its place in the list of codes
    QString text; // as the bank writes it
    double rate;  // four decimals
};
struct PublishedRates {
    QString number;
    TDateTime day = 0; // 0: this is no such table
    std::vector<PublishedRate> rates;
};
// Currencies that the list of codes lacks are left out, and so is whatever is no positive rate.
PublishedRates readRateTable(const QString &file);

// Of the table A of a day, in the bank's list of all files of a year; empty when it published none.
QStringList listedTableNames(const QString &list, TDateTime day);

// A server that is laid out as the bank's was until 2023 has no such list, but a page of the current table:
// empty when that names none.
QString nameOfCurrentTable(const QString &indexPage);
// The name holds the table's number in its year. That follows from the working days, but the bank also rests
// on days that the general calendar doesn't know: the likeliest name comes first.
QStringList possibleTableNames(TDateTime day);
