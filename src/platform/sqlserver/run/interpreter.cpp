/*
 * Walks the statement tree of a routine and carries out control flow, variables and transactions.
 * A single statement goes through perform(Statement), which picks the overload for its node
 * through dispatch() and catches its database errors. The member flow tells the lists and loops
 * around a statement whether to go on, while session.last and session.answer collect what later
 * statements and the caller want to know. goOnAfter() decides whether an error ends the batch or
 * is merely noted.
 */
#include "platform/sqlserver/run/interpreter.h"

#include "platform/ado/write_log.h"
#include "platform/sqlserver/functions/convert.h"

#include <algorithm>

namespace sqlserver {

namespace {

// After these errors the server goes on with the next statement, which may ask for @@ERROR; any other ends
// the batch.
constexpr Error statementErrors[] = {
    Error::NullNotAllowed,
    Error::DuplicateKeyRow,
    Error::ConstraintViolation,
    Error::Truncated,
    Error::DivideByZero,
    Error::ArithmeticOverflow,
    Error::ConversionOverflow,
    Error::SubqueryManyRows,
    Error::IdentityInsertOff,
    Error::CannotDrop,
    Error::UnknownProcedure,
    Error::ParameterMissing,
    Error::TooManyArguments,
    Error::UnknownParameter,
    Error::CommitWithoutBegin,
    Error::CursorNotOpen,
    Error::RollbackWithoutBegin,
    Error::CursorUnknown,
    Error::CursorExists,
    Error::CursorAlreadyOpen,
    Error::TransactionCountChanged,
    Error::Raised,
};

// These may change what any SELECT gives.
template <typename... Node>
bool isOneOf(const syntax::Statement &statement) {
    return (std::holds_alternative<Node>(statement.node) || ...);
}
bool redefines(const syntax::Statement &statement) {
    using namespace syntax;
    return isOneOf<AddToTable, AlterColumn, DropFromTable, TruncateTable, Drop, CreateView, CreateFunction,
                   UseDatabase>(statement);
}

} // namespace

Interpreter::Interpreter(SessionState &session, std::shared_ptr<Routine> routine)
    : session(session), store(session.store), routine(std::move(routine)) {
    // The parameter hides the member and is empty after the move, hence this->.
    frame.variables.resize(this->routine->variables.size());
}

void Interpreter::run() { perform(*routine->body); }

void Interpreter::perform(const syntax::Statements &statements) {
    for (const syntax::StatementPtr &statement : statements) {
        perform(*statement);
        if (flow != Flow::Next)
            return;
    }
}

void Interpreter::perform(const syntax::Statement &statement) {
    if (routine->kind == Routine::Kind::Function) // its error is that of the statement that called it
        return dispatch(statement);
    // Noted before the statement runs, so it holds even if that fails halfway.
    if (session.answer.writes && redefines(statement))
        session.answer.writes->noteEverything();
    try {
        dispatch(statement);
    } catch (const DatabaseError &error) {
        // Set before goOnAfter(), which may leave by throwing.
        session.last.rowCount = 0;
        session.last.error = error.nativeCode;
        goOnAfter(error);
    }
}

void Interpreter::dispatch(const syntax::Statement &statement) {
    std::visit([this](const auto &node) { perform(node); }, statement.node);
}

// Called while the error is being handled.
void Interpreter::goOnAfter(const DatabaseError &error) {
    const auto number = Error(error.nativeCode);
    if (session.options.abortOnError && number != Error::Raised) {
        session.transaction.forgetBeginsAbove(0);
        // The flag overrules the list below: a DivideByZero, which otherwise lets the batch go on,
        // now ends it.
        session.answer.brokenOff = true;
    }
    if (session.answer.brokenOff || std::ranges::count(statementErrors, number) == 0)
        throw;
    // Later errors still show in session.last, but the caller gets the first.
    if (!session.answer.firstError)
        session.answer.firstError = error;
}

void Interpreter::finished(qint64 rowCount) {
    session.last.rowCount = rowCount;
    session.last.error = 0;
}

void Interpreter::perform(const syntax::Block &block) { perform(block.statements); }

void Interpreter::perform(const syntax::If &choice) {
    const syntax::StatementPtr &chosen = isTrue(*choice.condition) ? choice.then : choice.otherwise;
    // Null when the condition fails and there is no ELSE.
    if (chosen)
        perform(*chosen);
}

void Interpreter::perform(const syntax::While &loop) {
    while (isTrue(*loop.condition)) {
        // Checked on every turn, so that an endless loop ends at the time limit.
        store.checkDeadline();
        perform(*loop.body);
        // Return stays set for the statements further out. Break and Continue are used up here:
        // both become Next, and Break alone leaves the loop.
        if (flow == Flow::Return || std::exchange(flow, Flow::Next) == Flow::Break)
            return;
    }
}

void Interpreter::perform(const syntax::Break &) { flow = Flow::Break; }
void Interpreter::perform(const syntax::Continue &) { flow = Flow::Continue; }

void Interpreter::perform(const syntax::Return &leave) {
    flow = Flow::Return;
    if (leave.value)
        returned = evaluate(*leave.value, routine->returns).value;
}

// The variables exist from the start of the run, so a DECLARE without a value changes nothing:
// inside a loop the variable keeps what the turn before left in it.
void Interpreter::perform(const syntax::Declare &declare) {
    for (const syntax::Declare::Variable &variable : declare.variables)
        if (variable.value)
            assign(variable.name, *variable.value);
}

void Interpreter::perform(const syntax::SetVariable &set) { assign(set.name, *set.value); }

size_t Interpreter::slotToAssign(const QString &name) const {
    const int slot = routine->slotOf(name);
    if (slot < 0) // one of the server's own
        fail(Error::SyntaxNear, {name});
    return size_t(slot);
}

void Interpreter::assign(const QString &name, const syntax::Expression &value) {
    const size_t slot = slotToAssign(name);
    frame.variables[slot] = evaluate(value, routine->variables[slot].type).value;
    finished(1);
}

// Unlike the overload above, this one leaves row count and error alone, so it can serve as part of
// a larger statement.
void Interpreter::assign(const QString &name, const Typed &value) {
    const size_t slot = slotToAssign(name);
    frame.variables[slot] =
        convert(value.value, value.type, routine->variables[slot].type, 0, session.settings);
}

void Interpreter::perform(const syntax::BeginTransaction &) {
    session.transaction.begin();
    finished(0);
}

void Interpreter::perform(const syntax::CommitTransaction &) {
    // If this throws, finished() is skipped and perform(Statement) records the error instead.
    session.transaction.commit();
    finished(0);
}

void Interpreter::perform(const syntax::RollbackTransaction &) {
    session.transaction.rollback();
    finished(0);
}

} // namespace sqlserver
