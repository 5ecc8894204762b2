#pragma once

#include "platform/dataset/component.h"

#include <QByteArray>

#include <functional>
#include <vector>

class RADOTable;

// On which rows the open tables stand.
class RowPositions {
public:
    RowPositions();
    explicit RowPositions(const RADOTable &master); // only of the tables that follow this one

    void restore() const; // hides no error: a row may be gone

private:
    void note(const std::function<bool(const RADOTable &)> &isWanted);

    struct Row {
        ComponentPointer<RADOTable> table;
        QByteArray position;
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
