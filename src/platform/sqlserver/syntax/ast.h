#pragma once

#include "platform/sqlserver/syntax/source_range.h"
#include "platform/sqlserver/value.h"
#include "platform/system/variant.h"

#include <QStringList>

#include <memory>
#include <optional>
#include <variant>
#include <vector>

// The syntax tree of a batch: what was written, with no name looked up and no type checked. It is never
// changed after parsing, so one tree serves every run of a procedure or function, on several threads too.
//
// Names stand as written, without brackets or quotes; compare them without regard to case. Types are
// resolved, with the size that the server gives where the text leaves it out.
namespace sqlserver::syntax {

struct Expression;
struct Query;
struct Statement;
using ExpressionPtr = std::unique_ptr<const Expression>; // null where the text leaves an optional part out
using QueryPtr = std::unique_ptr<const Query>;
using StatementPtr = std::unique_ptr<const Statement>;
using Expressions = std::vector<ExpressionPtr>;
using Statements = std::vector<StatementPtr>;

// A table, view, routine or type. Parts left out are empty: "t", "dbo.t", "base.dbo.t", "base..t".
struct ObjectName {
    QString database, schema, name;

    bool isTemporary() const { return name.startsWith(u'#'); }
};

// ---- Expressions

// NULL has the type Unknown. 12 is Int; a whole number too big for it and 1.50 are Numeric, their value the
// digits as text, so that nothing is lost; 1e3 Float; $1.5 Money; 'x' VarChar; N'x' NVarChar; 0x1F VarBinary.
struct Literal {
    SqlType type;
    Variant value;
};

// "?", numbered from 0 through the whole batch.
struct ParameterMarker {
    int index = 0;
};

// "@name" or "@@name" with its signs. Only the declarations tell @@ROWCOUNT from a parameter called @@Flag.
struct VariableName {
    QString name;
};

struct ColumnName {
    QString database, schema, table, name;
};

// Stands for the default in VALUES, in SET of an UPDATE and among arguments.
struct DefaultKeyword {};

enum class UnaryOperator : quint8 { Minus, Plus, BitNot };
enum class BinaryOperator : quint8 { Add, Subtract, Multiply, Divide, Modulo, BitAnd, BitOr, BitXor };

struct Unary {
    UnaryOperator op;
    ExpressionPtr operand;
};

// A chain leans to the left and may be thousands long: walk `left` in a loop.
struct Binary {
    BinaryOperator op;
    ExpressionPtr left, right;
};

// "CASE value WHEN ..." compares; without a value each "when" is a condition.
struct Case {
    struct Branch {
        ExpressionPtr when, then;
    };
    ExpressionPtr value;
    std::vector<Branch> branches;
    ExpressionPtr otherwise;
};

// CAST(value AS type) and CONVERT(type, value, style).
struct Cast {
    SqlType type;
    ExpressionPtr value;
    ExpressionPtr style;
};

struct Collate {
    ExpressionPtr value;
    QString collation;
};

struct OrderItem {
    ExpressionPtr value; // a whole number is a position in the select list
    bool descending = false;
};

struct Window {
    Expressions partitionBy;
    std::vector<OrderItem> orderBy;
};

// Every call, also of an aggregate, and the words that need no brackets (CURRENT_USER, CURRENT_TIMESTAMP).
// The date part of DATEADD and its kin is a ColumnName without a table.
struct FunctionCall {
    ObjectName name;
    Expressions arguments;
    bool distinct = false; // COUNT(DISTINCT x)
    bool allRows = false;  // COUNT(*)
    std::unique_ptr<const Window> over;
};

struct ScalarQuery {
    QueryPtr query;
};

// ---- Conditions
// They are expressions too, but the parser lets them stand only where a condition belongs, and nothing else
// there.

enum class ComparisonOperator : quint8 { Equal, NotEqual, Less, LessOrEqual, Greater, GreaterOrEqual };
enum class LogicalOperator : quint8 { And, Or };

struct Comparison {
    ComparisonOperator op;
    ExpressionPtr left, right;
};

// A chain of one operator is one node, however long: callers build chains of thousands, and a tree as deep as
// that would exhaust the stack, and SQLite's limit of 1000 levels, of whoever walks or rewrites it term by
// term.
struct Logical {
    LogicalOperator op;
    Expressions terms; // two or more
};

struct Not {
    ExpressionPtr condition;
};

struct IsNull {
    ExpressionPtr value;
    bool negated = false;
};

struct Between {
    ExpressionPtr value, low, high;
    bool negated = false;
};

struct Like {
    ExpressionPtr value, pattern, escape;
    bool negated = false;
};

struct InList {
    ExpressionPtr value;
    Expressions list;
    bool negated = false;
};

struct InQuery {
    ExpressionPtr value;
    QueryPtr query;
    bool negated = false;
};

struct Exists {
    QueryPtr query;
};

struct Expression {
    using Node = std::variant<Literal, ParameterMarker, VariableName, ColumnName, DefaultKeyword, Unary,
                              Binary, Case, Cast, Collate, FunctionCall, ScalarQuery, Comparison, Logical,
                              Not, IsNull, Between, Like, InList, InQuery, Exists>;
    SourceRange source;
    Node node;

