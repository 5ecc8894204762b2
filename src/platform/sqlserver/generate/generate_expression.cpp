/*
 * Writes a bound expression tree as SQLite text. write() compares how tightly an expression binds,
 * its level, with what its place needs and adds parentheses where it binds less; writeBare() then
 * writes the expression itself and comes back to write() for its operands. Long chains are
 * grouped, and nested sums and CASE lists unrolled, so that the text stays within the depth SQLite
 * accepts. Inputs are numbered as they are met, and their slots are gathered beside the text.
 */
#include "platform/sqlserver/bind/compile.h"
#include "platform/sqlserver/generate/sql_writer.h"

#include <algorithm>
#include <charconv>
#include <cmath>

namespace sqlserver {

using namespace bound;

namespace {

// SQLite makes a tree as deep as a chain is long, and refuses one deeper than 1000.
constexpr size_t longestChain = 100;

// Each infix word needs a row here, since the result of the search is used without asking whether
// anything was found.
SqlWriter::Level levelOfInfix(const QByteArray &word) {
    using enum SqlWriter::Level;
    static constexpr std::pair<const char *, SqlWriter::Level> levels[] = {
        {"=", Equality},  {"AND", And},   {"+", Sum},           {"OR", Or},   {"<>", Equality},
        {"IS", Equality}, {"<", Order},   {"<=", Order},        {">", Order}, {">=", Order},
        {"&", Bits},      {"|", Bits},    {"-", Sum},           {"||", Join}, {"*", Product},
        {"/", Product},   {"%", Product}, {"IS NOT", Equality},
    };
    return std::ranges::find_if(levels, [&](const auto &row) { return word == row.first; })->second;
}

SqlWriter::Level levelOf(const Expression &expression) {
    switch (expression.kind) {
    case Kind::Constant:
        // A negative constant begins with a minus sign and so binds like one; signbit also holds
        // for minus zero.
        return expression.constant.integer < 0 || std::signbit(expression.constant.real) ? SqlWriter::Sign
                                                                                         : SqlWriter::Atom;
    case Kind::Prefix:
        return expression.word == "NOT " ? SqlWriter::Not : SqlWriter::Sign;
    case Kind::Infix:
        return levelOfInfix(expression.word);
    case Kind::Between:
    case Kind::InList:
    case Kind::InQuery:
        return SqlWriter::Equality;
    case Kind::Collated:
        return SqlWriter::Collate;
    default:
        return SqlWriter::Atom;
    }
}

// A sum goes on in the arguments of one call: SQLite's parser would end after some thirty calls within each
// other.
Expressions termsOf(const Expression &sum) {
    // add_numerics(add_numerics(a, b), c) starts as {inner call, c} and becomes {a, b, c}. At
    // longestChain terms the unrolling stops; a call still in first place is unrolled in its turn
    // when it is written.
    Expressions terms = sum.operands;
    while (terms.size() < longestChain && terms[0]->kind == Kind::Call && terms[0]->word == sum.word) {
        // Held here because its place in terms is overwritten next.
        const ExpressionPtr inner = terms[0];
        terms[0] = inner->operands[1];
        terms.insert(terms.begin(), inner->operands[0]);
    }
    return terms;
}

// With more digits than a double has: from the shortest form SQLite now and then reads the neighbour.
QByteArray realLiteral(double value) {
    // The ".0" keeps a whole number real: SQLite would take a bare 3 as an integer and divide it
    // as one.
    if (value == std::trunc(value) && std::abs(value) < 1e15)
        return QByteArray::number(qint64(value)) + ".0";
    char digits[40];
    const auto end = std::to_chars(digits, std::end(digits), value, std::chars_format::scientific, 18).ptr;
    return {digits, end - digits};
}

} // namespace

QByteArray sqliteLiteral(const Value &value) {
    switch (value.kind) {
    case Value::Kind::Null:
        break;
    case Value::Kind::Integer:
        return QByteArray::number(value.integer);
    case Value::Kind::Real:
        return realLiteral(value.real);
    case Value::Kind::Text:
        if (value.bytes.contains('\0')) // would end the statement
            return "CAST(x'" + value.bytes.toHex() + "' AS TEXT)";
        // A quote inside is doubled: it's becomes 'it''s'.
        return '\'' + QByteArray(value.bytes).replace('\'', "''") + '\'';
    case Value::Kind::Bytes:
        return "x'" + value.bytes.toHex() + '\'';
    }
    return "NULL";
}

void SqlWriter::write(const Expression &expression, Level needed) {
    // An equal level needs no parentheses; writeChain asks for one level more where it does.
    if (needed == Lowest || levelOf(expression) >= needed)
        return writeBare(expression);
    *this << "(";
    writeBare(expression);
    *this << ")";
}

void SqlWriter::writeList(std::span<const ExpressionPtr> expressions) {
    const char *separator = "";
    for (const ExpressionPtr &expression : expressions) {
        *this << std::exchange(separator, ", ");
        write(*expression);
    }
}

void SqlWriter::writeBare(const Expression &expression) {
    const std::span<const ExpressionPtr> operands = expression.operands;
    switch (expression.kind) {
    case Kind::Constant:
        *this << sqliteLiteral(expression.constant);
        return;
    case Kind::Input:
        return writeInput(expression.number);
    case Kind::Column:
        writeAlias(expression.number);
        *this << "." << expression.word;
        return;
    case Kind::Prefix: // two minus signs in a row would begin a comment
        *this << expression.word;
        // A minus before the constant -5 therefore gives -(-5), while NOT before NOT needs no
        // parentheses.
        return write(*operands[0], levelOf(expression) == Not ? Not : Atom);
    case Kind::Infix:
        return writeChain(expression.word, operands, levelOf(expression));
    case Kind::Between:
        write(*operands[0], Bits);
        *this << " BETWEEN ";
        // The bounds are written as a chain of two whose AND belongs to BETWEEN. Asking for level
        // Bits puts a comparison or an AND inside a bound in parentheses.
        return writeChain("AND", operands.subspan(1), Bits);
    case Kind::InList:
        write(*operands[0], Bits);
        writeClause(" IN (", operands.subspan(1));
        *this << ")";
        return;
    case Kind::InQuery:
        write(*operands[0], Bits);
        *this << " IN ";
        return writeSubquery(*expression.query);
    case Kind::Exists:
        *this << "EXISTS ";
        return writeSubquery(*expression.query);
    case Kind::Subquery:
        return writeSubquery(*expression.query);
    case Kind::Case:
    case Kind::CaseOf:
        return writeCase(expression);
    case Kind::Cast:
        writeClause("CAST(", operands[0]);
        *this << " AS " << expression.word << ")";
        return;
    case Kind::Collated:
        write(*operands[0], Collate);
        *this << " COLLATE " << expression.word;
        return;
    case Kind::Descending:
        write(*operands[0]);
        *this << " DESC";
        return;
    case Kind::Call:
    case Kind::Aggregate:
        *this << expression.word << (expression.distinct ? "(DISTINCT " : "(");
        writeList(expression.word == "add_numerics" ? termsOf(expression) : operands);
        *this << (expression.kind == Kind::Aggregate && operands.empty() ? "*)" : ")");
        return;
    case Kind::Window:
        return writeWindow(expression);
    }
}

void SqlWriter::writeInput(int slot) {
    // A slot used again keeps its number: slots 7, 3, 7 become ?1, ?2, ?1, and inputs holds 7, 3.
    const qsizetype index = std::ranges::find(text.inputs, slot) - text.inputs.begin();
    if (index == std::ssize(text.inputs))
        text.inputs.push_back(slot);
    *this << "?" << QByteArray::number(index + 1);
}

// Only AND and OR have more than two operands, so a long chain may be grouped at will.
void SqlWriter::writeChain(QByteArrayView word, std::span<const ExpressionPtr> operands, Level level) {
    size_t group = 1;
    // Finds the smallest power of longestChain that leaves at most longestChain groups: 250
    // operands make groups of 100, 100 and 50, each in parentheses, while 100 or fewer are written
    // one by one.
    while (operands.size() > group * longestChain)
        group *= longestChain;
    for (size_t i = 0; i < operands.size(); i += group) {
        if (i > 0)
            *this << " " << word << " ";
        if (group == 1) {
            // SQLite groups these operators from the left, so only the first operand may be of the
            // same level: (a - b) - c loses its parentheses, a - (b - c) keeps them.
            write(*operands[i], i == 0 ? level : Level(level + 1));
            continue;
        }
        *this << "(";
        writeChain(word, operands.subspan(i, std::min(group, operands.size() - i)), level);
        *this << ")";
    }
}

void SqlWriter::writeCase(const Expression &expression) {
    std::span<const ExpressionPtr> rest = expression.operands;
    *this << "CASE";
    if (expression.kind == Kind::CaseOf) {
        writeClause(" ", rest[0]);
        rest = rest.subspan(1);
    }
    // WHEN and THEN come in pairs and the last operand is the ELSE, so one must be left after the
    // loop. A CaseOf in the ELSE is not unrolled, as it compares a value of its own.
    while (rest.size() > 1) {
        writeClause(" WHEN ", rest[0]);
        writeClause(" THEN ", rest[1]);
        rest = rest.subspan(2);
        // ELSE CASE WHEN ... goes on in the same list.
        if (rest.size() == 1 && expression.kind == Kind::Case && rest[0]->kind == Kind::Case)
            rest = rest[0]->operands;
    }
    writeClause(" ELSE ", rest[0]);
    *this << " END";
}

void SqlWriter::writeWindow(const Expression &expression) {
    // The operands are the function, then as many PARTITION BY expressions as number says, then
    // those of ORDER BY.
    const std::span<const ExpressionPtr> operands = expression.operands;
    write(*operands[0]);
    *this << " OVER (";
    writeClause("PARTITION BY ", operands.subspan(1, size_t(expression.number)));
    writeClause(" ORDER BY ", operands.subspan(1 + size_t(expression.number)));
    *this << ")";
}

} // namespace sqlserver
