/*
 * Runs batches and transaction calls on a SessionState, which holds the store, the settings and
 * the open transaction. Normally that is the session's own state; after join() it is the state of
 * the other session for as long as the joined transaction lasts. inForce() decides this anew at
 * every call, and Place keeps the decision for the length of one step. execute() gets a routine
 * for the batch, fills the markers, lets an Interpreter run it and then either throws the first
 * error or hands out the results. beginReading() and endReading() belong together as a pair.
 */
#include "platform/sqlserver/run/embedded_session.h"

#include "platform/ado/lost_transaction.h"
#include "platform/sqlserver/catalog/type_facts.h"
#include "platform/sqlserver/functions/convert.h"
#include "platform/sqlserver/functions/function_table.h"
#include "platform/sqlserver/run/interpreter.h"

#include <QScopeGuard>

#include <atomic>
#include <tuple>

namespace sqlserver {

namespace {

using ado::Type;

// The server keeps the numbers up to 50 for itself; all are smallint.
int nextSessionNumber() {
    // The numbers run from 51 to 32050, within smallint, and repeat after 32000 sessions. The
    // counter is unsigned, so its overflow is defined, and atomic, so sessions may be opened on
    // several threads.
    static std::atomic<unsigned> opened = 0;
    return 51 + int(opened++ % 32000);
}

// Texts and bytes get one of two sizes, not their own: a plan holds only while the types stay the same.
SqlType typeOf(const ado::Parameter &parameter) {
    const Variant &value = parameter.value;
    // A type given by the caller wins; the value is asked only when there is none.
    const Type type = parameter.type == Type::Unknown ? typeOfVariant(value).type : parameter.type;
    const qsizetype length = value.holds<QString>()      ? value.as<QString>().size()
                             : value.holds<QByteArray>() ? value.as<QByteArray>().size()
                                                         : 0;
    // Wide texts of 5 and of 3000 characters both become NVarChar(4000), one of 4001 becomes
    // NVarCharMax. An output parameter gets the unlimited type at once, since the value that comes
    // back may be longer than the one sent.
    const auto sized = [&](Type limited, int longest, Type unlimited) {
        return length > longest || parameter.output ? SqlType{unlimited} : SqlType{limited, longest};
    };
    switch (ado::storageOf(type)) {
    case ado::Storage::Text:
        return isWideText(type) ? sized(Type::NVarChar, 4000, Type::NVarCharMax)
                                : sized(Type::VarChar, 8000, Type::VarCharMax);
    case ado::Storage::Bytes:
        return sized(Type::VarBinary, 8000, Type::VarBinaryMax);
    default:
        return {type == Type::Numeric ? Type::Float : type}; // a parameter names no scale
    }
}

// Both lists grow in step, so an index means the same "?" in each; execute() relies on this when
// it reads the outputs.
void takeParameters(Frame &frame, std::span<const ado::Parameter> parameters, const Settings &settings) {
    frame.markerTypes.reserve(parameters.size());
    frame.markers.reserve(parameters.size());
    for (const ado::Parameter &parameter : parameters) {
        const SqlType type = frame.markerTypes.emplace_back(typeOf(parameter));
        frame.markers.push_back(fromVariant(parameter.value, type, settings));
    }
}

} // namespace

// The session that runs a step: this one, or the one whose transaction it has joined, turned to this one's
// database.
class EmbeddedSession::Place {
public:
    // The state is settled here and kept, so the destructor swaps the same two names back even if
    // the transaction ended in between. A swap, unlike a copy, also carries a change of database
    // made during the step home to this session. Places of one joined session must not be nested,
    // as the second swap would undo the first.
    explicit Place(const EmbeddedSession &session) : state(session.inForce()), own(*session.own) {
        if (isElsewhere())
            std::swap(state->settings.database, own.settings.database);
    }
    ~Place() {
        if (isElsewhere())
            std::swap(state->settings.database, own.settings.database);
    }
    Place(const Place &) = delete;
    SessionState *operator->() const { return state.get(); }
    SessionState &operator*() const { return *state; }

private:
    bool isElsewhere() const { return state.get() != &own; }

