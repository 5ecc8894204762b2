/*
 * Turns the cursor statements into nodes, starting after their leading keyword, which the caller
 * has already taken. A declaration takes options both before and after the word CURSOR, then its
 * query. The other statements share cursorName() for the cursor they act on.
 */
#include "platform/sqlserver/errors.h"
#include "platform/sqlserver/syntax/grammar.h"

namespace sqlserver::syntax {

DeclareCursor Grammar::declareCursor() {
    DeclareCursor node{name()};
    accept("INSENSITIVE");
    node.scroll = accept("SCROLL");
    expect("CURSOR");
    bool forwardOnly = false;
    while (!accept("FOR")) {
        if (acceptAny({"SCROLL", "STATIC", "KEYSET", "DYNAMIC"}))
            node.scroll = !forwardOnly;
        else if (acceptAny({"FORWARD_ONLY", "FAST_FORWARD"}))
            forwardOnly = true;
        else if (accept("LOCAL"))
            node.local = true;
        else if (!acceptAny({"GLOBAL", "READ_ONLY", "SCROLL_LOCKS", "OPTIMISTIC", "TYPE_WARNING"}))
            unexpected();
    }
    // This is query() and not subquery(), so ORDER BY needs no TOP here. The false keeps the
    // SELECT from storing into variables or a new table.
    node.query = std::make_unique<Query>(query(false));
    if (accept("FOR", "READ"))
        expect("ONLY");
    else if (sees("FOR"))
        unsupported("changing rows through a cursor");
    return node;
}

QString Grammar::cursorName() {
    // GLOBAL is a prefix only if a name follows; otherwise it is left to be read as the name
    // itself.
    if (sees("GLOBAL") && seesName(1))
        take();
    return name();
}

Statement::Node Grammar::open() { return OpenCursor{cursorName()}; }

Statement::Node Grammar::fetch() {
    static constexpr std::pair<std::string_view, FetchDirection> directions[] = {
        {"NEXT", FetchDirection::Next},         {"PRIOR", FetchDirection::Prior},
        {"FIRST", FetchDirection::First},       {"LAST", FetchDirection::Last},
        {"ABSOLUTE", FetchDirection::Absolute}, {"RELATIVE", FetchDirection::Relative},
    };
    FetchCursor node;
    // Without a direction word the node keeps its default direction.
    for (const auto &[word, direction] : directions) {
        if (accept(word)) {
            node.direction = direction;
            break;
        }
    }
    if (node.direction == FetchDirection::Absolute || node.direction == FetchDirection::Relative)
        node.offset = value();
    accept("FROM");
    node.name = cursorName();
    // A fetch without INTO returns its row to the client, which a function may not do.
    if (accept("INTO"))
        node.into = listOf(&Grammar::variable);
    else if (body == Body::Function)
        fail(Error::RowsFromFunction);
    return node;
}

Statement::Node Grammar::close() { return CloseCursor{cursorName()}; }

Statement::Node Grammar::deallocate() { return DeallocateCursor{cursorName()}; }

} // namespace sqlserver::syntax
