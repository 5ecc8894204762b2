#pragma once

#include "tables/one_look.h"

#include <QtGlobal>

#include <algorithm>
#include <functional>
#include <memory>
#include <vector>

class RADOTable;
class StoredCounters;

// The counters of the connected company's tables, as they stand now.
const StoredCounters &storedCounters();

// Tells when what was read of a table may be out of date. What this program wrote, a requery of the component
// and a change of firm show without a statement; changes by others show only to lookAtCounter.
class TableWatch {
public:
    explicit TableWatch(RADOTable &table) : table(table) {}

    void forget() { known = false; }
    void lookAtCounter();

protected:
    bool isCurrent();
    void reading(const std::function<void()> &read); // the table is open and in its place by then

private:
    struct Marks {
        int firm = 0, reading = 0, lastRef = 0;
        bool open = false;
        friend bool operator==(const Marks &, const Marks &) = default;
    };
    Marks marks() const;
    int storedCounter() const;
    bool wasWritten();

    RADOTable &table;
    bool known = false, uncommitted = false;
    Marks seen;
    int counter = 0;
    quint64 logMark = 0; // up to there the connection's log of writes names other tables only
};

// What a computation needs of a table, read from the server, whatever a host's filter shows, and kept in
// memory. What it gives out stays as it is for as long as somebody holds it.
template <typename Content>
class KeptRows : public TableWatch {
public:
    KeptRows(RADOTable &table, std::function<Content()> read) : TableWatch(table), read(std::move(read)) {}

    const std::shared_ptr<const Content> &get() {
        if (!isCurrent())
            reading([this] { content = std::make_shared<const Content>(read()); });
        return content;
    }

private:
    std::function<Content()> read;
    std::shared_ptr<const Content> content;
};

// Of such rows, none when no row has the key. It lives on when the rest is read anew.
template <typename Row>
std::shared_ptr<const Row> rowWithKey(const std::shared_ptr<const std::vector<Row>> &all, int X_I) {
    const auto found = std::ranges::find(*all, X_I, &Row::X_I);
    return found == all->end() ? nullptr : std::shared_ptr<const Row>(all, &*found);
}
