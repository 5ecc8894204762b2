#pragma once

#include "platform/ado/session.h"

#include <QStringList>

#include <functional>

namespace ado {

struct BaseTable {
    QString database, name;
    QStringList columns, key;
};
// Null: it can't be told. The database is empty for the current one.
using FindBaseTable =
    std::function<std::shared_ptr<const BaseTable>(const QString &database, const QString &name)>;

// Which table's column each column of a SELECT shows. FreeTDS tells neither that nor keys, so it is read from
// the statement. Anything but one plain SELECT has no origins.
class OdbcOrigins {
public:
    OdbcOrigins(const QString &batch, bool keyColumns, const FindBaseTable &find);

    const QString &batch() const { return text; } // to be sent: with the hidden key columns
    // false: the columns are not those of the tables as they were found.
    bool addTo(Columns &columns) const;

    struct Source {
        QString alias;
        std::shared_ptr<const BaseTable> table;
    };
    struct Origin {
        int source = -1; // none: an expression
        QString column;
        bool hidden = false;
    };

private:
    void addKeyColumns(qsizetype at);
    bool shows(int source, const QString &column) const;
    bool isFirstMention(int source) const;

    QString text;
    std::vector<Source> sources;
    std::vector<Origin> origins;
};

} // namespace ado
