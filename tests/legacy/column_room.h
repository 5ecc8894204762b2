#pragma once

#include "legacy/sql/other_server.h"
#include "platform/ado/session.h"

#include <QHash>

#include <span>

// DB2 and Oracle count the letters of a text column in bytes, unless its definition says otherwise. This
// refuses what has no room there, and tables that don't fit a page.
class ColumnRoom {
public:
    explicit ColumnRoom(const OtherServer &server) : server(server) {}

    void learn(const QString &definition); // CREATE TABLE or ALTER TABLE, as the server gets it
    // INSERT or UPDATE in T-SQL
    void check(const QString &statement, std::span<const ado::Parameter> parameters);

private:
    using BytesOfColumns = QHash<QString, int>; // by names in capitals

    const BytesOfColumns &roomOf(const QString &table);
    static void check(const BytesOfColumns &room, const QString &column, const QString &text,
                      const QString &statement);

    const OtherServer &server;
    QHash<QString, BytesOfColumns> tables;
};
