#include "platform/sqlserver/bind/binder.h"

#include <algorithm>

namespace sqlserver {

using namespace bound;

namespace {

// The item that a term points at by its position or name; -1: none.
int itemPointedAt(const syntax::Expression &term, const Query &query) {
    const auto *literal = term.as<syntax::Literal>();
    if (literal && literal->type.type == ado::Type::Int) {
        const qint64 position = literal->value.toInt64();
        if (position < 1 || position > std::ssize(query.columns))
            fail(Error::OrderPosition, {QString::number(position)});
        return int(position - 1);
    }
    const auto *name = term.as<syntax::ColumnName>();
    if (!name || !name->table.isEmpty())
        return -1;
    const Expressions &items = query.selects.front().items;
    int found = -1;
    for (size_t i = 0; i < query.columns.size(); ++i) {
        if (!sameName(query.columns[i].name, name->name))
            continue;
        if (found < 0)
            found = int(i);
        else if (!same(*items[size_t(found)], *items[i]))
            fail(Error::AmbiguousColumn, {name->name});
    }
    return found;
}

int itemEqualTo(const Expression &value, const Expressions &items) {
    const auto found =
        std::ranges::find_if(items, [&](const ExpressionPtr &item) { return same(*item, value); });
    return found == items.end() ? -1 : int(found - items.begin());
}

// In a union "t.x" is the first SELECT's item that is written so, or has that name.
int itemWrittenAs(const syntax::ColumnName &name, const syntax::Select &first, const Query &query) {
    for (const syntax::SelectItem &item : first.items) {
        if (item.kind == syntax::SelectItem::Kind::AllColumns)
            break; // from here on, items and columns are counted apart
        const auto *column = item.value->as<syntax::ColumnName>();
        if (column && sameName(column->name, name.name) &&
            (column->table.isEmpty() || name.table.isEmpty() || sameName(column->table, name.table)))
            return int(&item - first.items.data());
    }
    return itemPointedAt({.node = syntax::ColumnName{.name = name.name}}, query);
}

// A position sorts by its item's collation, so it needs one of its own only if the item has none.
ExpressionPtr positionOf(int item, const ExpressionPtr &value) {
    const ExpressionPtr position = integer(item + 1);
    return collated(value) == value ? position : collated(retyped(position, value->type));
}

// The table whose rows are gone through one by one, whatever is looked up for each; null: there is a choice.
const From *leadingTable(const std::vector<From> &list) {
    if (list.size() != 1)
        return nullptr;
    const From *from = &list.front();
    while (from->join && qstrcmp(from->join, " LEFT JOIN ") == 0)
        from = from->left.get();
    return from->join || from->query ? nullptr : from;
}

} // namespace

void Binder::bindOrder(const std::vector<syntax::OrderItem> &orderBy, Query &query, bool byPosition) {
    Select &select = query.selects.front();
    for (const syntax::OrderItem &term : orderBy) {
        int item = itemPointedAt(*term.value, query);
        const ExpressionPtr value = item < 0 ? bind(*term.value) : select.items[size_t(item)];
        if (item < 0)
            item = itemEqualTo(*value, select.items);
        if (item < 0 && select.distinct)
            fail(Error::OrderNotInDistinct);
        if (value->kind == Kind::Constant)
            continue;
        // SQLite's ORDER BY doesn't see the queries around it; its select list does.
        if (item < 0 && scope->isOuterReadBy(value)) {
            item = int(select.items.size());
            select.items.push_back(value);
        }
        query.orderBy.push_back(
            directed(item >= 0 && byPosition ? positionOf(item, value) : collated(value), term.descending));
    }
}

// Without ORDER BY the server goes through a table by its clustered key, and callers rely on that. SQLite
// would give the rows as they were inserted, or by whichever index it has chosen.
void Binder::orderAsStored(Query &query) const {
    const Select &select = query.selects.front();
    const auto hasWindow = [](const ExpressionPtr &item) {
        return contains(item, [](const Expression &node) { return node.kind == Kind::Window; });
    };
    const From *leading = leadingTable(select.from);
    if (!leading || select.distinct || select.grouped || std::ranges::any_of(select.items, hasWindow))
        return;
    const Source &source = *scope->source(leading->source);
    const auto clustered = std::ranges::find(source.table->indexes, true, &Index::clustered);
    if (clustered == source.table->indexes.end())
        return;
    for (const IndexColumn &part : clustered->columns)
        query.orderBy.push_back(directed(source.column(part.column), part.descending));
}

void Binder::bindUnionOrder(const syntax::Query &written, Query &query) {
    for (const syntax::OrderItem &term : written.orderBy) {
        int item = itemPointedAt(*term.value, query);
        if (const auto *name = term.value->as<syntax::ColumnName>(); name && item < 0)
            item = itemWrittenAs(*name, written.selects.front(), query);
        if (item < 0)
            fail(Error::OrderNotInUnion);
        query.orderBy.push_back(directed(integer(item + 1), term.descending));
    }
}

} // namespace sqlserver
