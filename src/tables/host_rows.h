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
// host had chosen, after an error too.
class [[nodiscard]] HostRows {
public:
    HostRows() = default;
    explicit HostRows(const RADOTable &master) : positions(master) {}
    HostRows(const HostRows &) = delete;
    ~HostRows() { positions.restore(); }

private:
    const RowPositions positions;
};
