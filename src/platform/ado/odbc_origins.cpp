/*
 * Finds out from the text of a SELECT which table column each result column shows, and adds key
 * columns that the text lacks. The constructor parses the batch, lists the FROM tables in order
 * and builds one origin for each expected column; addTo later writes these into the columns the
 * server really sent. Both are matched by position alone, so the origins must keep the order of
 * the SELECT list. When the statement or a "*" can't be resolved, there are no origins and the
 * columns stay as they are.
 */
#include "platform/ado/odbc_origins.h"

#include "platform/ado/bracketed_name.h"
#include "platform/sqlserver/catalog/schema.h"
#include "platform/sqlserver/syntax/parser.h"
#include "platform/system/exception.h"

using namespace Qt::StringLiterals;

namespace ado {

namespace {

using sqlserver::sameName;
namespace syntax = sqlserver::syntax;
using Sources = std::vector<OdbcOrigins::Source>;
using Origins = std::vector<OdbcOrigins::Origin>;

std::shared_ptr<const syntax::Script> parsedSelect(const QString &batch) {
    // Spares the parser texts that can't qualify, such as those starting with DECLARE or WITH.
    if (!QStringView(batch).trimmed().startsWith(u"SELECT", Qt::CaseInsensitive))
        return {};
    try {
        return syntax::parseBatch(batch);
    } catch (const DatabaseError &) {
        return {}; // a real server knows more of the language
    }
}

const syntax::Select *plainSelect(const syntax::Script &script) {
    const auto *query =
        script.statements.size() == 1 ? script.statements.front()->as<syntax::Query>() : nullptr;
    if (!query || query->selects.size() != 1)
        return nullptr;
    const syntax::Select &select = query->selects.front();
    // With DISTINCT or GROUP BY a result row is no single table row, and INTO returns no rows.
    return select.distinct || select.into || !select.groupBy.empty() ? nullptr : &select;
}

void collect(const syntax::TableSource &source, const FindBaseTable &find, Sources &sources) {
    if (const auto *join = source.as<syntax::Join>()) {
        // Left before right, because "*" over a join lists its columns in that order.
        collect(*join->left, find, sources);
        collect(*join->right, find, sources);
    } else if (const auto *named = source.as<syntax::NamedTable>()) {
        const syntax::ObjectName &name = named->name;
        const bool inDbo = !name.isTemporary() && (name.schema.isEmpty() || sameName(name.schema, u"dbo"));
        sources.push_back({named->alias.isEmpty() ? name.name : named->alias,
                           inDbo ? find(name.database, name.name) : nullptr});
    } else {
        // The table stays null: columns taken from it count as expressions, and a "*" over it
        // leaves the whole SELECT without origins.
        sources.emplace_back().alias = source.as<syntax::DerivedTable>()->alias;
    }
}

OdbcOrigins::Origin originOf(const syntax::Expression &value, const Sources &sources) {
    const auto *column = value.as<syntax::ColumnName>();
    for (int place = 0; column && place < std::ssize(sources); ++place) {
        const auto &[alias, table] = sources[size_t(place)];
        // A name without a table fits the first known table that has such a column.
        if (!table || !(column->table.isEmpty() || sameName(column->table, alias)))
            continue;
        for (const QString &name : table->columns)
            if (sameName(name, column->name))
                return {place, name};
    }
    return {};
}

Origins originsOf(const syntax::Select &select, const Sources &sources) {
    Origins origins;
    for (const syntax::SelectItem &item : select.items) {
        // Assigning to variables returns no columns.
        if (item.kind == syntax::SelectItem::Kind::Assignment)
            return {};
        if (item.kind == syntax::SelectItem::Kind::Value) {
            origins.push_back(originOf(*item.value, sources));
            continue;
        }
        for (int place = 0; place < std::ssize(sources); ++place) {
            const auto &[alias, table] = sources[size_t(place)];
            if (!item.table.name.isEmpty() && !sameName(item.table.name, alias))
                continue;
            if (!table)
                return {}; // "*" stands for an unknown number of columns
            for (const QString &name : table->columns)
                origins.push_back({place, name});
        }
    }
    return origins;
}

} // namespace

OdbcOrigins::OdbcOrigins(const QString &batch, bool keyColumns, const FindBaseTable &find) : text(batch) {
    const std::shared_ptr<const syntax::Script> script = parsedSelect(batch);
    const syntax::Select *select = script ? plainSelect(*script) : nullptr;
    if (!select)
        return;
    for (const syntax::TableSourcePtr &source : select->from)
        collect(*source, find, sources);
    origins = originsOf(*select, sources);
    // Beside a plain column stands no aggregate, so more columns do no harm.
    if (keyColumns && sources.size() == 1 && std::ranges::count(origins, 0, &Origin::source))
        addKeyColumns(select->items.back().source.end);
}

void OdbcOrigins::addKeyColumns(qsizetype at) {
    QString added;
    for (const QString &column : sources.front().table->key) {
        // With the key A, B and SELECT B, only ", [A]" is added after the last item and marked
        // hidden. Origins and text grow together, so their positions still agree.
        if (shows(0, column))
            continue;
        origins.push_back({0, column, true});
        added += u", "_s + bracketedName(column);
    }
    text.insert(at, added);
}

bool OdbcOrigins::shows(int source, const QString &column) const {
    return std::ranges::any_of(
        origins, [&](const Origin &one) { return one.source == source && sameName(one.column, column); });
}

// A row is found again by its table's name, so of a table joined with itself only one mention counts.
bool OdbcOrigins::isFirstMention(int source) const {
    // Tables are compared by pointer, so find must give one object for one table. The order of the
    // columns decides: of SELECT b.X, a.X over T a and T b, b counts.
    return std::ranges::find_if(origins, [&](const Origin &one) {
               return one.source >= 0 && sources[size_t(one.source)].table == sources[size_t(source)].table;
           })->source == source;
}

bool OdbcOrigins::addTo(Columns &columns) const {
    // Without origins nothing was foretold, so whatever columns came are accepted.
    if (std::ssize(origins) != columns.size())
        return origins.empty();
    for (qsizetype place = 0; place < columns.size(); ++place) {
        const Origin &origin = origins[size_t(place)];
        // Expressions and further mentions of a table keep their base fields as they came.
        if (origin.source < 0 || !isFirstMention(origin.source))
            continue;
        const BaseTable &table = *sources[size_t(origin.source)].table;
        Column &column = columns[place];
        column.baseDatabase = table.database;
        column.baseTable = table.name;
        column.baseColumn = origin.column;
        column.hidden = origin.hidden;
        // Half a key would pass for a whole one and find several rows.
        column.key =
            table.key.contains(origin.column, Qt::CaseInsensitive) &&
            std::ranges::all_of(table.key, [&](const QString &part) { return shows(origin.source, part); });
    }
    return true;
}

} // namespace ado
