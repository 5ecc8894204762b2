#pragma once

#include "platform/sqlserver/functions/settings.h"
#include "platform/sqlserver/store/function_call.h"

#include <span>

// The bodies behind the SQLite names of function_table.cpp, a source file for each topic. The binder has
// checked how many arguments there are and converted them.
namespace sqlserver {

class Catalog;
class Store;

// Adds a function that answers NULL, without being asked, when one of its arguments is NULL.
void addStrictFunction(Store &store, const char *name, FunctionBody body, bool pure = true);

struct StrictFunction {
    const char *name;
    void (*body)(FunctionCall &);
};
void addStrictFunctions(Store &store, std::span<const StrictFunction> functions);

inline qint64 integerOr(const FunctionCall &call, int argument, qint64 usual) {
    return argument < call.argumentCount() ? call.integer(argument) : usual;
}

void addAggregates(Store &store);
void addArithmetic(Store &store);
void addCatalogFunctions(Store &store, Catalog &catalog, const Settings &settings);
void addDateFunctions(Store &store, const Settings &settings);
void addNumberFunctions(Store &store);
void addPatternFunctions(Store &store);
void addSessionFunctions(Store &store, const Settings &settings);
void addTextFunctions(Store &store);

} // namespace sqlserver
