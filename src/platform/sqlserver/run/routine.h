#pragma once

#include "platform/sqlserver/bind/compile.h"
#include "platform/sqlserver/run/session_state.h"

#include <unordered_map>

namespace sqlserver {

// A plan with all that it was compiled for.
struct KeptPlan {
    struct Purpose {
        std::optional<SqlType> type; // wanted of a value
        bool keyColumns = false;
        friend bool operator==(const Purpose &, const Purpose &) = default;
    };

    std::shared_ptr<const Plan> plan; // shared, because a recursive call may replace it while it runs
    Purpose purpose;
    QString database;
    Settings::DateOrder dateOrder{};
    Options::IdentityTable identityInsert;
    std::vector<SqlType> markerTypes;
    quint64 checkedInEpoch = 0; // the store's
};

// A batch, procedure or function as one session runs it: its statements, its variables and the plans of the
// statements that have run.
class Routine {
public:
    enum class Kind { Batch, Procedure, Function };
    struct Variable {
        QString name;
        SqlType type;
    };
    using ScriptPtr = std::shared_ptr<const syntax::Script>;

    // Both throw when a variable is declared twice or never.
    // A batch; it has the parameters of `heading`, a CREATE PROCEDURE, if there is one.
    explicit Routine(ScriptPtr batch, ScriptPtr heading = {});
    // What a CREATE PROCEDURE or CREATE FUNCTION defines.
    Routine(ScriptPtr definition, QString database, QString name);

    int slotOf(QStringView variable) const; // -1: not declared

    Kind kind = Kind::Batch;
    ScriptPtr script;
    QString database, name; // empty for a batch, which runs in the current database
    const syntax::Statements *body = nullptr;
    std::span<const syntax::RoutineParameter> parameters;
    SqlType returns{ado::Type::Int};
    std::vector<Variable> variables;                  // by their slots, the parameters first
    std::unordered_map<const void *, KeptPlan> plans; // by their nodes in the tree

private:
    void declareAll();
    void declareIn(const syntax::Statement &statement);
    void declare(const QString &variable, const SqlType &type);

    ScriptPtr heading;
};

} // namespace sqlserver
