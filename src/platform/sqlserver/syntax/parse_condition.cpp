/*
 * Reads search conditions by recursive descent: OR terms are made of AND terms, these of
 * negations, and these of predicates built on arithmetic operands. A bracket does not tell whether
 * a condition or a value follows, so the methods return whichever they find. asCondition and
 * asValue then check it at the point where only one of the two fits.
 */
#include "platform/sqlserver/errors.h"
#include "platform/sqlserver/syntax/grammar.h"

namespace sqlserver::syntax {

namespace {

struct ComparisonSign {
    std::string_view sign;
    ComparisonOperator op;
};

// "!>" means the same as "<=", and "!<" the same as ">=".
constexpr ComparisonSign comparisonSigns[] = {
    {"=", ComparisonOperator::Equal},           {"<>", ComparisonOperator::NotEqual},
    {"!=", ComparisonOperator::NotEqual},       {"<", ComparisonOperator::Less},
    {"<=", ComparisonOperator::LessOrEqual},    {"!>", ComparisonOperator::LessOrEqual},
    {">", ComparisonOperator::Greater},         {">=", ComparisonOperator::GreaterOrEqual},
    {"!<", ComparisonOperator::GreaterOrEqual},
};

// The server also takes the two characters of a sign with blanks between them.
std::optional<ComparisonOperator> acceptComparison(TokenReader &reader) {
    if (!reader.sees(Token::Kind::Symbol))
        return {};
    // Signs split into two tokens come first. For "< =" the loop below would take "<" alone and
    // leave "=" in front of the right operand.
    for (const auto &[sign, op] : comparisonSigns)
        if (sign.size() == 2 && reader.accept(sign.substr(0, 1), sign.substr(1)))
            return op;
    for (const auto &[sign, op] : comparisonSigns)
        if (reader.accept(sign))
            return op;
    return {};
}

// A new kind of condition node must be added here, or asCondition refuses it and asValue lets it
// through as a value.
bool isCondition(const Expression &e) {
    return e.as<Comparison>() || e.as<Logical>() || e.as<Not>() || e.as<IsNull>() || e.as<Between>() ||
           e.as<Like>() || e.as<InList>() || e.as<InQuery>() || e.as<Exists>();
}

// "((a AND b) AND c) AND d", as filters grow, is one chain too.
void addTerm(Logical &chain, ExpressionPtr term) {
    const Logical *inner = term->as<Logical>();
    // A term with the other operator stays nested: "a OR (b AND c)" is a chain of two terms.
    if (!inner || inner->op != chain.op) {
        chain.terms.push_back(std::move(term));
        return;
    }
    for (ExpressionPtr &innerTerm : const_cast<Logical *>(inner)->terms)
        chain.terms.push_back(std::move(innerTerm));
}

} // namespace

ExpressionPtr Grammar::asCondition(ExpressionPtr expression) const {
    if (!isCondition(*expression))
        fail(Error::NotACondition, {nearestText()});
    return expression;
}

// Refuses "(a = 1) + 2", for example, and quotes "a = 1" in the error.
ExpressionPtr Grammar::asValue(ExpressionPtr expression) const {
    if (isCondition(*expression))
        fail(Error::SyntaxNear, {expression->source.in(text).toString()});
    return expression;
}

ExpressionPtr Grammar::condition() { return asCondition(logical(LogicalOperator::Or)); }

// One method serves both ranks. OR takes its terms from the AND rank, so "a OR b AND c" groups as
// "a OR (b AND c)".
ExpressionPtr Grammar::logical(LogicalOperator op) {
    const bool isOr = op == LogicalOperator::Or;
    const std::string_view word = isOr ? "OR" : "AND";
    const auto term = [&] { return isOr ? logical(LogicalOperator::And) : negation(); };

    const int begin = here();
    ExpressionPtr first = term();
    // A lone term goes back unchecked, so bracketed() can read "(1 + 2)" through here.
    if (!sees(word))
        return first;
    Logical chain{op};
    addTerm(chain, asCondition(std::move(first)));
    while (accept(word))
        addTerm(chain, asCondition(term()));
    return expressionSince(begin, std::move(chain));
}

ExpressionPtr Grammar::negation() {
    const int begin = here();
    if (!accept("NOT"))
        return predicate();
    const Level level(*this);
    return expressionSince(begin, Not{asCondition(negation())});
}

ExpressionPtr Grammar::predicate() {
    const int begin = here();
    if (accept("EXISTS"))
        return expressionSince(begin, Exists{bracketedSubquery()});

    ExpressionPtr left = arithmetic(false);
    if (const auto op = acceptComparison(*this))
        return comparison(begin, *op, asValue(std::move(left)));
    if (accept("IS")) {
        const bool negated = accept("NOT");
        expect("NULL");
        return expressionSince(begin, IsNull{asValue(std::move(left)), negated});
    }
    if (seesAny({"NOT", "IN", "BETWEEN", "LIKE"}))
        return membership(begin, asValue(std::move(left)));
    // Nothing followed the operand, which may be a value or a condition in brackets; the caller
    // checks which.
    return left;
}

ExpressionPtr Grammar::comparison(int begin, ComparisonOperator op, ExpressionPtr left) {
    if (!seesAny({"ANY", "SOME", "ALL"}))
        return expressionSince(begin, Comparison{op, std::move(left), value()});

    // "= ANY" means IN and "<> ALL" means NOT IN, so both become an InQuery and "all" serves as
    // its negated flag.
    const bool all = sees("ALL");
    if (op != (all ? ComparisonOperator::NotEqual : ComparisonOperator::Equal))
        unsupported("comparisons with ANY and ALL other than = ANY and <> ALL");
    take();
    return expressionSince(begin, InQuery{std::move(left), bracketedSubquery(), all});
}

ExpressionPtr Grammar::membership(int begin, ExpressionPtr left) {
    const bool negated = accept("NOT");
    // value() stops at AND. In "a BETWEEN 1 AND 2 AND b = 3" the first AND is taken here and the
    // second is left for logical().
    if (accept("BETWEEN")) {
        ExpressionPtr low = value();
        expect("AND");
        return expressionSince(begin, Between{std::move(left), std::move(low), value(), negated});
    }
    // Braces evaluate their members from left to right, so the pattern is read before ESCAPE is
    // looked for.
    if (accept("LIKE"))
        return expressionSince(begin,
                               Like{std::move(left), value(), accept("ESCAPE") ? value() : nullptr, negated});
    expect("IN");
    if (seesQuery(1))
        return expressionSince(begin, InQuery{std::move(left), bracketedSubquery(), negated});
    return expressionSince(begin, InList{std::move(left), bracketedListOf(&Grammar::value), negated});
}

} // namespace sqlserver::syntax
