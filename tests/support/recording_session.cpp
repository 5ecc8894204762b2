/*
 * Stands in for a database: each session notes its batches in the RecordingServer that opened it
 * and returns the prepared answers in order. Sessions of one server share its statements and its
 * queue of answers. They hold only a reference, so the server must outlive them.
 */
#include "support/recording_session.h"

using namespace Qt::StringLiterals;

namespace {

class RecordingSession : public ado::Session {
public:
    explicit RecordingSession(RecordingServer &server) : server(server) {}

    std::vector<ado::Result> execute(const QString &batch, std::span<ado::Parameter> parameters,
                                     const ado::ExecuteOptions &options) override {
        std::vector<Variant> values;
        for (const ado::Parameter &parameter : parameters)
            values.push_back(parameter.value);
        // Noted before the failure below, so a test also sees the statements that failed.
        server.statements.push_back({batch, values, options.timeoutSeconds});
        if (server.failing)
            throw DatabaseError(u"The server fails"_s);
        ado::Result answer;
        // Each call takes one answer from the front; with none left it returns an empty result
        // instead of failing.
        if (!server.answers.empty()) {
            answer = std::move(server.answers.front());
            server.answers.pop_front();
        }
        return {answer};
    }

    void begin() override {}
    void commit() override {}
    void rollback() override {}
    // Stays false even after begin(), since transactions are neither kept nor noted.
    bool inTransaction() const override { return false; }

private:
    RecordingServer &server;
};

} // namespace

std::unique_ptr<ado::Session> RecordingServer::open() { return std::make_unique<RecordingSession>(*this); }

// Each text becomes a cell of its row, stored as UTF-8. Without rows the result still has its
// columns.
ado::Result textRows(const QStringList &columns, const std::vector<QStringList> &rows) {
    ado::Result result;
    for (const QString &name : columns)
        result.columns.push_back({.name = name, .type = ado::Type::NVarChar, .size = 250});
    result.rows = std::make_shared<ado::RowStore>(int(columns.size()));
    for (const QStringList &row : rows) {
        result.rows->beginRow();
        for (const QString &text : row)
            result.rows->putBytes(text.toUtf8());
        result.rows->endRow();
    }
    return result;
}
