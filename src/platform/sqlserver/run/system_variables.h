#pragma once

#include "platform/sqlserver/value.h"

#include <QStringView>

#include <optional>

namespace sqlserver {

struct SessionState;

// @@ROWCOUNT and its kin, and SCOPE_IDENTITY, which is read like one.
struct SystemVariable {
    struct Source {
        const SessionState &session;
        std::optional<qint64> scopeIdentity;
    };
    QStringView name;
    SqlType type;
    Value (*read)(const Source &from);
};

int findSystemVariable(QStringView name); // its number; -1: there is none
const SystemVariable &systemVariable(int number);

} // namespace sqlserver
