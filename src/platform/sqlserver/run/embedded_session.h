#pragma once

#include "platform/ado/session.h"

namespace sqlserver {

struct SessionState;

// A connection to the embedded server.
class EmbeddedSession final : public ado::Session {
public:
    // No password is asked: who may use the databases is decided by the rights to the folder.
    struct Login {
        QString folder;
        QString database; // empty: master
        QString user, program, host;
        int timeoutSeconds = 15;
    };

    explicit EmbeddedSession(const Login &login);
    ~EmbeddedSession() override; // takes an open transaction back

    // A batch that went on after an error throws the first one at its end.
    std::vector<ado::Result> execute(const QString &batch, std::span<ado::Parameter> parameters = {},
                                     const ado::ExecuteOptions &options = {}) override;

    std::shared_ptr<const Defaults> columnDefaults(const ado::Column &table,
                                                   const ado::ExecuteOptions &options) override;
    void begin() override;
    void commit() override;
    void rollback() override;
    bool inTransaction() const override;
    bool join(ado::Session &other) override;
    void reserveDatabase(int timeoutSeconds) override;
    std::optional<qint64> foreignChanges() override;
    quint64 soleWriter() override;

    bool beginReading() override;
    void endReading() noexcept override;

private:
    class Place;
    std::shared_ptr<SessionState> inForce() const;

    const QString folder;
    const std::shared_ptr<SessionState> own;
    std::weak_ptr<SessionState> joined;
    int joinedTransaction = 0; // 0: none
};

} // namespace sqlserver