    const std::shared_ptr<SessionState> state;
    SessionState &own;
};

// The join ends by itself when the host is gone, has no transaction open or has begun another one,
// which the number reveals. Then the session is back on its own state without being told.
std::shared_ptr<SessionState> EmbeddedSession::inForce() const {
    std::shared_ptr<SessionState> other = joined.lock();
    const bool goesOn =
        other && other->transaction.count() > 0 && other->transaction.number() == joinedTransaction;
    return goesOn ? other : own;
}

EmbeddedSession::EmbeddedSession(const Login &login)
    : folder(login.folder), own(std::make_shared<SessionState>(login.folder)) {
    Store &store = own->store;
    Settings &settings = own->settings;
    registerFunctions(store, own->catalog, settings);
    registerPlanFunctions(store);
    // The state is captured as a plain pointer: its store keeps this function, so a shared pointer
    // would make the state keep itself alive.
    store.addFunction("call_function", -1,
                      [state = own.get()](FunctionCall &call) { Interpreter::callFunction(*state, call); });

    own->number = nextSessionNumber();
    settings.programName = login.program;
    settings.hostName = login.host;
    if (!login.user.isEmpty())
        settings.loginName = login.user;
    // Without a name the database of the default settings stays, and the store is not tied to one.
    if (login.database.isEmpty())
        return;
    if (!store.hasDatabase(login.database))
        fail(Error::CannotOpenDatabase, {login.database});
    store.setDeadline(login.timeoutSeconds);
    settings.database = store.databaseName(login.database);
    store.belongTo(settings.database);
}

EmbeddedSession::~EmbeddedSession() = default;

std::vector<ado::Result> EmbeddedSession::execute(const QString &batch, std::span<ado::Parameter> parameters,
                                                  const ado::ExecuteOptions &options) {
    const Place state(*this);
    std::shared_ptr<Routine> routine = state->routines.batch(batch, state->options.quotedIdentifiers);
    // Surplus parameters are let through; too few fail here, before a statement has run.
    if (routine->script->parameterCount > std::ssize(parameters))
        fail(Error::MarkerWithoutValue);
    Interpreter interpreter(*state, std::move(routine));
    takeParameters(interpreter.frame, parameters, state->settings);
    state->store.setDeadline(options.timeoutSeconds);
    // A fresh answer drops the results and errors of the batch before.
    state->answer = {.keyColumns = options.keyColumns, .writes = options.writes};

    interpreter.scopeIdentity = state->scopeIdentity;
    // A guard, so that the identity is kept for the next batch even when this one throws.
    const auto keepIdentity = qScopeGuard([&] { state->scopeIdentity = interpreter.scopeIdentity; });
    const int transactions = state->transaction.count();
    // If the batch is broken off, the transactions it began itself are taken back, down to the
    // count at its start. A batch that reached its end dismisses the guard, so its open BEGIN
    // stays even when firstError is thrown below.
    auto brokenOff = qScopeGuard([&] { state->transaction.forgetBeginsAbove(transactions); });
    try {
        interpreter.run();
        brokenOff.dismiss();
    } catch (const DatabaseError &error) {
        // The error ended a transaction that was open before the batch. Its message is kept
        // because the caller may first notice the loss in a later call.
        if (transactions > 0 && !inTransaction())
            ado::causeOfLostTransaction = error.message();
        if (!state->answer.firstError) // else this one may only follow from it
            throw;
    }
    if (state->answer.firstError)
        throw *state->answer.firstError;

    // Reached only without an error, so a failed batch leaves the caller's parameters as they
    // were.
    for (size_t i = 0; i < parameters.size(); ++i)
        if (parameters[i].output)
            parameters[i].value = toVariant(interpreter.frame.markers[i], interpreter.frame.markerTypes[i]);
    return std::move(state->answer.results);
}

std::shared_ptr<const ado::Session::Defaults>
EmbeddedSession::columnDefaults(const ado::Column &table, const ado::ExecuteOptions &options) {
    const Place state(*this);
    state->store.setDeadline(options.timeoutSeconds);
    const QString &database = table.baseDatabase.isEmpty() ? state->settings.database : table.baseDatabase;
    const std::shared_ptr<const Table> stored = state->store.read(
        [&] { return state->catalog.table({.database = database, .name = table.baseTable}); });
    TableDefaults &known = state->defaults[database + u'.' + table.baseTable];
    // The table just read is stored and compared with the one before in one go; the same pointer
    // means the defaults still hold. An unknown table gives null both times, so known.defaults is
    // tested as well, and its empty list is then kept too.
    if (std::exchange(known.table, stored) == stored && known.defaults)
        return known.defaults;
    Defaults defaults;
    for (const Column &column : stored ? stored->columns : std::vector<Column>())
        if (!column.defaultText.isEmpty())
            defaults.insert(column.name, column.defaultText);
    return known.defaults = std::make_shared<const Defaults>(std::move(defaults));
}

void EmbeddedSession::begin() {
    const std::shared_ptr<SessionState> state = inForce();
    // With its own state in force, a transaction joined earlier is over; its number must go, or
    // commit() would take the new transaction for the joined one.
    if (state == own)
        joinedTransaction = 0;
    state->transaction.begin();
}

void EmbeddedSession::commit() {
    // Has to come before the number is cleared, because inForce() compares with it.
    const std::shared_ptr<SessionState> state = inForce();
    const bool hasJoined = std::exchange(joinedTransaction, 0) != 0;
    if (!hasJoined || state != own) // else the other one has committed
        state->transaction.commit();
}

// An error may have ended the transaction already, and the caller's rollback must not hide that error.
void EmbeddedSession::rollback() { inForce()->transaction.forgetBeginsAbove(0); }

bool EmbeddedSession::inTransaction() const { return inForce()->transaction.count() > 0; }

bool EmbeddedSession::join(ado::Session &other) {
    const auto *const session = dynamic_cast<EmbeddedSession *>(&other);
    if (!session || session->folder != folder || !session->inTransaction() || inTransaction())
        return false;
    // If the other session has itself joined a third, this one joins the third directly, so no
    // chains arise.
    const std::shared_ptr<SessionState> host = session->inForce();
    joined = host;
    joinedTransaction = host->transaction.number();
    // The pointer leads to the store but shares ownership of the whole state, which thus lives as
    // long as the host holds it.
    host->store.shareCommitWith({own, &own->store}, own->settings.database);
    return true;
}

void EmbeddedSession::reserveDatabase(int timeoutSeconds) {
    const Place state(*this);
    state->store.setDeadline(timeoutSeconds);
    state->store.lockForWriting(state->settings.database);
}

std::optional<qint64> EmbeddedSession::foreignChanges() {
    // Asks its own store even while joined, unlike the other calls here.
    own->store.setDeadline(ado::ExecuteOptions().timeoutSeconds);
    return own->store.foreignChanges(own->settings.database);
}

bool EmbeddedSession::beginReading() {
    const Place state(*this);
    const bool within = inTransaction();
    if (!within)
        state->transaction.begin();
    state->transaction.hold();
    state->beforeReading = {state->settings, state->options};
    // Inside a caller's transaction writes are refused, since they could not be taken back without
    // the caller's work. Otherwise they go into the transaction begun above, which endReading()
    // rolls back.
    state->store.limitWriting(within ? Writing::refused : Writing::inTransaction);
    return true;
}

void EmbeddedSession::endReading() noexcept {
    const Place state(*this);
    state->transaction.release();
    std::tie(state->settings, state->options) = state->beforeReading;
    // The former limit tells whether beginReading() began the transaction; a caller's own is left
    // open.
    if (state->store.limitWriting(Writing::allowed) == Writing::inTransaction)
        rollback();
}

quint64 EmbeddedSession::soleWriter() {
    const Place state(*this);
    return state->store.tenureOf(state->settings.database);
}

} // namespace sqlserver
