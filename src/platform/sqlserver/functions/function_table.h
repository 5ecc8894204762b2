#pragma once

#include "platform/sqlserver/functions/settings.h"
#include "platform/sqlserver/store/function_call.h"
#include "platform/sqlserver/value.h"

#include <span>
#include <vector>

namespace sqlserver {

class Catalog;
class Store;

// What the binder converts an argument to before the call.
enum class ArgumentKind {
    Any,     // as it is
    Text,    // a text stays of its type, anything else becomes varchar
    Integer, // int
    BigInteger,
    Real,    // float
    Numeric, // numeric, of its own precision
    Money,
    Moment,   // datetime
    Bytes,    // a binary stays of its type, anything else becomes varbinary
    DatePart, // a bare word, handed on as a text: DATEADD(day, ...)
};

struct FunctionTraits {
    int required = -1;     // how many arguments must be there; -1: all
    bool repeats = false;  // the last argument may come any number of times
    bool withType = false; // int(ado::Type) of the first argument follows as one more argument
    bool aggregate = false;
    bool pure = true; // false: may answer differently within one statement
};

// One way to call a function. Of several rows of one name the first holds whose first argument is of such a
// type without conversion, else the last one.
struct Function {
    const char16_t *name; // upper case
    std::vector<ArgumentKind> arguments;
    SqlType (*result)(std::span<const SqlType> arguments); // of the types after conversion
    const char *sqliteName;
    FunctionTraits traits = {};
};

std::span<const Function> findFunctions(QStringView name); // without regard to case; empty: unknown
std::span<const Function> allFunctions();

// Besides, the generator may call these by their SQLite names; they answer NULL when an argument is NULL:
//   check_range(x, type)           x, or ArithmeticOverflow when the type can't hold it (after native + - *)
//   divide_whole(a, b)             also for %: modulo_whole(a, b); DivideByZero
//   divide_real(a, b)
//   multiply_money(a, b), divide_money(a, b)
//   only_value(x)                  aggregate: the one value of a sub-select, SubqueryManyRows for a second
//   like(pattern, text [, escape]) what SQLite calls for LIKE, with the server's patterns

// Makes all functions known to the store's statements. Settings are read at each call.
void registerFunctions(Store &store, Catalog &catalog, const Settings &settings);

} // namespace sqlserver
