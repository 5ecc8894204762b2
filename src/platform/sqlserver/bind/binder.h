/*
 * Turns the syntax tree of one statement into the bound tree of bound.h, in which names have
 * become numbered sources and values have types. The public methods are the entrances that the
 * compile functions call, with a new Binder for each statement, and what they give goes on to the
 * SQL generator. The private overloads of bindNode() handle the kinds of expression, and the
 * groups after them FROM, grouping, ORDER BY and the writing statements. They share the plan being
 * filled, the current scope and one counter of numbers, so a Binder carries state from one call to
 * the next.
 */
#pragma once

#include "platform/sqlserver/bind/bound.h"
#include "platform/sqlserver/bind/compile.h"
#include "platform/sqlserver/bind/conversions.h"
#include "platform/sqlserver/bind/scope.h"
#include "platform/sqlserver/errors.h"

namespace sqlserver {

// A declaration is enough, since bindBuiltIn() only takes a span of these; code that walks the
// span needs the whole type.
struct Function;

// Binds one statement, and notes in the plan what the statement needs and depends on.
class Binder {
public:
    // Both are kept as references, so they must outlive the Binder. The plan is filled while
    // binding goes on: read its databases or flags only after the bind call has returned.
    Binder(Surroundings &surroundings, Plan &plan);

    bound::ExpressionPtr bind(const syntax::Expression &expression); // conditions too
    Input variable(const QString &name);

    // What is asked of the outermost query only.
    struct QueryOptions {
        // compileQuery() leaves this off for SELECT @a = x: there column n belongs to
        // Plan::assigned[n], and an added key column would have no variable.
        bool keyColumns = false;
        bool orderShows = false; // the rows go to the caller, or get their identities, as they come
        bool assigns = false; // its items may be taken apart afterwards, so ORDER BY must not point at them
    };
    bound::Query bindQuery(const syntax::Query &query, const QueryOptions &options);
    bound::Query bindQuery(const syntax::Query &query) { return bindQuery(query, {}); }
    bound::Query bindView(const syntax::CreateView &view);
    // `types` runs parallel to the query's columns: for SELECT @a = x, @b = y it holds the types
    // of @a and @b, in that order.
    void convertColumns(bound::Query &query, const std::vector<SqlType> &types);

    // compileWriting() takes this and the next three by member pointer, so they must keep the form
    // of one const reference to the statement; even a further parameter with a default would not
    // fit.
    bound::Insert bindInsert(const syntax::Insert &insert);
    bound::Insert bindInto(const syntax::Query &query);
    bound::Change bindUpdate(const syntax::Update &update);
    bound::Change bindDelete(const syntax::Delete &remove);

private:
    // bind_expression.cpp
    bound::Expressions bindAll(const syntax::Expressions &expressions);
    // The overloads are told apart by the class of the syntax node alone, so a new kind of
    // expression needs an overload of its own.
    bound::ExpressionPtr bindNode(const syntax::Literal &literal);
    bound::ExpressionPtr bindNode(const syntax::ParameterMarker &marker);
    bound::ExpressionPtr bindNode(const syntax::VariableName &name);
    bound::ExpressionPtr bindNode(const syntax::ColumnName &name);
    bound::ExpressionPtr bindNode(const syntax::DefaultKeyword &);
    bound::ExpressionPtr bindNode(const syntax::Unary &unary);
    bound::ExpressionPtr bindNode(const syntax::Binary &binary);
    bound::ExpressionPtr bindNode(const syntax::Case &choice);
    bound::ExpressionPtr bindNode(const syntax::Cast &conversion);
    bound::ExpressionPtr bindNode(const syntax::Collate &collate);
    bound::ExpressionPtr bindNode(const syntax::ScalarQuery &scalar);
    bound::Query bindColumnQuery(const syntax::Query &query);
    bound::Expressions unified(bound::Expressions values);

    // bind_condition.cpp
    bound::ExpressionPtr bindNode(const syntax::Comparison &comparison);
    bound::ExpressionPtr bindNode(const syntax::Logical &logical);
    bound::ExpressionPtr bindNode(const syntax::Not &negation);
    bound::ExpressionPtr bindNode(const syntax::IsNull &test);
    bound::ExpressionPtr bindNode(const syntax::Between &between);
    bound::ExpressionPtr bindNode(const syntax::Like &like);
    bound::ExpressionPtr bindNode(const syntax::InList &in);
    bound::ExpressionPtr bindNode(const syntax::InQuery &in);
    bound::ExpressionPtr bindNode(const syntax::Exists &exists);

