/*
 * Reads queries from the whole UNION chain down to select items, joined tables and hints. query()
 * collects the SELECTs in one flat list, each marked with the operator that joins it to those
 * before, and reads ORDER BY after them for the chain as a whole. Brackets that this list cannot
 * express become derived tables. Subqueries and tables in brackets lead back into the same
 * methods, so query() and joinedTables() each hold a Level.
 */
#include "platform/sqlserver/errors.h"
#include "platform/sqlserver/syntax/grammar.h"

#include <algorithm>

using namespace Qt::StringLiterals;

namespace sqlserver::syntax {

namespace {

using Kind = Token::Kind;

template <typename Node>
TableSourcePtr sourceOf(SourceRange range, Node node) {
    return TableSourcePtr(new TableSource{range, std::move(node)});
}

// A query in brackets that has an order or a UNION of its own stands in the outer one as a derived table.
Select selectAllOf(Query inner) {
    Select outer{.source = inner.source};
    outer.items.push_back({.source = inner.source, .kind = SelectItem::Kind::AllColumns});
    // The range is taken from outer, because inner may already have been moved from when the
    // arguments are evaluated.
    outer.from.push_back(
        sourceOf(outer.source, DerivedTable{std::make_unique<Query>(std::move(inner)), u"query"_s}));
    return outer;
}

bool assigns(const SelectItem &item) { return item.kind == SelectItem::Kind::Assignment; }

} // namespace

Query Grammar::query(bool isStatement) {
    const Level level(*this);
    const int begin = here();
    Query node;
    addQueryTerm(node, SetOperator::None, isStatement);
    while (accept("UNION")) {
        // A SELECT that assigns variables returns no rows to unite. Looking at the first is
        // enough, since later ones are read with false and select() refuses assignments there.
        if (std::ranges::any_of(node.selects.front().items, assigns))
            fail(Error::AssignAndReturn);
        addQueryTerm(node, accept("ALL") ? SetOperator::UnionAll : SetOperator::Union, false);
    }
    if (seesAny({"EXCEPT", "INTERSECT"}))
        unsupported("EXCEPT and INTERSECT");
    if (accept("ORDER", "BY"))
        node.orderBy = listOf(&Grammar::orderItem);
    node.source = since(begin);
    return node;
}

QueryPtr Grammar::subquery() {
    auto node = std::make_unique<Query>(query(false));
    // Without TOP the order of a subquery has no effect on its result, and the server refuses it.
    if (!node->orderBy.empty() && !node->selects.back().top)
        fail(Error::OrderByInSubquery);
    return node;
}

QueryPtr Grammar::bracketedSubquery() {
    expect("(");
    QueryPtr node = subquery();
    expect(")");
    return node;
}

void Grammar::addQueryTerm(Query &outer, SetOperator joined, bool isStatement) {
    if (!accept("(")) {
        outer.selects.push_back(select(isStatement));
        outer.selects.back().joined = joined;
        return;
    }
    Query inner = query(false);
    expect(")");
    // The first term can simply become the outer query, unless it has its own order and more
    // follows. In "(SELECT ... ORDER BY a) UNION SELECT ..." that order would otherwise pass to
    // the whole chain.
    if (outer.selects.empty() && (inner.orderBy.empty() || !seesAny({"UNION", "ORDER"}))) {
        outer = std::move(inner);
        return;
    }
    // A later term of several SELECTs must stay closed. If "1 UNION ALL (2 UNION 3)" were
    // flattened, the last UNION would remove duplicates from all three.
    const bool plain = inner.selects.size() == 1 && inner.orderBy.empty();
    outer.selects.push_back(plain ? std::move(inner.selects.front()) : selectAllOf(std::move(inner)));
    outer.selects.back().joined = joined;
}

// mayStore: into variables or a new table, as only the first SELECT of a statement may.
Select Grammar::select(bool mayStore) {
    const int begin = here();
    expect("SELECT");
    Select node;
    node.distinct = !accept("ALL") && accept("DISTINCT");
    node.top = top();
    node.items = listOf(&Grammar::selectItem);
    if (std::ranges::any_of(node.items, assigns)) {
        if (!mayStore)
            fail(Error::SyntaxNear, {u"="_s});
        // Either all items assign or none does, and an assigning SELECT cannot fill a new table as
        // well.
        if (!std::ranges::all_of(node.items, assigns) || sees("INTO"))
            fail(Error::AssignAndReturn);
    }
    if (mayStore && accept("INTO"))
        node.into = objectName();
    if (accept("FROM"))
        node.from = listOf(&Grammar::joinedTables);
    if (accept("WHERE"))
        node.where = condition();
    if (accept("GROUP", "BY"))
        node.groupBy = listOf(&Grammar::value);
    if (accept("HAVING"))
        node.having = condition();
    node.source = since(begin);
    return node;
}

std::optional<Top> Grammar::top() {
    if (!accept("TOP"))
        return {};
    if (!sees(Kind::Number) && !sees("("))
        unexpected();
    // primary() and not value(), since in "TOP 5 * FROM t" the star means all columns and not a
    // multiplication.
    Top node{.count = asValue(primary()), .percent = accept("PERCENT")};
    if (sees("WITH") && peek(1).is("TIES"))
        unsupported("TOP WITH TIES");
    return node;
}

bool Grammar::seesAllColumns() const {
    int ahead = 0;
    // Steps over each name and its dot, or over two dots where a part is left out. In "db..t.*" it
    // goes from 0 to 3 to 5, where the star stands.
    while (seesName(ahead) && peek(ahead + 1).is("."))
        ahead += peek(ahead + 2).is(".") ? 3 : 2;
    return peek(ahead).is("*");
}

SelectItem Grammar::selectItem() {
    const int begin = here();
    SelectItem item;
    if (seesAllColumns()) {
        item.kind = SelectItem::Kind::AllColumns;
        if (!sees("*")) {
            // nameParts() stops before ".*", so the dot and the star are still there to be read.
            item.table = objectName();
            expect(".");
        }
        expect("*");
    } else if (sees(Kind::Variable) && seesAssignment(1)) {
        item.kind = SelectItem::Kind::Assignment;
        item.name = variable();
        item.value = assignedValue(begin, VariableName{item.name});
    } else if ((seesName() || seesText()) && peek(1).is("=")) {
        // In a select list "total = price" names the column and is not a comparison, so this test
        // must come before value().
        item.name = take().content();
        take();
        item.value = value();
    } else {
        item.value = value();
        // AS may be left out, and the name may also be written as text in quotes.
        if (accept("AS") || seesName() || seesText())
            item.name = seesText() ? take().content() : name();
    }
    item.source = since(begin);
    return item;
}

OrderItem Grammar::orderItem() { return {.value = value(), .descending = !accept("ASC") && accept("DESC")}; }

TableSourcePtr Grammar::joinedTables() {
    Level level(*this);
    const int begin = here();
    TableSourcePtr left = table();
    while (const std::optional<JoinKind> kind = joinKind()) {
        // Each further join puts the tree so far one level deeper on the left, though the loop
        // itself does not recurse.
        level.deepen();
        Join join{*kind, std::move(left)};
        if (*kind == JoinKind::Cross) {
            // A cross join has no ON, so its right side is a single table and a join that follows
            // takes the pair as its left side.
            join.right = table();
        } else {
            join.right = joinedTables(); // "a JOIN b JOIN c ON ... ON ..." joins b and c first
            expect("ON");
            join.on = condition();
        }
        left = sourceOf(since(begin), std::move(join));
    }
    return left;
}

// An empty result means no token was taken and the chain of joins ends here.
std::optional<JoinKind> Grammar::joinKind() {
    if (accept("JOIN") || accept("INNER", "JOIN"))
        return JoinKind::Inner;
    if (accept("CROSS", "JOIN"))
        return JoinKind::Cross;
    if (seesAny({"CROSS", "OUTER"}) && peek(1).is("APPLY"))
        unsupported("APPLY");
    if (!seesAny({"LEFT", "RIGHT", "FULL"}))
        return {};
    const JoinKind kind = sees("LEFT") ? JoinKind::Left : sees("RIGHT") ? JoinKind::Right : JoinKind::Full;
    take();
    accept("OUTER");
    expect("JOIN");
    return kind;
}

TableSourcePtr Grammar::table() {
    const int begin = here();
    // Only a bracket with a query inside makes a derived table, and that must have an alias. Other
    // brackets just group joins and leave no node.
    if (sees("(") && seesQuery(1)) {
        DerivedTable derived{bracketedSubquery()};
        accept("AS");
        derived.alias = name();
        if (sees("(") && seesName(1))
            derived.columnNames = bracketedListOf(&Grammar::plainName);
        return sourceOf(since(begin), std::move(derived));
    }
    if (accept("(")) {
        TableSourcePtr inner = joinedTables();
        expect(")");
        return inner;
    }
    NamedTable named{objectName()};
    if (accept("AS") || seesName())
        named.alias = name();
    named.hints = tableHints();
    return sourceOf(since(begin), std::move(named));
}

TableHints Grammar::tableHints() {
    TableHints hints;
    if (!accept("WITH", "(")) {
        // Without WITH, a bracket is taken for hints unless a query begins in it; that one is left
        // to the caller.
        if (!sees("(") || seesQuery(1))
            return hints;
        take(); // the old form, without WITH
    }
    do {
        if (acceptAny({"NOLOCK", "READUNCOMMITTED"})) {
            hints.noLock = true;
        } else if (acceptAny(
                       {"UPDLOCK", "HOLDLOCK", "TABLOCKX", "XLOCK", "SERIALIZABLE", "REPEATABLEREAD"})) {
            hints.writeLock = true;
        } else if (accept("INDEX")) {
            // The index is skipped in each form: "INDEX = 1" drops one token, "INDEX (1)" and
            // "INDEX = (1)" a whole bracket.
            if (accept("=") && !sees("("))
                take();
            else
                skipBracketed();
        } else if (!acceptAny({"ROWLOCK", "PAGLOCK", "TABLOCK", "READCOMMITTED", "READCOMMITTEDLOCK",
                               "READPAST", "NOWAIT", "NOEXPAND", "FORCESEEK", "FORCESCAN"})) {
            fail(Error::UnknownHint, {nearestText()});
        }
        // The comma is optional, so hints parted only by blanks are read too.
        accept(",");
    } while (!accept(")"));
    return hints;
}

// They advise on the plan and never change the answer.
void Grammar::skipQueryHints() {
    if (accept("OPTION"))
        skipBracketed();
}

} // namespace sqlserver::syntax
