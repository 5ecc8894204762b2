#pragma once

#include "platform/ado/connection_string.h"
#include "platform/ado/session.h"

#include <QRegularExpression>

#include <span>

// What DB2 and Oracle refuse of a session's statements, as far as the library ever wrote it.
class ForeignRules {
public:
    ForeignRules(bool isDb2, const ado::ConnectionString &settings);

    void check(const QString &sql, std::span<const ado::Parameter> parameters);

private:
    void checkWords(const QString &sql) const;
    void checkDate(const QString &text, const QString &sql) const;
    void checkRoom(const QString &sql) const;

    const bool isDb2, schemaIsCurrent; // tables are found without their schema too
    const QString schema;              // Oracle's
    QRegularExpression dateFormat;     // by which the session reads texts for dates
};

[[noreturn]] void refuse(const QString &what, const QString &sql);
