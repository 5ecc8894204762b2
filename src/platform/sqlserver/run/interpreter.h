/*
 * Holds everything that belongs to one run of a routine: variables, control flow, return value,
 * local cursors and temporary tables. The caller constructs it, fills the markers of the frame,
 * calls run() and afterwards reads the frame and scopeIdentity. Statements are overloads of
 * perform; the values in them go through plans, which planFor() keeps in the routine so that later
 * runs can use them again. Through the private base Surroundings the compilation of a plan asks
 * back for variables, parameters and functions.
 */
#pragma once

#include "platform/sqlserver/run/routine.h"

namespace sqlserver {

// One run of a batch, procedure or function. It walks the statements; whatever computes a value is compiled
// into a plan and left to SQLite.
class Interpreter final : private Surroundings {
public:
    // The session is held by reference and must outlive the run; the routine is shared and kept
    // alive by it.
    Interpreter(SessionState &session, std::shared_ptr<Routine> routine);

    void run();

    // What SQLite calls for call_function(number, arguments...).
    static void callFunction(SessionState &session, FunctionCall &call);

    // Public because the caller puts the markers in before run() and takes output values from them
    // afterwards.
    Frame frame;
    // The caller sets it before the run and takes it back afterwards, which carries it from one
    // batch to the next.
    std::optional<qint64> scopeIdentity;

private:
    // Where a statement leads; all but Next pass through the statements around it.
    enum class Flow { Next, Break, Continue, Return };
    // The type travels with the value because a conversion needs the type it comes from as well as
    // the one it goes to.
    struct Typed {
        Value value;
        SqlType type;
    };
    using PlanPtr = std::shared_ptr<const Plan>;

    // interpreter.cpp. New statement: an overload of perform.
    void perform(const syntax::Statements &statements);
    // Statements inside blocks, branches and loops have to come through here and not through
    // dispatch(), or their errors would skip the choice between going on and ending the batch.
    void perform(const syntax::Statement &statement);
    // The visit needs an overload of perform for every alternative of the node, so a new kind of
    // statement does not compile until it has one.
    void dispatch(const syntax::Statement &statement);
    void goOnAfter(const DatabaseError &error);
    // For a statement that succeeded: sets the row count and clears the last error.
    void finished(qint64 rowCount);
    void perform(const syntax::Block &block);
    void perform(const syntax::If &choice);
    void perform(const syntax::While &loop);
    void perform(const syntax::Break &);
    void perform(const syntax::Continue &);
    void perform(const syntax::Return &leave);
    void perform(const syntax::Declare &declare);
    void perform(const syntax::SetVariable &set);
    void perform(const syntax::BeginTransaction &);
    void perform(const syntax::CommitTransaction &);
    void perform(const syntax::RollbackTransaction &);
    // Fails for a name without a slot, so the result can be used as an index unchecked.
    size_t slotToAssign(const QString &name) const;
    void assign(const QString &name, const syntax::Expression &value);
    void assign(const QString &name, const Typed &value);

    // run_plan.cpp. Plans are asked for and run within Store::read() or write().
    template <typename Work>
    auto reading(Work work) {
        // Both arms must have the same type, so Store::read() has to return what work returns.
        return routine->kind == Routine::Kind::Function ? work()
                                                        : store.read(work); // its caller reads already
    }
    // The address of a syntax node is the key. It stays unique because the routine owns the tree
    // as well as the plans. compile is called only when the kept plan does not hold for the
    // purpose, so a statement in a loop is normally compiled on its first turn and reused on the
    // others.
    template <typename Compile>
    PlanPtr planFor(const void *node, const KeptPlan::Purpose &purpose, Compile compile) {
        KeptPlan &kept = routine->plans[node];
        if (!holds(kept, purpose))
            keep(kept, compile(), purpose);
        // Returns a share of the plan, so one that is still running survives when its entry is
        // replaced, for instance by a recursive call.
        return kept.plan;
    }
    bool holds(KeptPlan &kept, const KeptPlan::Purpose &purpose);
    void keep(KeptPlan &kept, Plan plan, const KeptPlan::Purpose &purpose);
    Statement start(const Plan &plan, std::span<const Value> row = {});
    Value input(int slot) const;
    Value valueOf(const Plan &plan, std::span<const Value> row = {});
    // assign() stores the value as it comes, so it must already be in the type asked for.
    Typed evaluate(const syntax::Expression &value, const std::optional<SqlType> &type = {});
    QString textOf(const syntax::Expression &value);
    qint64 integerOf(const syntax::Expression &value);
    bool isTrue(const syntax::Expression &condition);
    // The answer depends on the settings at the time of the call, so a name resolved before a
    // change of database may mean something else after it.
    ObjectName resolved(const syntax::ObjectName &name) const { return resolveName(name, session.settings); }
    Catalog &catalog() override { return session.catalog; }
    const Settings &settings() override { return session.settings; }
    std::optional<Input> variable(const QString &name) override;
    Input parameter(int index) override;
    std::optional<UserFunction> function(const ObjectName &name) override;
    bool identityInsert(const Table &table) override;