    ~Expression();

    template <typename T>
    const T *as() const {
        return std::get_if<T>(&node);
    }
};

// ---- Queries

struct TableHints {
    bool noLock = false;    // NOLOCK, READUNCOMMITTED
    bool writeLock = false; // UPDLOCK, HOLDLOCK, TABLOCKX, XLOCK, SERIALIZABLE: other writers wait until the
                            // end of the transaction
};

struct TableSource;
using TableSourcePtr = std::unique_ptr<const TableSource>;

struct NamedTable {
    ObjectName name;
    QString alias;
    TableHints hints;
};

struct DerivedTable {
    QueryPtr query;
    QString alias;
    std::vector<QString> columnNames; // "(...) t (a, b)"
};

enum class JoinKind : quint8 { Inner, Left, Right, Full, Cross };

struct Join {
    JoinKind kind;
    TableSourcePtr left, right;
    ExpressionPtr on; // null for Cross only
};

struct TableSource {
    SourceRange source;
    std::variant<NamedTable, DerivedTable, Join> node;

    template <typename T>
    const T *as() const {
        return std::get_if<T>(&node);
    }
};

using TableSources = std::vector<TableSourcePtr>; // joined by commas

struct SelectItem {
    enum class Kind : quint8 {
        Value,
        AllColumns, // "*", "t.*": the table is in `table`, if any
        Assignment, // "@x = value"
    };
    SourceRange source;
    Kind kind = Kind::Value;
    ExpressionPtr value;
    QString name; // the alias, if any, or the variable
    ObjectName table;
};

struct Top {
    ExpressionPtr count;
    bool percent = false;
};

enum class SetOperator : quint8 { None, Union, UnionAll };

struct Select {
    SourceRange source;
    SetOperator joined = SetOperator::None; // how it is joined to all before it; None for the first
    bool distinct = false;
    std::optional<Top> top;
    std::vector<SelectItem> items;
    std::optional<ObjectName> into; // a table to create; first SELECT only
    TableSources from;
    ExpressionPtr where;
    Expressions groupBy;
    ExpressionPtr having;
};

struct Query {
    SourceRange source;
    std::vector<Select> selects; // one, or several joined by UNION from left to right
    std::vector<OrderItem> orderBy;
};

// ---- Statements: data

struct Insert {
    ObjectName table;
    std::vector<QString> columns;
    std::vector<Expressions> rows; // of VALUES; no rows and no query: DEFAULT VALUES
    QueryPtr query;
};

struct Assignment {
    SourceRange source;
    ColumnName column;
    ExpressionPtr value;
};

// The target is a table or, when FROM has it, the alias of one.
struct Update {
    ObjectName target;
    TableHints hints;
    std::optional<Top> top;
    std::vector<Assignment> assignments;
    TableSources from;
    ExpressionPtr where;
};

struct Delete {
    ObjectName target;
    TableHints hints;
    std::optional<Top> top;
    TableSources from;
    ExpressionPtr where;
};

// ---- Statements: control

struct Declare {
    struct Variable {
        QString name;
        SqlType type;
        ExpressionPtr value;
    };
    std::vector<Variable> variables;
};

struct SetVariable {
    QString name;
    ExpressionPtr value;
};

// "SET NOCOUNT ON", "SET DATEFORMAT dmy". Names in upper case, those of several words with one blank between.
struct SetOption {
    std::vector<QString> names;
    QString value; // ON and OFF in upper case, the rest as written
};

struct SetIdentityInsert {
    ObjectName table;
    bool on = false;
};

struct If {
    ExpressionPtr condition;
    StatementPtr then, otherwise;
};

struct While {
    ExpressionPtr condition;
    StatementPtr body;
};

struct Block {
    Statements statements;
};

struct Break {};
struct Continue {};

struct Return {
    ExpressionPtr value;
};

struct Print {
    ExpressionPtr value;
};

struct RaiseError {
    ExpressionPtr message; // a text with %s and %d, or a number
    ExpressionPtr severity, state;
    Expressions arguments;
};

struct DeclareCursor {
    QString name;
    QueryPtr query;
    bool scroll = false; // FETCH may go other ways than NEXT
    bool local = false;  // ends with its batch or routine, not with the session
};

struct OpenCursor {
    QString name;
};

enum class FetchDirection : quint8 { Next, Prior, First, Last, Absolute, Relative };

struct FetchCursor {
    QString name;
    FetchDirection direction = FetchDirection::Next;
    ExpressionPtr offset;      // of Absolute and Relative
    std::vector<QString> into; // variables; none: the row is a result
};

struct CloseCursor {
    QString name;
};

struct DeallocateCursor {
    QString name;
};

struct BeginTransaction {};
struct CommitTransaction {};
struct RollbackTransaction {};

struct Execute {
    struct Argument {
        QString name; // "@x = value"
        ExpressionPtr value;
        bool output = false;
    };
    QString resultVariable; // "EXEC @x = procedure"
    ObjectName procedure;
    std::vector<Argument> arguments;
};

// EXEC ('text' + @x)
struct ExecuteText {
    ExpressionPtr text;
};

struct UseDatabase {
    QString database;
};

struct DbccUserOptions {};

// ---- Statements: definitions

struct Identity {
    qint64 seed = 1;
    qint64 increment = 1;
};

struct Default {
    QString constraintName; // empty: the server invents one
    ExpressionPtr value;
    QString text; // the value as written, for the catalogue and parseExpression
};

// PRIMARY KEY or UNIQUE.
struct Key {
    struct Column {
        QString name;
        bool descending = false;
    };
    QString constraintName;
    bool primary = false;
    bool clustered = false; // a primary key is, unless the text says otherwise
    std::vector<Column> columns;
};

// The keys that stand beside a column are among the table's.
struct ColumnDefinition {
    SourceRange source;
    QString name;
    SqlType type;
    QString collation; // "database_default" too
    std::optional<Identity> identity;
    std::optional<bool> nullable; // empty: not said
    std::optional<Default> defaultValue;
};

// "ADD CONSTRAINT n DEFAULT 0 FOR column"
struct DefaultForColumn {
    QString column;
    Default defaultValue;
};

struct TableElements {
    std::vector<ColumnDefinition> columns;
    std::vector<Key> keys;
    std::vector<DefaultForColumn> defaults;
};

struct CreateTable {
    ObjectName table;
    TableElements elements;
};

struct AddToTable {
    ObjectName table;
    TableElements elements;
    bool withValues = false; // gives existing rows the default of a nullable column too
};

struct AlterColumn {
    ObjectName table;
    ColumnDefinition column; // name, type, collation and nullable only
};

struct DropFromTable {
    ObjectName table;
    std::vector<QString> columns, constraints;
    bool ifExists = false;
};

struct TruncateTable {
    ObjectName table;
};

struct CreateIndex {
    QString name;
    ObjectName table;
    bool unique = false;
    bool clustered = false;
    std::vector<Key::Column> columns;
    std::vector<QString> include;
};

struct DropIndex {
    QString name;
    ObjectName table;
    bool ifExists = false;
};

struct CreateDatabase {
    QString name;
    QString collation;
};

// "SET SINGLE_USER WITH ROLLBACK IMMEDIATE", "SET AUTO_CLOSE ON". Option and value in upper case.
struct AlterDatabase {
    QString name;
    QString option, value;
    bool rollbackOthers = false;
};

enum class ObjectKind : quint8 { Database, Table, View, Procedure, Function };

struct Drop {
    ObjectKind kind;
    std::vector<ObjectName> names;
    bool ifExists = false;
};

// Texts of definitions begin with CREATE, also when the statement said ALTER: the catalogue keeps them so,
// and they parse to the same node again.
struct CreateView {
    ObjectName name;
    std::vector<QString> columnNames;
    QueryPtr query;
    bool alter = false;
    QString definition;
};

struct RoutineParameter {
    QString name;
    SqlType type;
    ExpressionPtr defaultValue;
    bool output = false;
};

struct CreateProcedure {
    ObjectName name;
    std::vector<RoutineParameter> parameters;
    Statements body;
    bool alter = false;
    QString definition;
};

// A scalar function.
struct CreateFunction {
    ObjectName name;
    std::vector<RoutineParameter> parameters;
    SqlType returns;
    Statements body;
    bool alter = false;
    QString definition;
};

struct Statement {
    using Node =
        std::variant<Query, Insert, Update, Delete, Declare, SetVariable, SetOption, SetIdentityInsert, If,
                     While, Block, Break, Continue, Return, Print, RaiseError, DeclareCursor, OpenCursor,
                     FetchCursor, CloseCursor, DeallocateCursor, BeginTransaction, CommitTransaction,
                     RollbackTransaction, Execute, ExecuteText, UseDatabase, DbccUserOptions, CreateTable,
                     AddToTable, AlterColumn, DropFromTable, TruncateTable, CreateIndex, DropIndex,
                     CreateDatabase, AlterDatabase, Drop, CreateView, CreateProcedure, CreateFunction>;
    SourceRange source;
    Node node;

    template <typename T>
    const T *as() const {
        return std::get_if<T>(&node);
    }
};

struct Script {
    QString text;
    Statements statements;
    int parameterCount = 0; // "?" in the text
    QStringList variables;  // all that the text declares, reads or assigns
};

} // namespace sqlserver::syntax
