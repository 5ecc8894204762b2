#pragma once

#include "platform/ado/write_log.h"

#include <QHash>
#include <QSet>
#include <QString>

#include <array>
#include <optional>

class RADOTable;

// The refresh counters of all tables at once, for whoever looks at many: they tell what other programs have
// changed (see rado_table_counter.cpp). Those that this program raises itself may lag behind here.
class StoredCounters {
public:
    // With one statement. The embedded server needs none while nobody else has written the common database,
    // where they lie.
    void read();
    int timesRead() const { return readings; } // who has looked at the latest reading knows all

    int counterOf(const RADOTable &table) const;
    // Somebody has changed the table since that value of its counter.
    bool isPast(const RADOTable &table, int counter) const { return counterOf(table) > counter; }

private:
    int readings = 0, firm = 0;
    std::optional<qint64> foreignChanges;
    QHash<std::pair<QString, int>, int> values; // by the table's name in capitals and its firm
};

// What this program itself has written, by whichever component or statement.
class OwnWrites {
public:
    void look(); // adds what came since the last look
    void forget() { *this = OwnWrites(marks); }
    bool isEmpty() const { return !anyTable && names.isEmpty(); }
    bool concern(const RADOTable &table) const;
    const QSet<QString> &tables() const { return names; } // as far as they are known, in capitals

    OwnWrites() = default;

private:
    using Marks = std::array<ado::WriteLog::Mark, 2>;
    explicit OwnWrites(const Marks &marks) : marks(marks) {}

    Marks marks{}; // of the company's database and of the common one
    QSet<QString> names;
    bool anyTable = false; // may have changed, as after a rollback
};
