#pragma once

#include <QByteArray>

#include <functional>
#include <vector>

class RADOTable;

// Documents and templates move the shared tables as they like. At the end each stands on the row that the
// host had chosen, after an error too.
class [[nodiscard]] HostRows {
public:
    HostRows();
    explicit HostRows(const RADOTable &master); // only of the tables that follow this one
    HostRows(const HostRows &) = delete;
    ~HostRows();

private:
    void keep(const std::function<bool(const RADOTable &)> &isWanted);

    struct Row {
        RADOTable *table;
        QByteArray bookmark;
    };
    std::vector<Row> rows; // masters before their details
};
