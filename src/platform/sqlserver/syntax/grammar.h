/*
 * A recursive descent parser: the rules call one another, take tokens from the TokenReader beneath
 * and give back the nodes of ast.h built from them. batch() and value() are the ways in.
 * parameterCount() and variablesNamed() tell what was gathered on the way, so ask them after the
 * parse. The members at the end are state that the rules share while they run.
 */
#pragma once

#include "platform/sqlserver/syntax/ast.h"
#include "platform/sqlserver/syntax/token_reader.h"

namespace sqlserver::syntax {

// The rules of the language, one function each. A rule named after a statement is called behind the
// statement's first word.
class Grammar : public TokenReader {
public:
    using TokenReader::TokenReader;

    Statements batch();
    ExpressionPtr value();
    int parameterCount() const { return parameters; }
    const QStringList &variablesNamed() const { return variables; }

private:
    template <typename Node>
    ExpressionPtr expressionSince(int begin, Node &&node) const {
        // Expression has a destructor of its own and holds nodes that can only be moved, so it can
        // be neither copied nor moved and is built where it stays. Call this when the operands
        // have been read, so that the range covers them.
        return ExpressionPtr(new Expression{since(begin), std::forward<Node>(node)});
    }
    template <typename Item>
    std::vector<Item> listOf(Item (Grammar::*item)()) {
        // The rule runs before the first look for a comma, so the list is never empty: "1, 2, 3"
        // runs it three times.
        std::vector<Item> items;
        do
            items.push_back((this->*item)());
        while (accept(","));
        return items;
    }
    // For "(1, 2), (3, 4)" behind VALUES, listOf() gives the two rows and this the two values of
    // each.
    template <typename Item>
    std::vector<Item> bracketedListOf(Item (Grammar::*item)()) {
        expect("(");
        std::vector<Item> items = listOf(item);
        expect(")");
        return items;
    }

    // parse_name.cpp
    std::vector<QString> nameParts();
    ObjectName objectName();
    ObjectName objectNameOf(std::vector<QString> parts) const;
    ColumnName columnNameOf(std::vector<QString> parts) const;
    // listOf() takes pointers to members of Grammar. A pointer to the inherited name() belongs to
    // the base class, and Item could not be deduced from it.
    QString plainName() { return name(); }
    QString variable();
    // A varchar without a size is 1 long in a declaration but 30 in a CAST, so the size depends on
    // where the type stands.
    SqlType type(int defaultSize = 1);

    // parse_literal.cpp
    bool seesLiteral() const;
    Literal literal();

    // parse_condition.cpp. A bracket may hold a value or a condition, so most of these give either.
    ExpressionPtr condition();
    // "a AND b AND c" is to become one Logical with three terms, not two nested ones.
    ExpressionPtr logical(LogicalOperator op);
    ExpressionPtr negation();
    ExpressionPtr predicate();
    // The left side is read before the operator shows which rule applies, so it is handed over
    // with the place where it began.
    ExpressionPtr comparison(int begin, ComparisonOperator op, ExpressionPtr left);
    ExpressionPtr membership(int begin, ExpressionPtr left);
    ExpressionPtr asCondition(ExpressionPtr expression) const;
    ExpressionPtr asValue(ExpressionPtr expression) const;

    // parse_expression.cpp
    bool seesValue() const;
    ExpressionPtr valueOrDefault();
    ExpressionPtr assignedValue(int targetBegin, Expression::Node target);
    bool seesAssignment(int ahead) const;
    ExpressionPtr arithmetic(bool multiplying);
    ExpressionPtr unary();
    ExpressionPtr primary();
    ExpressionPtr bracketed();
    ExpressionPtr caseExpression();
    ExpressionPtr cast();
    ExpressionPtr columnOrCall();
    FunctionCall call(ObjectName function);
    Window window();

    // parse_query.cpp
    Query query(bool isStatement);
    QueryPtr subquery();
    QueryPtr bracketedSubquery();
    void addQueryTerm(Query &query, SetOperator joined, bool isStatement);
    Select select(bool mayStore);
    std::optional<Top> top();
    SelectItem selectItem();
    bool seesAllColumns() const;
    OrderItem orderItem();
    TableSourcePtr joinedTables();
    std::optional<JoinKind> joinKind();
    TableSourcePtr table();
    TableHints tableHints();
    void skipQueryHints();

    // parse_change.cpp
    Statement::Node selectStatement();
    Statement::Node insert();
    Expressions valuesRow();
    Statement::Node update();
    Assignment assignment();
    Statement::Node deleteRows();

    // parse_statement.cpp
    Statements statementsUntilEnd();
    Statements statementsOfBlock();
    StatementPtr statement();
    Statement::Node statementNode();
    void skipSemicolons();
    Statement::Node begin();
    Statement::Node commit();
    Statement::Node rollback();
    void skipTransactionName();
    Statement::Node ifElse();
    Statement::Node whileLoop();
    Statement::Node breakLoop();
    Statement::Node continueLoop();
    Statement::Node returnFrom();
    Statement::Node print();
    Statement::Node raiseError();
    Statement::Node use();
    Statement::Node dbcc();

    // parse_variable.cpp
    Statement::Node declare();
    Declare::Variable declaredVariable();
    Statement::Node set();
    SetOption setOption();
    QString optionName();
    Statement::Node execute();
    Execute::Argument argument();
    ExpressionPtr argumentValue();

    // parse_cursor.cpp
    DeclareCursor declareCursor();
    QString cursorName();
    Statement::Node open();
    Statement::Node fetch();
    Statement::Node close();
    Statement::Node deallocate();

    // parse_table.cpp
    CreateTable createTable();
    Statement::Node alterTable();
    DropFromTable dropFromTable(ObjectName table);
    void addTableElement(TableElements &elements);
    // A key written beside the column, as in "id int PRIMARY KEY", goes to `keys`, since
    // ColumnDefinition has no field for it.
    ColumnDefinition columnDefinition(std::vector<Key> &keys);
    bool addColumnProperty(ColumnDefinition &column, std::vector<Key> &keys);
    // "CONSTRAINT n" stands before the word that tells a default from a key, so the name is read
    // first and passed in.
    Default defaultValue(QString constraintName);
    Key key(QString constraintName);
    Key::Column keyColumn();
    Statement::Node truncate();
    CreateIndex createIndex();
    DropIndex dropIndex();
    void skipStorageOptions();

    // parse_definition.cpp
    Statement::Node create();
    Statement::Node alter();
    Statement::Node drop();
    AlterDatabase alterDatabase();
    Statement::Node module(bool alter);
    CreateView view();
    CreateProcedure procedure();
    CreateFunction function();
    RoutineParameter routineParameter();
    void skipModuleOptions();

    // Decides what a statement may do: in a Function, selectStatement() refuses SELECT INTO and a
    // SELECT that returns rows.
    enum class Body { Batch, Procedure, Function };
    Body body = Body::Batch;
    int statementsBegun = 0;
    int loops = 0; // around the statement at hand
    int parameters = 0;
    QStringList variables;
};

} // namespace sqlserver::syntax
