/*
 * Adds the server's functions to the store, group by group. A strict function is wrapped so that
 * its body runs only when no argument is NULL; otherwise the call is given no result. The
 * conversions hold the session's settings by reference, so a change shows in the next call, and
 * the settings must outlive the use of the functions.
 */
#include "platform/sqlserver/functions/convert.h"
#include "platform/sqlserver/functions/function_bodies.h"
#include "platform/sqlserver/functions/function_table.h"
#include "platform/sqlserver/store/store.h"

namespace sqlserver {

namespace {

// Both conversions take the value and the number of its type first, then these three for the
// target.
SqlType targetOf(const FunctionCall &call) {
    return {.type = ado::Type(call.integer(2)), .size = int(call.integer(3)), .scale = int(call.integer(4))};
}

void addConversions(Store &store, const Settings &settings) {
    addStrictFunction(store, "convert", [&settings](FunctionCall &call) {
        call.give(convert(call.value(0), numberedType(call.integer(1)), targetOf(call),
                          int(integerOr(call, 5, 0)), settings));
    });
    addStrictFunction(store, "convert_column", [&settings](FunctionCall &call) {
        call.give(convertForColumn(call.value(0), numberedType(call.integer(1)), targetOf(call), settings));
    });
}

} // namespace

void addStrictFunction(Store &store, const char *name, FunctionBody body, bool pure) {
    const auto unlessNull = [body = std::move(body)](FunctionCall &call) {
        if (!call.anyNull())
            body(call);
    };
    // -1 stands for any number of arguments, so a body with an optional one, such as the style of
    // convert, looks it up with a default.
    store.addFunction(name, -1, unlessNull, pure);
}

void addStrictFunctions(Store &store, std::span<const StrictFunction> functions) {
    for (const StrictFunction &function : functions)
        addStrictFunction(store, function.name, function.body);
}

void registerFunctions(Store &store, Catalog &catalog, const Settings &settings) {
    addAggregates(store);
    addArithmetic(store);
    addCatalogFunctions(store, catalog, settings);
    addConversions(store, settings);
    addDateFunctions(store, settings);
    addNumberFunctions(store);
    addPatternFunctions(store);
    addSessionFunctions(store, settings);
    addTextFunctions(store);
}

} // namespace sqlserver
