/*
 * Reads values: operators by rank, then signs, then the single operands such as names, literals,
 * calls, CASE and casts. Each rank asks the tighter one for its operands and joins them from left
 * to right, and brackets lead back to the top through logical(). Since a bracket may hold a
 * condition, an operand is checked with asValue only once an operator or a caller needs a value.
 * Nodes carry the source range from their first token on, which is why most methods note here()
 * before they read.
 */
#include "platform/sqlserver/syntax/grammar.h"

namespace sqlserver::syntax {

namespace {

using Kind = Token::Kind;

struct OperatorSign {
    char16_t sign;
    BinaryOperator op;
    bool multiplying = false; // binds tighter; all others, the bit operators too, are of one rank
};

constexpr OperatorSign operatorSigns[] = {
    {u'+', BinaryOperator::Add},          {u'-', BinaryOperator::Subtract},
    {u'&', BinaryOperator::BitAnd},       {u'|', BinaryOperator::BitOr},
    {u'^', BinaryOperator::BitXor},       {u'*', BinaryOperator::Multiply, true},
    {u'/', BinaryOperator::Divide, true}, {u'%', BinaryOperator::Modulo, true},
};

// Of "+" with length 1, of "+=" with length 2.
const OperatorSign *operatorOf(const Token &token, int length) {
    if (token.kind != Kind::Symbol || token.written.size() != length)
        return nullptr;
    // Only the first character is compared, so with length 2 the sign "+=" finds the row of "+".
    for (const OperatorSign &row : operatorSigns)
        if (token.written.front() == row.sign)
            return &row;
    return nullptr;
}

bool seesCallWithoutBrackets(const TokenReader &reader) {
    return reader.seesAny({"CURRENT_TIMESTAMP", "CURRENT_USER", "SESSION_USER", "SYSTEM_USER", "USER"});
}

// LEFT and RIGHT also begin joins, so the bracket has to be there too.
bool seesReservedCall(const TokenReader &reader) {
    return reader.seesAny({"LEFT", "RIGHT", "COALESCE", "NULLIF"}) && reader.peek(1).is("(");
}

} // namespace

ExpressionPtr Grammar::value() { return asValue(arithmetic(false)); }

// Looks ahead without taking anything. The keywords and symbols must be kept in step with what
// unary() and primary() can start on.
bool Grammar::seesValue() const {
    if (sees(Kind::Keyword))
        return seesAny({"NULL", "CASE", "CONVERT"}) || seesReservedCall(*this) ||
               seesCallWithoutBrackets(*this);
    if (sees(Kind::Symbol))
        return seesAny({"(", "-", "+", "~", "?"});
    return !atEnd();
}

ExpressionPtr Grammar::valueOrDefault() {
    const int begin = here();
    return accept("DEFAULT") ? expressionSince(begin, DefaultKeyword{}) : value();
}

bool Grammar::seesAssignment(int ahead) const { return peek(ahead).is("=") || operatorOf(peek(ahead), 2); }

// What follows a target: "= value", or "+= value", which is read as "= target + (value)".
ExpressionPtr Grammar::assignedValue(int targetBegin, Expression::Node target) {
    const OperatorSign *sign = operatorOf(peek(), 2);
    if (!sign) {
        expect("=");
        // DEFAULT makes sense only for a column, so a variable as target does not get it.
        return std::holds_alternative<ColumnName>(target) ? valueOrDefault() : value();
    }
    // Built before the sign is taken, so that the range of the left side covers only the target.
    // The whole right side is one operand: "@a -= 1 + 2" becomes "@a - (1 + 2)".
    ExpressionPtr left = expressionSince(targetBegin, std::move(target));
    take();
    return expressionSince(targetBegin, Binary{sign->op, std::move(left), value()});
}

// With false this reads the looser rank and gets its operands from the tighter one, so "1 + 2 * 3"
// becomes "1 + (2 * 3)". The loop groups to the left: "7 - 2 - 1" is "(7 - 2) - 1", which is 4.
ExpressionPtr Grammar::arithmetic(bool multiplying) {
    const auto operand = [&] { return multiplying ? unary() : arithmetic(true); };
    const int begin = here();
    ExpressionPtr left = operand();
    for (;;) {
        const OperatorSign *sign = operatorOf(peek(), 1);
        // A sign of the other rank is left in place: after "2 * 3" in "2 * 3 + 1" the inner call
        // returns and the outer one takes the "+".
        if (!sign || sign->multiplying != multiplying)
            return left;
        take();
        left = expressionSince(begin, Binary{sign->op, asValue(std::move(left)), asValue(operand())});
    }
}

ExpressionPtr Grammar::unary() {
    // Brackets, CASE and the arguments of calls come back through here, so this Level covers their
    // nesting as well.
    const Level level(*this);
    const int begin = here();
    if (sees(Kind::Symbol) && seesAny({"-", "+", "~"})) {
        const UnaryOperator op = sees("-")   ? UnaryOperator::Minus
                                 : sees("+") ? UnaryOperator::Plus
                                             : UnaryOperator::BitNot;
        take();
        return expressionSince(begin, Unary{op, asValue(unary())});
    }
    ExpressionPtr operand = primary();
    // COLLATE belongs to the operand alone, inside a sign: "-a COLLATE c" is "-(a COLLATE c)".
    if (accept("COLLATE"))
        return expressionSince(begin, Collate{asValue(std::move(operand)), name()});
    return operand;
}

ExpressionPtr Grammar::primary() {
    const int begin = here();
    // Stands before the test for names, since CAST with a bracket would otherwise be read as an
    // ordinary call.
    if (sees("CONVERT") || (sees("CAST") && peek(1).is("(")))
        return cast();
    if (seesName())
        return columnOrCall();
    if (seesLiteral())
        return expressionSince(begin, literal());
    if (sees(Kind::Variable))
        return expressionSince(begin, VariableName{variable()});
    if (sees("("))
        return bracketed();
    // Markers are numbered in the order they are read, and only in a batch; in a module "?" ends
    // in unexpected().
    if (body == Body::Batch && accept("?"))
        return expressionSince(begin, ParameterMarker{parameters++});
    if (sees("CASE"))
        return caseExpression();
    if (seesReservedCall(*this))
        return expressionSince(begin, call({.name = take().content()}));
    if (seesCallWithoutBrackets(*this))
        return expressionSince(begin, FunctionCall{.name = {.name = take().content()}});
    unexpected();
}

ExpressionPtr Grammar::bracketed() {
    const int begin = here();
    if (seesQuery(1))
        return expressionSince(begin, ScalarQuery{bracketedSubquery()});
    take();
    // The brackets leave no node; the grouping lives on in the shape of the tree. A condition and
    // a value both pass.
    ExpressionPtr inner = logical(LogicalOperator::Or);
    expect(")");
    return inner;
}

ExpressionPtr Grammar::caseExpression() {
    const int begin = take().begin;
    Case node;
    if (!sees("WHEN"))
        node.value = value();
    do {
        expect("WHEN");
        // "CASE x WHEN 1" compares x with values, while "CASE WHEN x = 1" tests conditions. The
        // form chosen at the start holds for all branches.
        ExpressionPtr when = node.value ? value() : condition();
        expect("THEN");
        node.branches.push_back({std::move(when), value()});
    } while (sees("WHEN"));
    if (accept("ELSE"))
        node.otherwise = value();
    expect("END");
    return expressionSince(begin, std::move(node));
}

ExpressionPtr Grammar::cast() {
    // Handed to type() for a type written without a length: in a cast "varchar" means varchar(30).
    constexpr int defaultSize = 30;
    const bool typeFirst = sees("CONVERT");
    const int begin = take().begin;
    expect("(");
    Cast node;
    if (typeFirst) {
        node.type = type(defaultSize);
        expect(",");
        node.value = value();
        if (accept(","))
            node.style = value();
    } else {
        node.value = value();
        expect("AS");
        node.type = type(defaultSize);
    }
    expect(")");
    return expressionSince(begin, std::move(node));
}

ExpressionPtr Grammar::columnOrCall() {
    const int begin = here();
    // The name is read just once and the bracket after it decides: at most three parts for a
    // function, four for a column.
    std::vector<QString> parts = nameParts();
    if (sees("("))
        return expressionSince(begin, call(objectNameOf(std::move(parts))));
    return expressionSince(begin, columnNameOf(std::move(parts)));
}

FunctionCall Grammar::call(ObjectName function) {
    FunctionCall node{.name = std::move(function)};
    expect("(");
    if (accept("*")) {
        // IIF is the one call whose first argument is a condition, which value() would refuse.
        node.allRows = true;
    } else if (node.name.schema.isEmpty() && node.name.name.compare(u"IIF", Qt::CaseInsensitive) == 0) {
        node.arguments.push_back(condition());
        while (accept(","))
            node.arguments.push_back(value());
    } else if (!sees(")")) {
        node.distinct = !accept("ALL") && accept("DISTINCT");
        // A function with a schema is a user's own, and its arguments may be the word DEFAULT.
        node.arguments = listOf(node.name.schema.isEmpty() ? &Grammar::value : &Grammar::valueOrDefault);
    }
    expect(")");
    if (accept("OVER"))
        node.over = std::make_unique<Window>(window());
    return node;
}

// Both parts may be missing: "OVER ()" gives an empty Window.
Window Grammar::window() {
    Window node;
    expect("(");
    if (accept("PARTITION", "BY"))
        node.partitionBy = listOf(&Grammar::value);
    if (accept("ORDER", "BY"))
        node.orderBy = listOf(&Grammar::orderItem);
    expect(")");
    return node;
}

} // namespace sqlserver::syntax
