#pragma once

#include "platform/sqlserver/errors.h"
#include "platform/sqlserver/value.h"

#include <functional>

struct sqlite3_context;
struct sqlite3_value;

namespace sqlserver {

// One call of a function inside a running SQLite statement. Who gives no answer answers NULL; an exception
// becomes the statement's error with its number.
class FunctionCall {
public:
    FunctionCall(sqlite3_context *context, int count, sqlite3_value **arguments)
        : context(context), count(count), arguments(arguments) {}

    int argumentCount() const { return count; }
    bool isNull(int argument) const;
    bool anyNull() const;
    qint64 integer(int argument) const;
    double real(int argument) const;
    QByteArrayView bytes(int argument) const; // texts too, as UTF-8; lives until the call ends
    QString text(int argument) const;
    Value value(int argument) const;

    void giveInteger(qint64 value);
    void giveReal(double value);
    void giveText(QByteArrayView utf8);
    void giveText(const QString &text);
    void giveBytes(QByteArrayView data);
    void give(const Value &value);

private:
    sqlite3_context *context;
    int count;
    sqlite3_value **arguments;
};

using FunctionBody = std::function<void(FunctionCall &)>;

} // namespace sqlserver
