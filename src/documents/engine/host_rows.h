#pragma once

#include <QByteArray>

#include <vector>

class RADOTable;

// Documents and templates move the shared tables as they like. At the end each stands on the row that the
// host had chosen, after an error too.
class [[nodiscard]] HostRows {
public:
    HostRows();
    HostRows(const HostRows &) = delete;
    ~HostRows();

private:
    struct Row {
        RADOTable *table;
        QByteArray bookmark;
    };
    std::vector<Row> rows; // masters before their details
};
