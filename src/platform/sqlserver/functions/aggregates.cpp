/*
 * Adds to SQLite the aggregates that it lacks: one that insists on a single row, and the
 * deviations and variances. For each group SQLite calls a take function per row and a give
 * function at the end, and both find the same state through stateOf. The rows of the table near
 * the end pair them up, and addAggregates registers each pair.
 */
#include "platform/sqlserver/functions/function_bodies.h"
#include "platform/sqlserver/store/store.h"

#include <sqlite3.h>

#include <cmath>

namespace sqlserver {

namespace {

// What an aggregate has gathered; all zero at first. Null when there is none yet and none is to be made.
template <typename State>
State *stateOf(sqlite3_context *context, bool make) {
    // With size 0 SQLite allocates nothing, so a give function gets null if no row ever came.
    auto *state = static_cast<State *>(sqlite3_aggregate_context(context, make ? sizeof(State) : 0));
    if (!state && make)
        sqlite3_result_error_nomem(context);
    return state;
}

struct OnlyValue {
    sqlite3_value *value;
};

void takeOnlyValue(sqlite3_context *context, int, sqlite3_value **arguments) {
    auto *state = stateOf<OnlyValue>(context, true);
    if (!state)
        return;
    // A second row fails even if the first held NULL, as the copy of an SQL NULL is still a
    // pointer that isn't null.
    if (state->value)
        return sqlite3_result_error(context, packError(Error::SubqueryManyRows).constData(), -1);
    // The argument lives only during this call, so a copy is kept.
    state->value = sqlite3_value_dup(arguments[0]);
    if (!state->value)
        sqlite3_result_error_nomem(context);
}

void giveOnlyValue(sqlite3_context *context) {
    const auto *state = stateOf<OnlyValue>(context, false);
    if (!state || !state->value)
        return;
    // SQLite takes its own copy here, so ours can be freed next. It has to be freed by hand:
    // SQLite releases the state but knows nothing of what it points to.
    sqlite3_result_value(context, state->value);
    sqlite3_value_free(state->value);
}

// Squares are taken around the running mean: those of the values themselves would cancel each other out.
struct Spread {
    double count, mean, squares;
};

void takeIntoSpread(sqlite3_context *context, int, sqlite3_value **arguments) {
    auto *spread = stateOf<Spread>(context, true);
    if (!spread || sqlite3_value_type(arguments[0]) == SQLITE_NULL)
        return;
    const double x = sqlite3_value_double(arguments[0]), distance = x - spread->mean;
    spread->mean += distance / ++spread->count;
    // Uses the old distance and the new mean, so the order of these lines matters. For 2, 4, 6 the
    // mean goes 2, 3, 4 and squares go 0, 2, 8.
    spread->squares += distance * (x - spread->mean);
}

template <bool ofSample, bool root>
void giveSpread(sqlite3_context *context) {
    const auto *spread = stateOf<Spread>(context, false);
    // The bool counts as 0 or 1: a sample needs two values, a population one, otherwise the result
    // stays NULL. For 2, 4, 6 the sample variance is 8 / 2 = 4, that of the population 8 / 3.
    if (!spread || spread->count <= ofSample)
        return;
    const double variance = spread->squares / (spread->count - ofSample);
    sqlite3_result_double(context, root ? std::sqrt(variance) : variance);
}

struct Aggregate {
    const char *name;
    void (*take)(sqlite3_context *, int, sqlite3_value **);
    void (*give)(sqlite3_context *);
};
constexpr Aggregate aggregates[] = {
    {"only_value", takeOnlyValue, giveOnlyValue},
    {"stdev", takeIntoSpread, giveSpread<true, true>},
    {"stdevp", takeIntoSpread, giveSpread<false, true>},
    {"variance", takeIntoSpread, giveSpread<true, false>},
    {"variancep", takeIntoSpread, giveSpread<false, false>},
};

} // namespace

void addAggregates(Store &store) {
    for (const Aggregate &aggregate : aggregates)
        if (sqlite3_create_function(store.handle(), aggregate.name, 1, SQLITE_UTF8 | SQLITE_DETERMINISTIC,
                                    nullptr, nullptr, aggregate.take, aggregate.give) != SQLITE_OK)
            throwPacked(sqlite3_errmsg(store.handle()));
}

} // namespace sqlserver
