/*
 * Binds function calls other than the aggregates and rankings it hands on. bindNode() sends a name
 * with a schema or database to bindUserFunction() and looks up a bare name among the built-in
 * functions, so a user function is found only by its qualified name. bindBuiltIn() picks one of a
 * function's ways by the type of the first argument, then converts every argument to the kind that
 * way declares. bindChoice() handles the functions whose result type depends on how their
 * arguments compare or combine.
 */
#include "platform/sqlserver/bind/binder.h"
#include "platform/sqlserver/catalog/type_facts.h"
#include "platform/sqlserver/functions/function_table.h"

#include <algorithm>

using namespace Qt::StringLiterals;

namespace sqlserver {

using namespace bound;
using ado::Type;

namespace {

// Marks a function without upper limit; checkArgumentCount() then names only the least count in
// its error.
constexpr int anyNumber = std::numeric_limits<int>::max();
constexpr int mostArguments = 100; // SQLite takes 127
constexpr int longestNumberText = 41;

bool isOneOf(const QString &name, std::initializer_list<QStringView> names) {
    return std::ranges::find(names, name) != names.end();
}

// Decides which way of a function fits an argument. BigInteger accepts the smaller whole types
// too, so a way for Integer has to come before it to be chosen. Kinds not named here accept every
// type.
bool isOfKind(Type type, ArgumentKind kind) {
    switch (kind) {
    case ArgumentKind::Text:
        return isText(type);
    case ArgumentKind::Integer:
        return isWhole(type) && type != Type::BigInt;
    case ArgumentKind::BigInteger:
        return isWhole(type);
    case ArgumentKind::Real:
        return isFloating(type);
    case ArgumentKind::Numeric:
        return type == Type::Numeric;
    case ArgumentKind::Money:
        return isMoney(type);
    case ArgumentKind::Moment:
        return isMoment(type);
    case ArgumentKind::Bytes:
        return isBinary(type);
    default:
        return true;
    }
}

// Gives the type an argument is converted to once its way is chosen. The argument may be of
// another kind, because the last way also takes what fits none.
SqlType typeFor(const Expression &argument, ArgumentKind kind) {
    const SqlType &type = argument.type;
    switch (kind) {
    case ArgumentKind::Text:
        // Text keeps its own type. A binary value becomes a varchar of its own size, and anything
        // else a varchar long enough for a number.
        return isText(type.type)
                   ? type
                   : varying(Type::VarChar, isBinary(type.type) ? type.size : longestNumberText);
    case ArgumentKind::Integer:
        return {Type::Int};
    case ArgumentKind::BigInteger: // CEILING of an int is an int
        return {isOfKind(type.type, ArgumentKind::Integer) ? Type::Int : Type::BigInt};
    case ArgumentKind::Real:
        return {Type::Float};
    case ArgumentKind::Numeric:
        return asNumeric(argument);
    case ArgumentKind::Money:
        return {Type::Money};
    case ArgumentKind::Moment:
        return {Type::DateTime};
    case ArgumentKind::Bytes:
        return isBinary(type.type) ? type : SqlType{Type::VarBinaryMax};
    default:
        return definite(type);
    }
}

// The parser sees the word in DATEADD(day, ...) as a column name. Binding it would look for a
// column "day", so it is turned into lower-case text instead; a word with a table in front is
// refused.
ExpressionPtr datePart(const syntax::FunctionCall &call) {
    const auto *word = call.arguments.front()->as<syntax::ColumnName>();
    if (!word || !word->table.isEmpty())
        fail(Error::InvalidParameter, {u"1"_s, call.name.name.toLower()});
    return text(word->name.toLower());
}

// For a function that joins its arguments, so that some of them may be joined first.
ExpressionPtr callInGroups(const char *function, const SqlType &type, Expressions arguments) {
    // Each turn puts the first 100 arguments into one call that takes the first place, which
    // removes 99: 250 become 151, then 52, and these go into the outer call. Their order from left
    // to right is kept, which COALESCE depends on.
    while (std::ssize(arguments) > mostArguments) {
        const auto end = arguments.begin() + mostArguments;
        arguments.front() = call(function, type, {arguments.begin(), end});
        arguments.erase(arguments.begin() + 1, end);
    }
    return call(function, type, std::move(arguments));
}

} // namespace

void Binder::checkArgumentCount(const syntax::FunctionCall &call, int least, int most) {
    const qsizetype count = std::ssize(call.arguments);
    // COUNT(*) never comes here, so a star is wrong for whoever asks.
    if (call.allRows)
        fail(Error::SyntaxNear, {u"*"_s});
    if (count >= least && count <= most)
        return;
    const QString name = call.name.name.toLower();
    if (least == most || most == anyNumber)
        fail(Error::ArgumentCount, {name, QString::number(least)});
    fail(Error::ArgumentRange, {name, QString::number(least), QString::number(most)});
}

ExpressionPtr Binder::asText(const ExpressionPtr &value) {
    return converted(value, typeFor(*value, ArgumentKind::Text), settings);
}

ExpressionPtr Binder::bindNode(const syntax::FunctionCall &call) {
    if (!call.name.schema.isEmpty() || !call.name.database.isEmpty())
        return bindUserFunction(call);
    const QString name = call.name.name.toUpper();
    // Aggregates and rankings come first because they accept OVER or DISTINCT. After them, these
    // words are refused unless the table marks the function as an aggregate.
    if (isOneOf(name, {u"COUNT", u"COUNT_BIG", u"SUM", u"AVG", u"MIN", u"MAX"}))
        return bindAggregate(name, call);
    if (isOneOf(name, {u"ROW_NUMBER", u"RANK", u"DENSE_RANK", u"NTILE"}))
        return bindRanking(name, call);
    const std::span<const Function> ways = findFunctions(name);
    if ((call.over || call.distinct) && (ways.empty() || !ways.front().traits.aggregate))
        fail(Error::KeywordNear, {call.over ? u"OVER"_s : u"DISTINCT"_s});
    if (!ways.empty())
        return bindBuiltIn(ways, call);
    if (isOneOf(name, {u"ISNULL", u"COALESCE", u"NULLIF", u"IIF"}))
        return bindChoice(name, call);
    if (name != u"SCOPE_IDENTITY")
        fail(Error::UnknownFunction, {call.name.name});
    checkArgumentCount(call, 0, 0);
    // SCOPE_IDENTITY() is read like a variable of that name, which the surroundings have to
    // supply.
    return bindNode(syntax::VariableName{name});
}

ExpressionPtr Binder::bindChoice(const QString &name, const syntax::FunctionCall &call) {
    const int count = name == u"IIF" ? 3 : 2;
    checkArgumentCount(call, count, name == u"COALESCE" ? anyNumber : count);
    Expressions values = bindAll(call.arguments);
    if (name == u"IIF") {
        // The condition stays out of the common type; only the two results are brought together.
        const Expressions results = unified({values[1], values[2]});
        return make(
            {.kind = Kind::Case, .type = results[0]->type, .operands = {values[0], results[0], results[1]}});
    }
    if (name == u"NULLIF") {
        const SqlType type = values[0]->type;
        const Expressions pair = comparable(values, settings);
        // The result must have the first argument's type. If comparing needed a conversion of that
        // argument, nullif() would return the converted value, so a CASE compares the converted
        // pair and returns the argument as it was.
        if (pair[0]->type == type)
            return bound::call("nullif", type, pair);
        return make({.kind = Kind::CaseOf,
                     .type = type,
                     .operands = {pair[0], pair[1], constant({}, type), values[0]}});
    }
    // ISNULL keeps the type of its first argument, COALESCE looks at all.
    if (name == u"ISNULL" && values[0]->type.type != Type::Unknown)
        values[1] = converted(values[1], values[0]->type, settings);
    else
        values = unified(std::move(values));
    Expression result = *callInGroups("coalesce", values[0]->type, values);
    // One argument that can't be NULL is enough to make the result not NULL. `values` was passed
    // as a copy above because it is still needed here.
    result.nullable = std::ranges::all_of(values, &Expression::nullable);
    return make(std::move(result));
}

ExpressionPtr Binder::bindBuiltIn(std::span<const Function> ways, const syntax::FunctionCall &call) {
    // The last way stands for the function as a whole: the number of arguments and the place of a
    // date part are read from it before any argument is bound.
    const Function &last = ways.back();
    const int declared = int(last.arguments.size());
    checkArgumentCount(call, last.traits.required < 0 ? declared : last.traits.required,
                       last.traits.repeats ? anyNumber : declared);
    Expressions arguments;
    for (const syntax::ExpressionPtr &argument : call.arguments) {
        const bool word = arguments.empty() && last.arguments.front() == ArgumentKind::DatePart;
        arguments.push_back(word ? datePart(call) : bind(*argument));
    }
    // The search ends before the last way and returns that one if no earlier way fits. Without
    // arguments the first way is taken.
    const Function &function = *std::find_if(ways.begin(), ways.end() - 1, [&](const Function &way) {
        return arguments.empty() || isOfKind(arguments.front()->type.type, way.arguments.front());
    });

    std::vector<SqlType> types;
    for (ExpressionPtr &argument : arguments) {
        // `types` grows with each argument and so gives its position. Arguments beyond the
        // declared ones use the last kind: with two kinds, the fourth argument has position 3 and
        // takes kind 1.
        const ArgumentKind kind = function.arguments[std::min(types.size(), function.arguments.size() - 1)];
        argument = converted(argument, typeFor(*argument, kind), settings);
        types.push_back(argument->type);
    }
    // Tells the SQLite function the type of the first argument after its conversion. It is added
    // after `types` is filled, so result() doesn't see it.
    if (function.traits.withType)
        arguments.push_back(integer(int(types.front().type)));
    if (function.traits.aggregate)
        return aggregate(function.sqliteName, function.result(types), std::move(arguments), call);
    const SqlType result = function.result(types);
    // The power of a numeric has the decimals of its base: POWER(2.0, 0.5) is 1.4.
    if (result.type == Type::Numeric && qstrcmp(function.sqliteName, "power_real") == 0)
        return converted(bound::call(function.sqliteName, {Type::Float}, std::move(arguments)),
                         {Type::Numeric, mostDigits, result.scale}, settings);
    return callInGroups(function.sqliteName, result, std::move(arguments));
}

ExpressionPtr Binder::bindUserFunction(const syntax::FunctionCall &call) {
    const ObjectName name = resolve(call.name);
    const QString shown = dotted({call.name.database, call.name.schema, call.name.name});
    const std::optional<UserFunction> function = surroundings.function(name);
    if (!function)
        fail(Error::UnknownUserFunction, {shown.section(u'.', 0, 0), shown});
    // Parameters with a default can't be left out; the call has to write DEFAULT for them.
    if (call.arguments.size() != function->parameters.size())
        fail(call.arguments.size() < function->parameters.size() ? Error::TooFewArguments
                                                                 : Error::TooManyArguments,
             {shown});
    dependOn(name.database);
    plan.callsFunctions = true;

    // SQLite has one function, call_function, for all user functions; the id in front tells it
    // which to run.
    Expressions arguments = {integer(function->id)};
    for (size_t i = 0; i < call.arguments.size(); ++i) {
        const UserFunction::Parameter &parameter = function->parameters[i];
        const syntax::Expression *given = call.arguments[i].get();
        // DEFAULT must be replaced before binding, since bindNode() refuses the keyword. A
        // parameter without a default value gets NULL.
        if (given->as<syntax::DefaultKeyword>())
            given = parameter.defaultValue;
        arguments.push_back(converted(given ? bind(*given) : constant({}, {}), parameter.type, settings));
    }
    return bound::call("call_function", function->returns, std::move(arguments));
}

} // namespace sqlserver