    // run_data.cpp
    void perform(const syntax::Query &query);
    void perform(const syntax::Insert &insert);
    void perform(const syntax::Update &update);
    void perform(const syntax::Delete &remove);
    PlanPtr queryPlan(const syntax::Query &query, bool keyColumns = false);
    void selectIntoVariables(const syntax::Query &query);
    qint64 assignRowByRow(const Plan &plan, std::vector<Value> &taken);
    void selectIntoTable(const syntax::Query &query);
    qint64 insertRows(const Plan &plan);
    qint64 change(const Plan &plan, bool deletes = false);
    void noteIdentity(const Plan &plan, qint64 rowCount);
    void giveRows(ado::Result result);
    void giveCount(qint64 rowCount);

    // run_execute.cpp
    void perform(const syntax::Execute &execute);
    void perform(const syntax::ExecuteText &execute);
    using Arguments = std::span<const syntax::Execute::Argument>;
    // The callee is an Interpreter of its own, so its variables, flow and local cursors do not mix
    // with those of the caller.
    Value call(Interpreter &callee, const QString &name, Arguments arguments);
    std::vector<size_t> passArguments(Interpreter &callee, const QString &name, Arguments arguments);
    void takeOutput(const syntax::Expression &target, const Typed &value);
    void runNested();
    void dropTemporaryTables();

    // run_system_procedure.cpp
    bool callSystemProcedure(const syntax::Execute &execute);
    void executeSql(const syntax::Execute &execute);

    // run_cursor.cpp
    void perform(const syntax::DeclareCursor &declare);
    void perform(const syntax::OpenCursor &open);
    void perform(const syntax::FetchCursor &fetch);
    void perform(const syntax::CloseCursor &close);
    void perform(const syntax::DeallocateCursor &deallocate);
    Cursors &globalCursors();
    // Cursors is a std::map, so a reference into it stays valid while others are added or removed,
    // but not once its own entry is erased.
    Cursor &cursorNamed(const QString &name);
    Cursor &openCursorNamed(const QString &name);
    qint64 positionAfter(const syntax::FetchCursor &fetch, const Cursor &cursor);

    // run_option.cpp
    void perform(const syntax::SetOption &set);
    void perform(const syntax::SetIdentityInsert &set);
    void perform(const syntax::UseDatabase &use);
    void perform(const syntax::DbccUserOptions &);

    // run_message.cpp
    void perform(const syntax::Print &print);
    void perform(const syntax::RaiseError &raise);

    // run_table.cpp
    void perform(const syntax::CreateTable &create);
    void perform(const syntax::AddToTable &add);
    void perform(const syntax::AlterColumn &alter);
    void perform(const syntax::DropFromTable &drop);
    void perform(const syntax::TruncateTable &truncate);
    void perform(const syntax::CreateIndex &create);
    void perform(const syntax::DropIndex &drop);
    Column columnOf(const syntax::ColumnDefinition &definition, const std::vector<syntax::Key> &keys);
    QString checkedText(const syntax::Default &value);
    void noteCreated(const ObjectName &table);

    // run_definition.cpp
    void perform(const syntax::CreateDatabase &create);
    void perform(const syntax::AlterDatabase &alter);
    void perform(const syntax::Drop &drop);
    void perform(const syntax::CreateView &create);
    void perform(const syntax::CreateProcedure &create);
    void perform(const syntax::CreateFunction &create);
    void dropDatabase(const QString &name, bool ifExists);
    template <typename Definition>
    void define(const Definition &definition, Module::Kind kind, const std::vector<Column> &columns = {});

    // A reference, so a change of settings or options made by one statement is seen by the next.
    SessionState &session;
    Store &store;
    // Keeps the syntax tree and the plans alive during the run, even if the session lets go of the
    // routine meanwhile.
    std::shared_ptr<Routine> routine;
    // Next between statements. A loop turns Break and Continue back into Next, but nothing resets
    // Return, so an object serves for one run.
    Flow flow = Flow::Next;
    // Keeps its default value unless a RETURN carried one.
    Value returned;
    // They go with the run, together with the rows they have read.
    Cursors localCursors;
    std::vector<ObjectName> temporaryTables; // made by this run
};

} // namespace sqlserver
