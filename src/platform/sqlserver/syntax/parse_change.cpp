/*
 * The rules for statements that read or change rows. Each takes its clauses in the order in which
 * the text must have them, so the order of the calls is the grammar. They end with
 * skipQueryHints(), as the tree has no place for those hints.
 */
#include "platform/sqlserver/errors.h"
#include "platform/sqlserver/syntax/grammar.h"

using namespace Qt::StringLiterals;

namespace sqlserver::syntax {

Statement::Node Grammar::selectStatement() {
    Query node = query(true);
    skipQueryHints();
    // The first SELECT speaks for the whole UNION: only it can have INTO. In a function it must
    // assign, as in "SELECT @x = 1".
    const Select &first = node.selects.front();
    if (body == Body::Function && first.into)
        fail(Error::SideEffectInFunction, {u"SELECT INTO"_s});
    if (body == Body::Function && first.items.front().kind != SelectItem::Kind::Assignment)
        fail(Error::RowsFromFunction);
    return node;
}

Statement::Node Grammar::insert() {
    accept("INTO");
    Insert node{objectName()};
    // A bracket here begins columns or a query, so hints need WITH; they are read and dropped.
    if (sees("WITH"))
        tableHints();
    // "(a, b)" names columns, while "(SELECT ..." has a keyword behind the bracket and is left to
    // query().
    if (sees("(") && seesName(1)) {
        take();
        do
            node.columns.push_back(nameParts().back());
        while (accept(","));
        expect(")");
    }
    if (seesAny({"EXEC", "EXECUTE", "OUTPUT"}))
        unsupported("INSERT with EXEC or OUTPUT");
    if (accept("VALUES"))
        node.rows = listOf(&Grammar::valuesRow);
    else if (!accept("DEFAULT", "VALUES"))
        node.query = std::make_unique<Query>(query(false));
    skipQueryHints();
    return node;
}

Expressions Grammar::valuesRow() { return bracketedListOf(&Grammar::valueOrDefault); }

Statement::Node Grammar::update() {
    Update node;
    node.top = top();
    node.target = objectName();
    node.hints = tableHints();
    expect("SET");
    node.assignments = listOf(&Grammar::assignment);
    if (accept("FROM"))
        node.from = listOf(&Grammar::joinedTables);
    if (accept("WHERE"))
        node.where = condition();
    skipQueryHints();
    return node;
}

Assignment Grammar::assignment() {
    if (sees(Token::Kind::Variable))
        unsupported("setting a variable in an UPDATE");
    const int begin = here();
    Assignment node{.column = columnNameOf(nameParts())};
    node.value = assignedValue(begin, node.column);
    node.source = since(begin);
    return node;
}

Statement::Node Grammar::deleteRows() {
    Delete node;
    node.top = top();
    // In "DELETE FROM t FROM t JOIN u" the first FROM is optional and the second brings the joined
    // tables.
    accept("FROM");
    node.target = objectName();
    node.hints = tableHints();
    if (accept("FROM"))
        node.from = listOf(&Grammar::joinedTables);
    if (accept("WHERE"))
        node.where = condition();
    skipQueryHints();
    return node;
}

} // namespace sqlserver::syntax
