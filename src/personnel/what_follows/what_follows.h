#pragma once

#include "platform/system/date_time.h"
#include "platform/system/variant.h"

#include <QStringView>

#include <functional>
#include <span>
#include <vector>

class RADOTable;

// What is worked out from registers and stored must follow them, in whatever order they are entered. This is
// the one list of it, in what_follows.cpp.
//
// A new value that is stored: give it a function that works it out anew, and a row here that names each
// column from which it follows. A new column that such a function reads: add it to that row. Nothing else
// needs to know: a post or delete through any component has the value worked out again, in the same
// transaction, for the person whose row it is.
//
// The function may run as often as it likes. It writes nothing when nothing has changed, leaves alone what
// somebody has typed in and what a closed list has paid, and then warns of the list to correct. The tables
// of personnel stand on the employment that it is about.

// Whose value follows from a row.
enum class Reach {
    employment,       // that of the row; a row of a person concerns all of his
    laterEmployments, // those that begin after that of the row
    allEmployments,   // of the person, whichever it belongs to
};

struct Owner {
    int employee = 0, employment = 0;
    TDateTime since = 0; // where the row itself has no such day
};

// The values by column that a row has had until now.
using StoredRow = std::function<Variant(QStringView column)>;

struct Cause {
    QStringView table;      // of the database: it doesn't matter by which component it is written
    QStringView columns;    // "Od Do"; none: any of them
    QStringView since = {}; // holds the day from which the row changes anything; none: from the beginning
    Reach reach = Reach::employment;
    // Whom a row that is nobody's own concerns: called right before it is written.
    std::vector<Owner> (*owners)(const RADOTable &row, const StoredRow &stored) = nullptr;
};

struct StoredValue {
    QStringView name;
    void (*workOut)(TDateTime since);
    std::vector<Cause> causes;
    // Where it takes a look at how things were: called before the first change, for the same employment.
    void (*remember)(TDateTime since) = nullptr;
};

// In the order in which they follow from each other.
std::span<const StoredValue> storedValues();
