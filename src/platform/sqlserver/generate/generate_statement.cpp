/*
 * Turns bound queries, values, inserts, updates and deletes into the text of one SQLite statement.
 * Every generate function makes a writer of its own, appends the clauses in the order SQL wants
 * them and takes the text with finish(), which moves it out, so a writer serves for one statement.
 * Queries nest: writeQuery writes its selects, writeSelect their sources, and writeSource comes
 * back to writeQuery for a source that is itself a query.
 */
#include "platform/sqlserver/generate/sql_writer.h"

namespace sqlserver {

using namespace bound;

// An absent expression drops its keyword too, so callers pass optional parts such as WHERE or
// LIMIT without testing them.
void SqlWriter::writeClause(QByteArrayView words, const ExpressionPtr &expression) {
    if (!expression)
        return;
    *this << words;
    write(*expression);
}

void SqlWriter::writeClause(QByteArrayView words, std::span<const ExpressionPtr> expressions) {
    if (expressions.empty())
        return;
    *this << words;
    writeList(expressions);
}

void SqlWriter::writeAlias(int source) { *this << "t" << QByteArray::number(source); }

void SqlWriter::writeSubquery(const Query &query) {
    *this << "(";
    writeQuery(query);
    *this << ")";
}

void SqlWriter::writeQuery(const Query &query, bool namesColumns) {
    const bool several = query.selects.size() > 1;
    for (const Select &select : query.selects) {
        // The link is stored on the later of two selects, so unionAll of the first one is not
        // looked at.
        if (&select != &query.selects.front())
            *this << (select.unionAll ? " UNION ALL " : " UNION ");
        // SQLite's LIMIT belongs to the whole union, TOP to one SELECT.
        const bool enclosed = several && select.limit;
        *this << (enclosed ? "SELECT * FROM (" : "");
        // If the second of two selects has a limit of 5, the text becomes SELECT ... UNION SELECT
        // * FROM (SELECT ... LIMIT 5).
        writeSelect(select, namesColumns);
        if (enclosed) {
            writeClause(" LIMIT ", select.limit);
            *this << ")";
        }
    }
    writeClause(" ORDER BY ", query.orderBy);
    // SQLite wants LIMIT after ORDER BY, and so it counts the sorted rows. In a union the limits
    // already stand inside their own selects.
    if (!several)
        writeClause(" LIMIT ", query.selects.front().limit);
}

void SqlWriter::writeSelect(const Select &select, bool namesColumns) {
    *this << (select.distinct ? "SELECT DISTINCT " : "SELECT ");
    for (size_t i = 0; i < select.items.size(); ++i) {
        writeClause(i ? ", " : "", select.items[i]);
        // Columns of a query used as a source are named by position, c0, c1 and so on, so they
        // need no name of their own and cannot clash.
        if (namesColumns)
            *this << " AS c" << QByteArray::number(qint64(i));
    }
    writeFrom(select.from);
    writeClause(" WHERE ", select.where);
    writeClause(" GROUP BY ", select.groupBy);
    writeClause(" HAVING ", select.having);
}

// To SQLite a comma is a join like the others, taken from left to right; to the server it binds last. That
// comes to the same unless a join keeps the unmatched rows of its right side.
void SqlWriter::writeFrom(const std::vector<From> &list) {
    for (const From &from : list) {
        const bool first = &from == &list.front();
        bool keepsRight = false;
        // Joins nest on their left, so this walk meets the joins of the entry that stand outside
        // parentheses. In "a, b RIGHT JOIN c" SQLite would join c to a and b together, and an
        // unmatched row of c would come once instead of once for every row of a.
        for (const From *join = &from; join; join = join->left.get())
            keepsRight = keepsRight || join->keepsRight;
        *this << (first ? " FROM " : ", ");
        writeSource(from, !first && keepsRight);
    }
}

void SqlWriter::writeSource(const From &from, bool enclosed) {
    if (from.join) {
        *this << (enclosed ? "(" : "");
        // The left side needs no parentheses because SQLite groups joins from the left anyway. A
        // join on the right side would be regrouped without them.
        writeSource(*from.left, false);
        *this << from.join;
        writeSource(*from.right, true);
        writeClause(" ON ", from.on);
        *this << (enclosed ? ")" : "");
        return;
    }
    // MATERIALIZED makes SQLite compute the query as a whole instead of merging it into the
    // statement around it.
    if (from.query) {
        *this << (from.materialized ? "(WITH whole AS MATERIALIZED (" : "(");
        writeQuery(*from.query, true);
        *this << (from.materialized ? ") SELECT * FROM whole)" : ")");
    }
    *this << from.table << " AS ";
    writeAlias(from.source);
}

SqliteText generateQuery(const Query &query) {
    SqlWriter writer;
    writer.writeQuery(query);
    return writer.finish();
}

// Without a value the text stays empty, as SELECT is left out with it.
SqliteText generateValue(const ExpressionPtr &value) {
    SqlWriter writer;
    writer.writeClause("SELECT ", value);
    return writer.finish();
}

SqliteText generateInsert(const Insert &insert) {
    SqlWriter writer;
    writer << "INSERT INTO " << insert.table->source;
    // The exchange yields the opening text once and the comma from then on. The closing
    // parenthesis comes with the text that follows, ") SELECT " or ") VALUES (".
    const char *separator = " (";
    for (const Column &column : insert.table->columns)
        writer << std::exchange(separator, ", ") << quotedName(column.name);
    // With sources the first entry of rows is the select list, so there must be one.
    if (!insert.from.empty()) {
        writer.writeClause(") SELECT ", insert.rows.front());
        writer.writeFrom(insert.from);
        return writer.finish();
    }
    separator = ") VALUES (";
    for (const Expressions &row : insert.rows)
        writer.writeClause(std::exchange(separator, "), ("), row);
    writer << ")";
    return writer.finish();
}

SqliteText generateUpdate(const Change &update) {
    SqlWriter writer;
    writer << "UPDATE " << update.table->source << " AS ";
    writer.writeAlias(update.source);
    const char *separator = " SET ";
    for (const auto &[column, value] : update.assignments) {
        // An assignment holds the index of its column in the table. SQLite takes no alias before a
        // column name in SET.
        writer << std::exchange(separator, ", ") << quotedName(update.table->columns[size_t(column)].name);
        writer.writeClause(" = ", value);
    }
    writer.writeFrom(update.from);
    writer.writeClause(" WHERE ", update.where);
    return writer.finish();
}

SqliteText generateDelete(const Change &remove) {
    SqlWriter writer;
    writer << "DELETE FROM " << remove.table->source << " AS ";
    writer.writeAlias(remove.source);
    writer.writeClause(" WHERE ", remove.where);
    return writer.finish();
}

} // namespace sqlserver
