#pragma once

#include "platform/ado/ado_connection.h"

#include <QDeadlineTimer>
#include <QHash>

#include <array>

// What users have defined for tables (triggers, actions) is asked at every open and seldom changes. It is
// read once and kept until somebody writes the table of those definitions, so an open costs no statement for
// it.
class DefinitionWatch {
public:
    DefinitionWatch(bool Bin, const QString &table) : bin(Bin), table(table) {}

protected:
    bool isCurrent() const;
    void lookAgain();

private:
    struct Log {
        ComponentPointer<TADOConnection> connection;
        ado::WriteLog::Mark mark = 0;
    };
    bool isUnwritten(const Log &log) const;

    const bool bin;
    const QString table;
    std::array<Log, 2> logs; // either connection may write either database
    std::optional<qint64> foreignChanges;
    QDeadlineTimer trusted; // where the server doesn't tell what others write
};

template <typename Content>
class KeptDefinitions : DefinitionWatch {
public:
    // Bin tells where that table lies.
    KeptDefinitions(bool Bin, const QString &table, std::function<Content()> read)
        : DefinitionWatch(Bin, table), read(std::move(read)) {}

    const Content &get() {
        if (!content || !isCurrent()) {
            content.reset();
            lookAgain(); // first: a change between the two then costs a reading and is not missed
            content = read();
        }
        return *content;
    }

private:
    std::function<Content()> read;
    std::optional<Content> content;
};

// The moments at which a table's active definitions act, one for each definition, by the table's outward name
// in capitals.
using DefinedMoments = QHash<QString, QList<int>>;
struct DefinitionColumns {
    QString table, outwardName, active, moment;
};
DefinedMoments readDefinedMoments(bool Bin, const DefinitionColumns &columns);
