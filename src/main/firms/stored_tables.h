#pragma once

#include <QStringList>

// What the databases of the session's server hold, whichever firm is connected.
QStringList columnsIn(const QString &database, QStringView table); // none when it lacks the table
// Those that have the table: the common one and the firms'.
QStringList databasesWith(QStringView table);
// The name of the firm that it belongs to.
QString firmOfDatabase(const QString &database);
