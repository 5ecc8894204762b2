#pragma once

#include "platform/system/variant.h"

#include <initializer_list>

class TADOQuery;
class TComponent;

// The five queries on the common database that table components ask all the time. They stay open and only get
// new parameters. Each lives in a global of MainVar; while one is absent, the components do without it.
enum class LookupQuery {
    refreshCounter, // mainLQR: table name, firm
    tableVersion,   // mainLQV: component name, firm
    loggedTable,    // mainLQW: rights group, outward name
    selectedRow,    // mainLQH: selection name, firm, user, key
    codeTexts,      // mainLQC: table name, field name
};

// Makes the query when it is missing, and opens it anew on the common connection. Its table must exist.
void prepareLookupQuery(LookupQuery which, TComponent *owner);
void prepareLookupQueries(TComponent *owner); // all five
void freeLookupQueries();

// Runs the query once with these parameters, in the order of its text. True when it found a row.
bool askLookupQuery(TADOQuery &query, std::initializer_list<Variant> values);
