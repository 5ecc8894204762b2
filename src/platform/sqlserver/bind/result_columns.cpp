/*
 * Describes the columns of a bound query twice: for the client that reads the rows, and for a
 * table that is to hold them. Both functions walk the outputs in order, so entry i of the result
 * belongs to output i, and both give a bare NULL a real type first. The origin of an output leads
 * back to a column of a base table; the client's description takes names and key from it, the
 * table's only the identity.
 */
#include "platform/sqlserver/bind/result_columns.h"

#include "platform/sqlserver/bind/conversions.h"

#include <algorithm>

namespace sqlserver {

using namespace bound;

namespace {

// A client finds a row again by the table's name, so of a table joined with itself only one mention counts.
bool isFirstMention(const Origin &origin, const Query &query) {
    // The caller's origin belongs to one of these outputs, so the search cannot come back empty
    // and its result is used unchecked. The order of the select list decides, not that of the
    // FROM: if b.X comes before a.Y in a self-join, b is the mention that counts.
    const auto first = std::ranges::find_if(query.columns, [&](const Output &other) {
        return other.origin.table && other.origin.table->source == origin.table->source;
    });
    return first->origin.source == origin.source;
}

// Half a key would pass for a whole one and find several rows.
bool isPartOfShownKey(const Origin &origin, const Query &query) {
    const Index *key = origin.table->key();
    if (!key || !std::ranges::count(key->columns, origin.column, &IndexColumn::column))
        return false;
    // With a key on (A, B), a query that gives only A marks nothing, and one that gives both marks
    // both. Both must come from the same mention of the table. Hidden outputs count as well.
    return std::ranges::all_of(key->columns, [&](const IndexColumn &part) {
        return std::ranges::any_of(query.columns, [&](const Output &other) {
            return other.origin.table && other.origin.source == origin.source &&
                   other.origin.column == part.column;
        });
    });
}

} // namespace

ado::Columns resultColumns(const Query &query) {
    ado::Columns columns;
    columns.reserve(query.columns.size());
    for (const Output &output : query.columns) {
        const SqlType type = definite(output.type);
        ado::Column &column =
            columns.emplace_back(ado::Column{.name = output.name,
                                             .type = type.type,
                                             .size = isText(type.type) || isBinary(type.type) ? type.size : 0,
                                             .nullable = output.nullable,
                                             .hidden = output.hidden});
        const Origin &origin = output.origin;
        // Computed columns and later mentions keep the defaults: no base names, no identity, no
        // key.
        if (!origin.table || !isFirstMention(origin, query))
            continue;
        const Column &base = origin.table->columns[size_t(origin.column)];
        column.baseDatabase = origin.table->database;
        column.baseTable = origin.table->name;
        column.baseColumn = base.name;
        column.identity = base.identity;
        column.key = isPartOfShownKey(origin, query);
    }
    return columns;
}

// The query needs at least one SELECT, because the first one's FROM is read without a check.
std::vector<Column> tableColumns(const Query &query) {
    const std::vector<From> &from = query.selects.front().from;
    // An identity column stays one if the rows come from its table alone.
    bool takesIdentity = from.size() == 1 && !from.front().table.isEmpty();
    std::vector<Column> columns;
    for (const Output &output : query.columns) {
        SqlType type = definite(output.type);
        const bool sizeUnknown =
            isUnlimited(type) && (type.type == ado::Type::VarChar || type.type == ado::Type::NVarChar ||
                                  type.type == ado::Type::VarBinary);
        Column column{.name = output.name,
                      .type = sizeUnknown ? varying(type.type, 0) : type,
                      .nullable = output.nullable};
        const Column *base =
            output.origin.table ? &output.origin.table->columns[size_t(output.origin.column)] : nullptr;
        // The exchange runs only for an identity column, so plain columns before it don't use up
        // the flag. In SELECT Id, Id the first output becomes the identity and the second an
        // ordinary column.
        if (base && base->identity && std::exchange(takesIdentity, false)) {
            column.identity = true;
            column.seed = base->seed;
            column.increment = base->increment;
        }
        columns.push_back(std::move(column));
    }
    return columns;
}

} // namespace sqlserver
