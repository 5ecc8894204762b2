#pragma once

#include "platform/sqlserver/catalog/schema.h"

#include <functional>
#include <memory>
#include <vector>

// A statement with every name found and every type known. Its operators and functions are SQLite's already:
// where the server converts, checks or collates by itself, here stands a node that does so.
namespace sqlserver::bound {

struct Expression;
struct Query;
using ExpressionPtr = std::shared_ptr<const Expression>;
using Expressions = std::vector<ExpressionPtr>;
using QueryPtr = std::shared_ptr<const Query>;

enum class Kind : quint8 {
    Constant,   // a numeric literal also keeps its digits in "word"
    Input,      // number: the slot
    Column,     // number: the source; word: the name as SQLite text
    Prefix,     // word operand
    Infix,      // operand word operand word ...
    Between,    // value, low, high
    InList,     // value, then the list
    InQuery,    // value; query
    Exists,     // query
    Subquery,   // query, of which the first row counts
    Case,       // when, then, when, then ... else
    CaseOf,     // the compared value, then as Case
    Cast,       // to SQLite's type "word"
    Collated,   // by "word"
    Descending, // in ORDER BY
    Call,       // of the function "word"
    Aggregate,  // likewise; number: the SELECT whose rows it takes; no operand: all rows
    Window,     // the call, then "number" terms of PARTITION BY, then those of ORDER BY
};

struct Expression {
    Kind kind = Kind::Constant;
    SqlType type;
    QByteArray word;
    Expressions operands;
    QueryPtr query;
    Value constant;
    int number = 0;
    int column = 0; // of a Column: its place in the source
    bool nullable = true;
    bool distinct = false; // of an Aggregate
    bool stored = false;   // a Column of a real table: SQLite knows its collation
};

// A table, a query or a join of two of them.
struct From {
    int source = 0; // numbered through the whole statement
    QByteArray table;
    QueryPtr query;
    bool materialized = false; // the query's rows are all computed before the first is used

    const char *join = nullptr;
    bool keepsRight = false; // RIGHT and FULL
    std::shared_ptr<const From> left, right;
    ExpressionPtr on;
};

struct Select {
    bool unionAll = false; // how it is joined to those before it
    bool distinct = false;
    bool grouped = false; // also by aggregates alone
    Expressions items;
    std::vector<From> from;
    ExpressionPtr where;
    Expressions groupBy;
    ExpressionPtr having;
    ExpressionPtr limit;

    bool givesOneRow() const; // at most
};

// The table's column that a column of a query shows unchanged.
struct Origin {
    std::shared_ptr<const Table> table; // null: none
    int column = 0;
    int source = 0;
};

struct Output {
    QString name;
    SqlType type;
    bool nullable = true;
    Origin origin;
    bool hidden = false;
};

struct Query {
    std::vector<Select> selects;
    Expressions orderBy; // an integer Constant is a position
    std::vector<Output> columns;
};

struct Insert {
    std::shared_ptr<const Table> table;
    std::vector<Expressions> rows; // a value for each column of the table
    std::vector<From> from;        // not empty: the one row is computed for each of its rows
};

// UPDATE and DELETE.
struct Change {
    std::shared_ptr<const Table> table;
    int source = 0;
    std::vector<std::pair<int, ExpressionPtr>> assignments; // by the place of the column
    std::vector<From> from;
    ExpressionPtr where;
};

ExpressionPtr make(Expression expression);
ExpressionPtr constant(Value value, const SqlType &type);
ExpressionPtr integer(qint64 value);
ExpressionPtr text(const QString &value);
ExpressionPtr call(const char *function, const SqlType &type, Expressions arguments);
ExpressionPtr infix(const char *word, const SqlType &type, Expressions operands);
ExpressionPtr prefix(const char *word, const SqlType &type, ExpressionPtr operand);
ExpressionPtr directed(ExpressionPtr term, bool descending); // of an ORDER BY
ExpressionPtr subquery(Query query);
ExpressionPtr retyped(const ExpressionPtr &value, const SqlType &type);
ExpressionPtr columnOf(int source, int column, const Output &output); // of a query in FROM

// The query as the only table of a SELECT of all its columns.
Query wrapped(Query query, int source);

// Whether both compute the same, whatever type they are said to have.
bool same(const Expression &a, const Expression &b);

// Visits a node and, if the visitor says so, what is below it, sub-selects included.
using Visitor = std::function<bool(const Expression &)>;
void walk(const ExpressionPtr &expression, const Visitor &visit);
bool contains(const ExpressionPtr &expression, const std::function<bool(const Expression &)> &matches);

} // namespace sqlserver::bound
