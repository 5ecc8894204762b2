#pragma once

#include "platform/sqlserver/generate/generate.h"

#include <span>

namespace sqlserver {

// The text of one statement while it grows. SQLite's parser has a stack of 100 entries and every open
// parenthesis takes one, so none is written that the order of operators makes needless.
class SqlWriter {
public:
    // How tightly SQLite's operators bind.
    enum Level { Lowest, Or, And, Not, Equality, Order, Bits, Sum, Product, Join, Collate, Sign, Atom };

    SqlWriter() { text.sql.reserve(512); }

    SqlWriter &operator<<(QByteArrayView words) {
        text.sql.append(words);
        return *this;
    }
    void write(const bound::Expression &expression, Level needed = Lowest);
    void writeList(std::span<const bound::ExpressionPtr> expressions);
    void writeClause(QByteArrayView words, const bound::ExpressionPtr &expression);
    void writeClause(QByteArrayView words, std::span<const bound::ExpressionPtr> expressions);
    void writeQuery(const bound::Query &query, bool namesColumns = false);
    void writeFrom(const std::vector<bound::From> &list);
    void writeAlias(int source);

    SqliteText finish() { return std::move(text); }

private:
    void writeBare(const bound::Expression &expression);
    void writeInput(int slot);
    void writeChain(QByteArrayView word, std::span<const bound::ExpressionPtr> operands, Level level);
    void writeCase(const bound::Expression &expression);
    void writeWindow(const bound::Expression &expression);
    void writeSubquery(const bound::Query &query);
    void writeSelect(const bound::Select &select, bool namesColumns);
    void writeSource(const bound::From &from, bool enclosed);

    SqliteText text;
};

} // namespace sqlserver
