/*
 * Turns syntax nodes into bound expressions: literals, variables, arithmetic, CASE, casts,
 * collations and scalar subqueries. bind() is the entry for every node and picks the bindNode()
 * overload by the node's type; these call bind() again for their operands, so operands are typed
 * before the node around them. unified() brings alternative results to one type. Chains of
 * operators share chainDepth, which measures how deep the arithmetic built so far is nested.
 */
#include "platform/sqlserver/bind/arithmetic.h"
#include "platform/sqlserver/bind/binder.h"
#include "platform/sqlserver/functions/convert.h"

#include <algorithm>

using namespace Qt::StringLiterals;

namespace sqlserver {

using namespace bound;
using ado::Type;

namespace {

ExpressionPtr valueOf(const Input &input) {
    return make({.kind = Kind::Input, .type = input.type, .number = input.slot});
}

// Whether only_value() can be put around the item where it stands. SQLite gives an aggregate to the query
// whose columns it reads, so the item has to read this one's.
bool takesOnlyValue(const Query &query, const Scope *around) {
    const Select &select = query.selects.front();
    // An aggregate makes one row of the whole select. Put directly into one of these, it would act
    // before DISTINCT or LIMIT, once per group, or on one part of a compound query.
    if (query.selects.size() > 1 || select.distinct || select.grouped || select.limit)
        return false;
    const ExpressionPtr &item = select.items.front();
    // An item that reads columns of the queries around could have its aggregate assigned to them.
    return !contains(item, [](const Expression &node) { return node.kind == Kind::Window; }) &&
           !(around && (around->isReadBy(item) || around->isOuterReadBy(item)));
}

} // namespace

Binder::Binder(Surroundings &surroundings, Plan &plan)
    : surroundings(surroundings), settings(surroundings.settings()), plan(plan), database(settings.database) {
}

ExpressionPtr Binder::bind(const syntax::Expression &expression) {
    return std::visit([this](const auto &node) { return bindNode(node); }, expression.node);
}

Expressions Binder::bindAll(const syntax::Expressions &expressions) {
    Expressions all;
    all.reserve(expressions.size());
    for (const syntax::ExpressionPtr &expression : expressions)
        all.push_back(bind(*expression));
    return all;
}

Input Binder::variable(const QString &name) {
    const std::optional<Input> input = surroundings.variable(name);
    if (!input)
        fail(Error::VariableNotDeclared, {name});
    return *input;
}

ExpressionPtr Binder::bindNode(const syntax::Literal &literal) {
    SqlType type = literal.type;
    if (literal.value.isNull())
        return constant({}, type);
    if (type.type == Type::Numeric) {
        const QByteArray digits = literal.value.toString().toLatin1();
        // The digits are kept as written beside the double, which can't hold every numeric
        // exactly.
        return make(
            {.type = type, .word = digits, .constant = Value::ofReal(digits.toDouble()), .nullable = false});
    }
    if (type.type == Type::Int)
        return integer(literal.value.toInt64());
    if (!isText(type.type))
        return constant(fromVariant(literal.value, type, settings), type);
    const QString &characters = literal.value.as<QString>();
    if (characters.isEmpty())
        type.size = 1; // 0 would say "without limit"
    return constant(Value::ofText(characters.toUtf8()), type);
}

ExpressionPtr Binder::bindNode(const syntax::ParameterMarker &marker) {
    return valueOf(surroundings.parameter(marker.index));
}

ExpressionPtr Binder::bindNode(const syntax::VariableName &name) { return valueOf(variable(name.name)); }

ExpressionPtr Binder::bindNode(const syntax::ColumnName &name) { return findColumn(scope, name); }

ExpressionPtr Binder::bindNode(const syntax::DefaultKeyword &) { fail(Error::KeywordNear, {u"DEFAULT"_s}); }

ExpressionPtr Binder::bindNode(const syntax::Unary &unary) { return operate(unary.op, bind(*unary.operand)); }

// In a loop, because sums have hundreds of terms.
ExpressionPtr Binder::bindNode(const syntax::Binary &binary) {
    // The operators are gathered from the last to the first by following the left operands, then
    // read backwards. For a - b + c the chain is +, -; `first` is a and the links are (-, b), (+,
    // c). Right operands are still bound by recursion.
    std::vector<const syntax::Binary *> chain;
    for (const syntax::Binary *link = &binary; link; link = link->left->as<syntax::Binary>())
        chain.push_back(link);
    // The depth of chains beside this one is set aside, so that binding the operands leaves the
    // depth of the deepest of them. operate() adds this chain's levels to that, and the larger of
    // both depths remains: nested chains add up, neighbours don't.
    const int depthBeside = std::exchange(chainDepth, 0);
    const ExpressionPtr first = bind(*chain.back()->left);
    std::vector<ChainLink> links;
    for (auto link = chain.rbegin(); link != chain.rend(); ++link)
        links.push_back({(*link)->op, bind(*(*link)->right)});
    ExpressionPtr result = operate(first, links, chainDepth, settings);
    chainDepth = std::max(chainDepth, depthBeside);
    return result;
}

Expressions Binder::unified(Expressions values) {
    const SqlType type = commonType(values);
    for (ExpressionPtr &value : values)
        value = converted(value, type, settings);
    return values;
}

ExpressionPtr Binder::bindNode(const syntax::Case &choice) {
    Expressions tests, results;
    if (choice.value)
        tests.push_back(bind(*choice.value));
    for (const syntax::Case::Branch &branch : choice.branches) {
        tests.push_back(bind(*branch.when));
        results.push_back(bind(*branch.then));
    }
    // A CASE without ELSE gives NULL. Adding it here makes `results` one longer than the branches
    // and lets it take part in the common type.
    results.push_back(choice.otherwise ? bind(*choice.otherwise) : constant({}, {}));
    results = unified(std::move(results));

    Expression result{.kind = choice.value ? Kind::CaseOf : Kind::Case,
                      .type = results.front()->type,
                      .nullable = std::ranges::any_of(results, &Expression::nullable)};
    if (choice.value) {
        // The value and all WHENs get one type together, so the value is converted once for all
        // comparisons.
        tests = comparable(std::move(tests), settings);
        result.operands.push_back(tests.front());
    }
    // With a value, tests[0] is that value and the WHENs start at 1. CASE x WHEN 1 THEN 'a' END
    // gives the operands x, 1, 'a', NULL.
    for (size_t i = 0; i < choice.branches.size(); ++i)
        result.operands.insert(result.operands.end(), {tests[choice.value ? i + 1 : i], results[i]});
    result.operands.push_back(results.back());
    return make(std::move(result));
}

ExpressionPtr Binder::bindNode(const syntax::Cast &conversion) {
    const ExpressionPtr value = bind(*conversion.value);
    const ExpressionPtr style =
        conversion.style ? converted(bind(*conversion.style), {Type::Int}, settings) : nullptr;
    return cast(value, conversion.type, style, settings);
}

// Of all the server's collations only one thing is told apart: whether the case of letters counts.
ExpressionPtr Binder::bindNode(const syntax::Collate &collate) {
    ExpressionPtr value = bind(*collate.value);
    const QString name = collate.collation.toUpper();
    // A collation that ignores case leaves the value as it is, and so does any collation on a
    // value that isn't text.
    if (!isText(value->type.type) || !(name.contains(u"_BIN") || name.contains(u"_CS")))
        return value;
    // SQLite's RTRIM tells upper from lower case but ignores spaces at the end.
    return make({.kind = Kind::Collated, .type = value->type, .word = "RTRIM", .operands = {value}});
}

Query Binder::bindColumnQuery(const syntax::Query &query) {
    Query bound = bindQuery(query);
    if (bound.columns.size() != 1)
        fail(Error::OneExpressionOnly);
    return bound;
}

ExpressionPtr Binder::bindNode(const syntax::ScalarQuery &scalar) {
    Query query = bindColumnQuery(*scalar.query);
    // SQLite takes the first row of a scalar subquery and ignores the rest. A query that may give
    // more rows therefore gets only_value() around its item; one that gives a single row doesn't
    // need it.
    if (query.selects.size() == 1 && query.selects.front().givesOneRow())
        return subquery(std::move(query));
    // Where the aggregate can't go into the query itself, the query becomes the source of a new
    // one, whose item reads just its column.
    if (!takesOnlyValue(query, scope))
        query = wrapped(std::move(query), newNumber());
    ExpressionPtr &item = query.selects.front().items.front();
    item = call("only_value", item->type, {item});
    return subquery(std::move(query));
}

} // namespace sqlserver
