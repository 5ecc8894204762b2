#pragma once

#include "platform/ado/odbc_handle.h"
#include "platform/ado/session.h"

#include <deque>

namespace ado {

// The parameters of one batch on their way to the server and back.
//
// ODBC knows output parameters only in a single call. So on SQL Server each becomes a variable that the batch
// declares before it begins and selects at its end; other servers, whose texts are UTF-16, get just that
// call.
class OdbcParameters {
public:
    OdbcParameters(const QString &batch, std::span<Parameter> parameters, OdbcText form = OdbcText::Utf8);

    const QString &batch() const { return text; } // to be sent
    void bind(const OdbcHandle &statement);       // this must live while the statement runs
    void takeOutputs(std::vector<Result> &results) const;

private:
    struct Buffer {
        QByteArray bytes;
        SQLLEN length = 0;
        SQLSMALLINT clientType = 0;
    };
    void declareOutputs(std::span<Parameter> parameters);
    void takeBoundOutputs() const;

    const OdbcText form;
    QString text;
    std::vector<Parameter *> sent, outputs;
    std::deque<Buffer> buffers;
};

} // namespace ado
