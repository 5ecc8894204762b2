/*
 * Translates the server's arithmetic into expressions that SQLite can evaluate. For two operands,
 * operate() finds their common type and hands them to the function for that kind of type, which
 * converts them, refuses operators the type lacks, and builds an infix expression or a call to a
 * helper function. finished() wraps a result in a check of range or a rounding, and unfinished()
 * takes that off again when the result becomes an operand, so that a chain is checked once, at its
 * outside. Long chains have an overload of their own that limits how deep the tree grows.
 */
#include "platform/sqlserver/bind/arithmetic.h"

#include "platform/sqlserver/bind/conversions.h"
#include "platform/sqlserver/catalog/type_facts.h"
#include "platform/sqlserver/errors.h"

#include <algorithm>

using namespace Qt::StringLiterals;

namespace sqlserver {

using namespace bound;
using ado::Type;
using enum syntax::BinaryOperator;

namespace {

struct Spelling {
    const char *word;     // SQLite's
    const char16_t *name; // in messages
};
// In the order of BinaryOperator.
constexpr Spelling spellings[] = {{"+", u"add"},    {"-", u"subtract"}, {"*", u"multiply"}, {"/", u"divide"},
                                  {"%", u"modulo"}, {"&", u"'&'"},      {"|", u"'|'"},      {"", u"'^'"}};

// The operator's number is the index into spellings, so that table must keep the order of the
// enumeration.
struct Operation {
    syntax::BinaryOperator op;
    ExpressionPtr left, right;
    const Settings &settings;

