#pragma once

#include "platform/sqlserver/catalog/schema.h"

#include <QHash>

#include <memory>
#include <optional>

namespace sqlserver {

class Catalog;
class Routine;

// The texts that a session has parsed, so that none is parsed or compiled for each run.
class RoutineCache {
public:
    explicit RoutineCache(Catalog &catalog) : catalog(catalog) {}

    // parameters: declared as in a procedure's heading, "@a int, @b bit OUTPUT".
    std::shared_ptr<Routine> batch(const QString &text, bool quotedIdentifiers,
                                   const QString &parameters = {});

    // The number of a procedure or function, under which stored() gives it as it is now. Within
    // Store::read().
    std::optional<qint64> find(const ObjectName &name, Module::Kind kind);
    const std::shared_ptr<Routine> &stored(qint64 number) const { return modules.at(size_t(number)); }

private:
    Catalog &catalog;
    // When the recent ones have filled up they become the older ones, and those that were not asked for since
    // the last time are forgotten.
    QHash<QString, std::shared_ptr<Routine>> recentBatches, olderBatches;
    qsizetype recentCount = 0;
    QHash<std::pair<QString, QString>, qint64> moduleNumbers; // by database and name
    std::vector<std::shared_ptr<Routine>> modules;
};

} // namespace sqlserver
