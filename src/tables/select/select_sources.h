#pragma once

#include <QSet>
#include <QString>

#include <vector>

namespace rado {

// What the rows of a component's SELECT depend on, besides each being a row of its table.
struct SelectSources {
    // A field that shows something of the row whose X_I stands in a column. The table may be the component's
    // own.
    struct Reference {
        QString table, column; // the table in capitals
        bool operator==(const Reference &) const = default;
    };
    std::vector<Reference> references;
    QSet<QString> names;         // in capitals: every word of the other sub-selects that could name a table
    bool callsFunctions = false; // of the database, which may read any table
    bool readsClock = false;

    // The references tell all that can change a row.
    bool isPlain() const { return names.isEmpty() && !callsFunctions && !readsClock; }
};

SelectSources sourcesOf(const QString &select, const QString &table);

} // namespace rado
