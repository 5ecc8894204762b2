#pragma once

#include "platform/dataset/component.h"
#include "platform/system/variant.h"

#include <QByteArray>

#include <vector>

class RADOTable;

// On which rows the open tables stand.
class RowPositions {
public:
    RowPositions();
    explicit RowPositions(const RADOTable &master); // only of its details, all levels

    void restore() const; // of the tables whose master is where it was; hides no error: a row may be gone

private:
    void note(RADOTable &table);
    void noteBelow(const RADOTable &master);

    struct Row {
        ComponentPointer<RADOTable> table;
        QByteArray position;
        Variant master; // under another one it has other rows
    };
    std::vector<Row> rows; // masters before their details
};

// Documents and templates move the shared tables as they like. At the end each stands on the row that the
// host had chosen, after an error too. What he is entering is neither stored nor dropped by that: moving its
// table is refused, and otherwise the row is printed as it is.
class [[nodiscard]] HostRows {
public:
    HostRows() { keepEntries(); }
    explicit HostRows(const RADOTable &master) : positions(master) { keepEntries(); }
    HostRows(const HostRows &) = delete;
    ~HostRows();

private:
    void keepEntries();

    const RowPositions positions;
    std::vector<ComponentPointer<RADOTable>> entered;
};

// For work that needs the row as the server has it.
void refuseUnsavedRow(const RADOTable &table);