    const char *word() const { return spellings[int(op)].word; }
    QString name() const { return QString::fromUtf16(spellings[int(op)].name); }
    [[noreturn]] void refuse() const {
        // With equal types the operator itself is at fault and one type is named; otherwise the
        // message names both.
        if (left->type.type == right->type.type)
            fail(Error::InvalidOperand, {nameOf(left->type), name()});
        fail(Error::IncompatibleOperands, {nameOf(left->type), nameOf(right->type), name()});
    }
    Expressions as(const SqlType &type) const {
        return {converted(left, type, settings), converted(right, type, settings)};
    }
};

// Turns (a + b) + c into one check around a + b + c, instead of a check around each sum.
ExpressionPtr chained(const char *word, const SqlType &type, const Expressions &operands) {
    return finished(infix(word, type, {unfinished(operands[0]), unfinished(operands[1])}));
}

// SQLite answers NULL for a division by zero, so it divides only by what can't be zero.
ExpressionPtr divided(const char *word, const char *function, const SqlType &type, Expressions operands) {
    const Expression &divisor = *operands[1];
    // x / 2 stays a plain division, while x / y and x / -2 go through the function. A whole number
    // divided by a positive constant can't leave its range, so the plain form needs no check; the
    // lowest number divided by -1 would.
    if (divisor.kind == Kind::Constant && (divisor.constant.integer > 0 || divisor.constant.real > 0))
        return infix(word, type, std::move(operands));
    return call(function, type, std::move(operands));
}

ExpressionPtr joined(const Operation &operation, Type common) {
    if (operation.op != Add)
        operation.refuse();
    int size = 0;
    bool unlimited = false;
    Expressions parts = {operation.left, operation.right};
    for (ExpressionPtr &part : parts) {
        // The sizes add up, each counting at least 1: 10 and 20 give 30. The sum is capped at 4000
        // for wide text and 8000 otherwise, and one unlimited part makes the result unlimited.
        size += std::max(part->type.size, 1);
        unlimited = unlimited || (part->type.type != Type::Unknown && isUnlimited(part->type));
        if (!comparesAs(part->type, {common}))
            part = converted(part, varying(common, 0), operation.settings);
        // SQLite's || yields text even for blobs, so binary results are cast back below. An inner
        // cast is dropped here, which leaves a chain with a single cast around it.
        if (part->kind == Kind::Cast && part->word == "BLOB")
            part = ExpressionPtr(part->operands[0]);
    }
    const SqlType type = varying(common, unlimited ? 0 : std::min(size, isWideText(common) ? 4000 : 8000));
    ExpressionPtr result = infix("||", type, std::move(parts));
    if (isText(common))
        return result;
    return make({.kind = Kind::Cast, .type = type, .word = "BLOB", .operands = {std::move(result)}});
}

ExpressionPtr onBits(const Operation &operation, const SqlType &type) {
    if (!isWhole(type.type))
        operation.refuse();
    // SQLite has no operator for exclusive or, hence the function and the empty word in spellings.
    // Bitwise results stay within the operands' type, so no check of range follows.
    return operation.op == BitXor ? call("bit_xor", type, operation.as(type))
                                  : infix(operation.word(), type, operation.as(type));
}

ExpressionPtr onWholes(const Operation &operation, const SqlType &type) {
    if (type.type == Type::Bit)
        operation.refuse();
    if (operation.op == Divide || operation.op == Modulo)
        return divided(operation.word(), operation.op == Divide ? "divide_whole" : "modulo_whole", type,
                       operation.as(type));
    return chained(operation.word(), type, operation.as(type));
}

ExpressionPtr onMoney(const Operation &operation, const SqlType &type) {
    switch (operation.op) {
    case Multiply:
        // With a whole number on either side both operands are multiplied as they are, without
        // conversion to the common type. Otherwise multiply_money gets both converted.
        if (isWhole(operation.left->type.type) || isWhole(operation.right->type.type))
            return chained("*", type, {operation.left, operation.right});
        return call("multiply_money", type, operation.as(type));
    case Divide:
        return call("divide_money", type, operation.as(type));
    case Modulo:
        return divided("%", "modulo_whole", type, operation.as(type));
    default:
        return chained(operation.word(), type, operation.as(type));
    }
}

ExpressionPtr onFloats(const Operation &operation, const SqlType &type) {
    if (operation.op == Modulo)
        operation.refuse();
    if (operation.op == Divide)
        return divided("/", "divide_real", type, operation.as(type));
    return infix(operation.word(), type, operation.as(type));
}

// Precision and scale by the server's rules. Beyond 38 digits the fraction gives way, down to six places.
SqlType numericResult(syntax::BinaryOperator op, const SqlType &a, const SqlType &b) {
    constexpr int leastScale = 6;
    // Digits before the point are counted apart from the scale. Adding (10,2) and (8,4) needs 8 +
    // 1 digits before it and 4 after, so the result is (13,4). Dividing (10,2) by (5,0) gives 8
    // before and 2 + 5 + 1 = 8 after, so (16,8).
    const int wholeA = a.size - a.scale, wholeB = b.size - b.scale;
    int whole = std::max(wholeA, wholeB) + 1, scale = std::max(a.scale, b.scale);
    if (op == Multiply) {
        whole = wholeA + wholeB + 1;
        scale = a.scale + b.scale;
    } else if (op == Divide) {
        whole = wholeA + b.scale;
        scale = std::max(leastScale, a.scale + b.size + 1);
    } else if (op == Modulo) {
        whole = std::min(wholeA, wholeB);
    }
    // Multiplying (30,10) by itself asks for 41 + 20 digits: the scale drops to 6 and the size is
    // clamped, giving (38,6). A scale that is already below six is kept.
    if (whole + scale > mostDigits)
        scale = std::min(scale, std::max(leastScale, mostDigits - whole));
    return {Type::Numeric, std::clamp(whole + scale, 1, mostDigits), scale};
}

ExpressionPtr onNumerics(const Operation &operation, const SqlType &common) {
    Expressions operands = {operation.left, operation.right};
    for (ExpressionPtr &operand : operands) {
        const Type type = operand->type.type;
        const bool number = type == Type::Numeric || isWhole(type) || isMoney(type);
        // Numbers keep a precision of their own instead of taking the common one, because
        // numericResult works out the result from each operand's size and scale.
        operand = converted(operand, number ? asNumeric(*operand) : common, operation.settings);
    }
    const SqlType type = numericResult(operation.op, operands[0]->type, operands[1]->type);
    if (operation.op == Divide)
        return call("cut_to_scale", type, {divided("/", "divide_real", type, operands), integer(type.scale)});
    if (operation.op == Modulo)
        return call("modulo_numeric", type, {operands[0], operands[1], integer(type.scale)});
    if (operation.op == Multiply)
        return chained("*", type, operands);
    // A subtraction is the addition of the negated term, so add_numerics serves both. Inner
    // roundings are taken off and one is put around the whole.
    const ExpressionPtr &term = unfinished(operands[1]);
    return finished(call("add_numerics", type,
                         {unfinished(operands[0]), operation.op == Add ? term : prefix("-", type, term)}));
}

ExpressionPtr onMoments(const Operation &operation, const SqlType &type) {
    if (operation.op != Add && operation.op != Subtract)
        operation.refuse();
    return chained(operation.word(), type, operation.as(type));
}

ExpressionPtr negated(const ExpressionPtr &operand, const SqlType &type) {
    // The lowest 64-bit number has no positive counterpart, so it isn't negated here but left to
    // SQLite.
    const bool overflows = operand->constant.integer == std::numeric_limits<qint64>::min();
    if (operand->kind != Kind::Constant || overflows)
        return prefix("-", type, operand);
    Expression result = *operand;
    result.type = type;
    result.constant.integer = -result.constant.integer;
    result.constant.real = 0 - result.constant.real; // never -0
    // The constant's written form has to follow its value: 12.50 becomes -12.50, and a second
    // minus restores 12.50.
    if (!result.word.isEmpty())
        result.word = result.word.startsWith('-') ? result.word.mid(1) : '-' + result.word;
    return make(std::move(result));
}

} // namespace

ExpressionPtr operate(syntax::UnaryOperator op, const ExpressionPtr &operand) {
    const SqlType type = definite(operand->type);
    if (op == syntax::UnaryOperator::Plus)
        return operand;
    if (op == syntax::UnaryOperator::Minus) {
        if (type.type == Type::Bit || isText(type.type) || isBinary(type.type) || isMoment(type.type))
            fail(Error::InvalidOperand, {nameOf(type), u"minus"_s});
        // A TinyInt holds 0 to 255, so its negative needs the next larger type.
        return negated(operand, type.type == Type::TinyInt ? SqlType{Type::SmallInt} : type);
    }
    if (!isWhole(type.type))
        fail(Error::InvalidOperand, {nameOf(type), u"'~'"_s});
    if (type.type == Type::Bit || type.type == Type::TinyInt) // these have no sign
        return infix("-", type, {integer(type.type == Type::Bit ? 1 : 255), operand});
    return prefix("~", type, operand);
}

ExpressionPtr operate(syntax::BinaryOperator op, const ExpressionPtr &left, const ExpressionPtr &right,
                      const Settings &settings) {
    const Operation operation{op, left, right, settings};
    const SqlType type = definite(commonType({left, right}));
    // Bit operators come first, so that onBits can refuse them for types that aren't whole, such
    // as money or floats.
    if (op == BitAnd || op == BitOr || op == BitXor)
        return onBits(operation, type);
    if (isWhole(type.type))
        return onWholes(operation, type);
    if (isMoney(type.type))
        return onMoney(operation, type);
    if (isFloating(type.type))
        return onFloats(operation, type);
    if (isMoment(type.type))
        return onMoments(operation, type);
    if (type.type == Type::Numeric)
        return onNumerics(operation, type);
    return joined(operation, type.type);
}

// A sum of thousands stays flat enough because its terms are added in groups, where they are of one kind and
// so need no conversion that depends on the order.
ExpressionPtr operate(ExpressionPtr first, std::span<const ChainLink> links, int &depth,
                      const Settings &settings) {
    constexpr int deepest = 900, longestUngrouped = 200, groupSize = 50;
    const bool grouped = links.size() > longestUngrouped;
    ExpressionPtr result = std::move(first);
    // Only additions may be regrouped, as a - b + c is not a - (b + c). Kinds of text may mix,
    // other types must equal that of the sum so far.
    const auto addsItsLike = [&](const ChainLink &link) {
        const Type sum = result->type.type, term = link.operand->type.type;
        return link.op == Add && (term == sum || (isText(term) && isText(sum)));
    };
    // Sets aside the height of one group. With 1000 like terms the count is 50 + 20 groups = 70,
    // while one level for each term would exceed the limit. The count goes back to the caller
    // through the reference.
    depth += grouped ? groupSize : 0;
    for (auto link = links.begin(); link != links.end();) {
        if (++depth > deepest)
            fail(Error::NestedTooDeeply);
        const ChainLink &head = *link++;
        ExpressionPtr group = head.operand;
        if (grouped && addsItsLike(head))
            for (int size = 1; size < groupSize && link != links.end() && addsItsLike(*link); ++size)
                group = operate(Add, group, (link++)->operand, settings);
        result = operate(head.op, result, group, settings);
    }
    return result;
}

ExpressionPtr finished(const ExpressionPtr &computed) {
    const SqlType &type = computed->type;
    // Floats have neither a fixed scale nor a check of range, so they pass unchanged.
    if (isFloating(type.type))
        return computed;
    if (type.type == Type::Numeric)
        return call("round_to_scale", type, {computed, integer(type.scale)});
    return call("check_range", type, {computed, integer(int(type.type))});
}

// Takes off one layer, and only these two calls; the cut_to_scale of a quotient stays. The result
// refers into value, which has to outlive it.
const ExpressionPtr &unfinished(const ExpressionPtr &value) {
    const bool last =
        value->kind == Kind::Call && (value->word == "check_range" || value->word == "round_to_scale");
    return last ? value->operands[0] : value;
}

} // namespace sqlserver
