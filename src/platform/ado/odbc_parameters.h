#pragma once

#include "platform/ado/odbc_handle.h"
#include "platform/ado/session.h"

#include <deque>

namespace ado {

// The parameters of one batch on their way to the server and back.
//
// ODBC knows output parameters only in its own syntax of a single call. So each becomes a variable that the
// batch declares before it begins and selects at its end.
class OdbcParameters {
public:
    OdbcParameters(const QString &batch, std::span<Parameter> parameters);

    const QString &batch() const { return text; } // to be sent
    void bind(const OdbcHandle &statement);       // this must live while the statement runs
    void takeOutputs(std::vector<Result> &results) const;

private:
    struct Buffer {
        QByteArray bytes;
        SQLLEN length = 0;
    };
    void declareOutputs(std::span<Parameter> parameters);

    QString text;
    std::vector<Parameter *> sent, outputs;
    std::deque<Buffer> buffers;
};

} // namespace ado
