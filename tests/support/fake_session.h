#pragma once

#include "platform/ado/ado_connection.h"
#include "platform/ado/row_set.h"

#include <QStringList>

// A server of prepared answers that writes down what it was asked.
class FakeSession : public ado::Session {
public:
    // What the server does with a statement: gets the values of its "?", gives the results.
    using Answer = std::function<std::vector<ado::Result>(std::span<ado::Parameter> values)>;

    std::map<QString, Answer> answers;    // by the beginning of the statement; the longest that fits
    QStringList statements;               // as sent, the values in braces behind: "UPDATE ... {1, abc}"
    std::vector<ado::Result> otherwise{}; // for all others
    Defaults defaults;                    // of every table
    ado::ExecuteOptions lastOptions;

    std::vector<ado::Result> execute(const QString &batch, std::span<ado::Parameter> parameters,
                                     const ado::ExecuteOptions &options) override {
        QStringList values;
        for (const ado::Parameter &parameter : parameters)
            values += parameter.value.isNull() ? QStringLiteral("null") : parameter.value.toString();
        statements +=
            values.isEmpty() ? batch : batch + QStringLiteral(" {%1}").arg(values.join(QStringLiteral(", ")));
        lastOptions = options;
        for (auto answer = answers.rbegin(); answer != answers.rend(); ++answer)
            if (batch.startsWith(answer->first))
                return answer->second(parameters);
        return otherwise;
    }

    std::shared_ptr<const Defaults> columnDefaults(const ado::Column &,
                                                   const ado::ExecuteOptions &) override {
        return std::make_shared<const Defaults>(defaults);
    }

    void begin() override {
        statements += QStringLiteral("begin");
        transaction = true;
    }
    void commit() override {
        statements += QStringLiteral("commit");
        transaction = false;
    }
    void rollback() override {
        statements += QStringLiteral("rollback");
        transaction = false;
    }
    bool inTransaction() const override { return transaction; }

private:
    bool transaction = false;
};

inline ado::Column column(const char16_t *name, ado::Type type, int size = 0) {
    ado::Column result;
    result.name = result.baseColumn = QString::fromUtf16(name);
    result.baseTable = QStringLiteral("T");
    result.type = type;
    result.size = size;
    return result;
}

// The identifier that nearly every table has.
inline ado::Column keyColumn(const char16_t *name = u"X_I") {
    ado::Column result = column(name, ado::Type::Int);
    result.key = true;
    return result;
}

inline ado::Result rowsOf(const ado::Columns &columns, const std::vector<Variant::Array> &rows) {
    auto store = std::make_shared<ado::RowStore>(int(columns.size()));
    ado::RowSet set(columns, store);
    for (const Variant::Array &row : rows) {
        ado::ColumnValues values;
        for (size_t i = 0; i < row.size(); ++i)
            values[int(i)] = row[i];
        set.store(values);
    }
    return {columns, store, -1};
}

inline ado::Result rowsAffected(qint64 count) { return {{}, nullptr, count}; }

// An open connection to a fake server.
struct FakeConnection : TADOConnection {
    FakeSession *server = nullptr;

    FakeConnection() {
        OpenSession = [this](const QString &, int) {
            auto session = std::make_unique<FakeSession>();
            server = session.get();
            return session;
        };
        Open();
    }
};
