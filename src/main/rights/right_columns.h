#pragma once

#include <QStringView>

#include <initializer_list>
#include <span>

// The rights of a group as columns of RIGHTS: where each comes from, and what follows when it changes.
//
// A group has a level for payroll (PLA) and one for personnel (KAD): 0 changes all rows, 1 the user's own, 2
// only reads, 3 takes the area away. DFN opens the definitions, NAD the tools.
namespace rights {

enum class Source : quint8 {
    byHand,
    payroll,
    personnel,
    either,
    payrollEditing,
    handedOn, // personnel, when the group of whoever derives it may hand on the table that it governs
    definitions,
    tools,
    toolsAndDefinitions,
    always,
    never,
    zero, // a bound of a range
};

// How a right and the levels make the rights on a table; named as the SetLowLevel routines are.
enum class Rule : quint8 {
    N,  // by the tools switch
    NF, // the same, but the rows stay visible without the right
    P,  // by the payroll level
    P1, // editing by the payroll level; inserting and deleting by either level, whatever the right
    K,  // by the personnel level
    PK, // by the better of the two
};

struct Cascade {
    Rule rule;
    QStringView table; // outward name
};

// Conditions that follow from the ranges of the group, and are built anew when a right has rewritten the
// rights on their tables. Several may go together.
enum RowFilterKind : quint8 { noFilters = 0, employees = 1, registers = 2, units = 4 };

// The consequences take place in the order of the members.
struct Column {
    QStringView name = {};
    Source source = Source::byHand;
    std::initializer_list<Cascade> tables = {};
    quint8 filters = noFilters;
    QStringView follower = {}; // a right that takes the same value
};

std::span<const Column> allColumns();

} // namespace rights
