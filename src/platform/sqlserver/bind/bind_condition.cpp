/*
 * Binds conditions into expressions of type Bit. Operands that are compared go through
 * comparable() together, so that they meet in one type before SQLite sees them, and LIKE brings
 * its operands to text instead. Negated forms are bound as the plain condition with NOT around it,
 * except IS NULL, which has its own word.
 */
#include "platform/sqlserver/bind/binder.h"

namespace sqlserver {

using namespace bound;

namespace {

constexpr SqlType truth{ado::Type::Bit};

// NOT leaves NULL as NULL, so a negated condition on an unknown value is still not true.
ExpressionPtr negatedIf(bool negated, ExpressionPtr condition) {
    return negated ? prefix("NOT ", truth, std::move(condition)) : condition;
}

ExpressionPtr condition(Kind kind, Expressions operands, QueryPtr query = nullptr) {
    return make({.kind = kind, .type = truth, .operands = std::move(operands), .query = std::move(query)});
}

} // namespace

ExpressionPtr Binder::bindNode(const syntax::Comparison &comparison) {
    constexpr const char *words[] = {"=", "<>", "<", "<=", ">", ">="}; // in the order of ComparisonOperator
    return infix(words[int(comparison.op)], truth,
                 comparable({bind(*comparison.left), bind(*comparison.right)}, settings));
}

ExpressionPtr Binder::bindNode(const syntax::Logical &logical) {
    // Programs add a term by putting all before it in parentheses: "((a OR b) OR c) OR d" is one chain.
    Expressions terms;
    const char *word = logical.op == syntax::LogicalOperator::And ? "AND" : "OR";
    for (const syntax::ExpressionPtr &written : logical.terms) {
        ExpressionPtr term = bind(*written);
        // Bound terms are already flat, so taking over one level of operands is enough. The chain
        // stays one level deep, where SQLite limits the depth of an expression. An AND within an
        // OR has another word and stays a single term.
        if (term->kind == Kind::Infix && term->word == word)
            terms.insert(terms.end(), term->operands.begin(), term->operands.end());
        else
            terms.push_back(std::move(term));
    }
    return infix(word, truth, std::move(terms));
}

ExpressionPtr Binder::bindNode(const syntax::Not &negation) {
    return negatedIf(true, bind(*negation.condition));
}

ExpressionPtr Binder::bindNode(const syntax::IsNull &test) {
    // IS gives true or false even for NULL, where = would give NULL.
    return infix(test.negated ? "IS NOT" : "IS", truth, {bind(*test.value), constant({}, {})});
}

ExpressionPtr Binder::bindNode(const syntax::Between &between) {
    Expressions operands = {bind(*between.value), bind(*between.low), bind(*between.high)};
    return negatedIf(between.negated, condition(Kind::Between, comparable(std::move(operands), settings)));
}

ExpressionPtr Binder::bindNode(const syntax::Like &like) {
    const ExpressionPtr value = asText(bind(*like.value));
    // SQLite's like() takes the pattern before the value, the reverse of how LIKE is written. The
    // escape character is added after spellAsStored(), which thus handles just these two.
    Expressions arguments = {asText(bind(*like.pattern)), value};
    spellAsStored(arguments);
    if (like.escape)
        arguments.push_back(asText(bind(*like.escape)));
    return negatedIf(like.negated, call("like", truth, std::move(arguments)));
}

ExpressionPtr Binder::bindNode(const syntax::InList &in) {
    const ExpressionPtr value = bind(*in.value);
    Expressions operands = bindAll(in.list);
    // The tested value is operand 0, and the list follows it.
    operands.insert(operands.begin(), value);
    return negatedIf(in.negated, condition(Kind::InList, comparable(std::move(operands), settings)));
}

ExpressionPtr Binder::bindNode(const syntax::InQuery &in) {
    const ExpressionPtr value = bind(*in.value);
    Query query = bindColumnQuery(*in.query);
    // This column serves only to ask comparable() for the common type. If it comes back changed,
    // the conversion is made inside the query, on the column itself, because the right side of IN
    // has no expression to convert.
    const ExpressionPtr member = columnOf(0, 0, query.columns.front());
    const Expressions pair = comparable({value, member}, settings);
    if (pair[1] != member)
        convertColumns(query, {pair[1]->type});
    return negatedIf(in.negated,
                     condition(Kind::InQuery, {pair[0]}, std::make_shared<Query>(std::move(query))));
}

ExpressionPtr Binder::bindNode(const syntax::Exists &exists) {
    // Unlike IN, EXISTS takes a query with any number of columns.
    return condition(Kind::Exists, {}, std::make_shared<Query>(bindQuery(*exists.query)));
}

} // namespace sqlserver