    // bind_call.cpp
    bound::ExpressionPtr bindNode(const syntax::FunctionCall &call);
    bound::ExpressionPtr bindChoice(const QString &name, const syntax::FunctionCall &call);
    bound::ExpressionPtr bindBuiltIn(std::span<const Function> ways, const syntax::FunctionCall &call);
    bound::ExpressionPtr bindUserFunction(const syntax::FunctionCall &call);
    bound::ExpressionPtr asText(const bound::ExpressionPtr &value);
    static void checkArgumentCount(const syntax::FunctionCall &call, int least, int most);

    // bind_aggregate.cpp
    bound::ExpressionPtr bindAggregate(const QString &name, const syntax::FunctionCall &call);
    bound::ExpressionPtr bindRanking(const QString &name, const syntax::FunctionCall &call);
    bound::ExpressionPtr aggregate(const char *function, const SqlType &type, bound::Expressions arguments,
                                   const syntax::FunctionCall &call);
    bound::ExpressionPtr overWindow(bound::ExpressionPtr function, const syntax::Window &window);
    // The caller picks the error, so one check can serve clauses that report differently.
    void checkGrouped(const bound::Select &select, const bound::ExpressionPtr &expression, Error error) const;

    // bind_from.cpp
    std::vector<bound::From> bindFrom(const syntax::TableSources &sources);
    bound::From bindSource(const syntax::NamedTable &named);
    bound::From bindSource(const syntax::DerivedTable &derived);
    bound::From bindSource(const syntax::Join &join);
    bound::From bindSource(const syntax::TableSource &source);
    Source findSource(const syntax::ObjectName &written);
    std::shared_ptr<const Table> writableTable(const Source &source) const;
    ObjectName resolve(const syntax::ObjectName &written) const;
    // Plan::databases is a vector: a reference to an entry may end when another database is added,
    // so don't keep it across further lookups.
    Plan::Database &dependOn(const QString &database);
    void obey(const syntax::TableHints &hints, const QString &database);

    // bind_query.cpp
    bound::Query bindSingle(const syntax::Select &select, const std::vector<syntax::OrderItem> &orderBy,
                            const QueryOptions &options);
    bound::Query bindUnion(const syntax::Query &query);
    void bindItem(const syntax::SelectItem &item, bound::Query &query);
    void bindGrouping(const syntax::Select &written, bound::Select &select);
    void finishGrouping(bound::Query &query);
    // Const, so it can't draw a newNumber(): what it adds has to refer to sources that are
    // numbered already.
    void addKeyColumns(bound::Query &query) const;
    bound::ExpressionPtr bindTop(const std::optional<syntax::Top> &top, const bound::Select &select);

    // bind_order.cpp
    void bindOrder(const std::vector<syntax::OrderItem> &orderBy, bound::Query &query, bool byPosition);
    void orderAsStored(bound::Query &query) const;
    void bindUnionOrder(const syntax::Query &written, bound::Query &query);

    // bind_insert.cpp
    std::vector<int> insertedColumns(const syntax::Insert &insert, const Table &table, size_t valueCount);
    bound::Insert insertFrom(bound::Query query, std::shared_ptr<const Table> table,
                             const std::vector<int> &columns);
    bound::Expressions wholeRow(const Table &table, const std::vector<int> &columns,
                                const bound::Expressions &values);
    bound::ExpressionPtr bindForColumn(const syntax::Expression &value, const Column &column);
    bound::ExpressionPtr defaultOf(const Column &column);

    // bind_update.cpp
    bound::Change bindChange(const syntax::ObjectName &target, const syntax::TableSources &from,
                             const syntax::ExpressionPtr &where);
    const Source *targetAmongSources(const syntax::ObjectName &target) const;
    bool needsRowsFirst(const bound::Change &change, const std::optional<syntax::Top> &top) const;
    bound::Query rowsToChange(bound::Change &change, const std::optional<syntax::Top> &top);

    // Counts up before it returns, so the numbers start at 1 and don't meet the 0 that
    // From::source has by default. Sources and scopes draw from the same counter, so no number
    // stands for both.
    int newNumber() { return ++lastNumber; }

    Surroundings &surroundings;
    const Settings &settings;
    Plan &plan;
    // Null in a new Binder, and so when compileValue() binds an expression that stands in no
    // query; look before using it.
    Scope *scope = nullptr;
    QString database; // of names without one: inside a view the view's own
    int viewDepth = 0;
    int chainDepth = 0;                  // the levels that operators have added to what was bound last
    int lastNumber = 0;                  // of sources and scopes
    std::vector<QByteArray> tablesNamed; // Table::source, once for each mention
};

} // namespace sqlserver
