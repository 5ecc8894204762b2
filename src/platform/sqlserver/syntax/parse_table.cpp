/*
 * Reads the statements that define tables, their keys and their indexes. CREATE TABLE and ALTER
 * TABLE ADD share addTableElement(), which sorts what it reads into columns, defaults and keys. A
 * key written beside a column lands in the same list as one written on its own, so users of the
 * tree find both in one place. Storage options are read past and leave nothing in the nodes.
 */
#include "platform/sqlserver/syntax/grammar.h"

namespace sqlserver::syntax {

namespace {

void refuseOtherConstraints(const TokenReader &reader) {
    if (reader.seesAny({"FOREIGN", "REFERENCES", "CHECK"}))
        reader.unsupported("FOREIGN KEY and CHECK constraints");
}

} // namespace

CreateTable Grammar::createTable() {
    CreateTable node{objectName()};
    expect("(");
    do
        addTableElement(node.elements);
    while (accept(",") && !sees(")")); // a last comma is let pass
    expect(")");
    skipStorageOptions();
    return node;
}

Statement::Node Grammar::alterTable() {
    ObjectName altered = objectName();
    if (accept("DROP"))
        return dropFromTable(std::move(altered));
    if (accept("ALTER", "COLUMN")) {
        AlterColumn node{std::move(altered)};
        const int first = here();
        node.column.name = name();
        node.column.type = type();
        // Needed for the call alone: the loop lets in just COLLATE, NOT and NULL, and none of
        // these adds a key.
        std::vector<Key> noKeys;
        while (seesAny({"COLLATE", "NOT", "NULL"}))
            addColumnProperty(node.column, noKeys);
        node.column.source = since(first);
        return node;
    }

    // The two-word accept() takes both words or none, so after a failed WITH CHECK the reader
    // still stands at WITH. Neither form is recorded.
    if (!accept("WITH", "CHECK"))
        accept("WITH", "NOCHECK");
    expect("ADD");
    AddToTable node{std::move(altered)};
    do {
        addTableElement(node.elements);
        // One flag for the whole statement, raised as soon as one element has WITH VALUES.
        node.withValues |= accept("WITH", "VALUES");
    } while (accept(","));
    return node;
}

DropFromTable Grammar::dropFromTable(ObjectName altered) {
    DropFromTable node{std::move(altered)};
    // Holds across commas until another COLUMN or CONSTRAINT changes it: DROP COLUMN a, b,
    // CONSTRAINT c gives the columns a and b and the constraint c. A name with neither word before
    // it counts as a constraint.
    bool ofColumns = false;
    do {
        if (seesAny({"COLUMN", "CONSTRAINT"}))
            ofColumns = take().is("COLUMN");
        node.ifExists |= accept("IF", "EXISTS");
        (ofColumns ? node.columns : node.constraints).push_back(name());
    } while (accept(","));
    return node;
}

void Grammar::addTableElement(TableElements &elements) {
    if (seesName()) {
        elements.columns.push_back(columnDefinition(elements.keys));
        return;
    }
    const QString constraintName = accept("CONSTRAINT") ? name() : QString();
    refuseOtherConstraints(*this);
    if (accept("DEFAULT")) {
        Default added = defaultValue(constraintName);
        expect("FOR");
        elements.defaults.push_back({name(), std::move(added)});
        return;
    }
    elements.keys.push_back(key(constraintName));
    // key() lets a missing column list pass for the sake of keys beside a column. Here there is no
    // column to fall back on.
    if (elements.keys.back().columns.empty())
        unexpected();
}

ColumnDefinition Grammar::columnDefinition(std::vector<Key> &keys) {
    const int first = here();
    ColumnDefinition column{.name = name()};
    if (sees("AS"))
        unsupported("computed columns");
    column.type = type();
    while (addColumnProperty(column, keys)) {
    }
    column.source = since(first);
    return column;
}

// Reads one property and returns false when none follows, which ends the loop in
// columnDefinition(). A constraint name is kept for defaults and keys and dropped for the other
// properties.
bool Grammar::addColumnProperty(ColumnDefinition &column, std::vector<Key> &keys) {
    const QString constraintName = accept("CONSTRAINT") ? name() : QString();
    refuseOtherConstraints(*this);
    if (accept("NULL")) {
        column.nullable = true;
    } else if (accept("NOT")) {
        expect("NULL");
        column.nullable = false;
    } else if (accept("COLLATE")) {
        column.collation = name();
    } else if (accept("DEFAULT")) {
        column.defaultValue = defaultValue(constraintName);
    } else if (accept("IDENTITY")) {
        column.identity.emplace();
        if (accept("(")) {
            column.identity->seed = wholeNumber();
            expect(",");
            column.identity->increment = wholeNumber();
            expect(")");
        }
    } else if (seesAny({"PRIMARY", "UNIQUE"}) || !constraintName.isEmpty()) {
        // Also reached with a constraint name that no known property follows; key() then fails at
        // its expect("UNIQUE").
        keys.push_back(key(constraintName));
        // "a int PRIMARY KEY" names no columns, so the key gets the single column a.
        if (keys.back().columns.empty())
            keys.back().columns.push_back({column.name});
    } else {
        return false;
    }
    return true;
}

Default Grammar::defaultValue(QString constraintName) {
    const int first = here();
    Default node{std::move(constraintName), value()};
    // Keeps the wording beside the tree. The range ends with the last token of the value, so
    // DEFAULT (0) FOR a gives "(0)".
    node.text = since(first).in(text).toString();
    return node;
}

Key Grammar::key(QString constraintName) {
    Key node{.constraintName = std::move(constraintName), .primary = accept("PRIMARY", "KEY")};
    if (!node.primary)
        expect("UNIQUE");
    // A primary key is clustered unless NONCLUSTERED is written, a unique one only if CLUSTERED
    // is. For a plain UNIQUE both accepts fail and node.primary is false, so the result is false.
    node.clustered = accept("CLUSTERED") || (!accept("NONCLUSTERED") && node.primary);
    if (sees("("))
        node.columns = bracketedListOf(&Grammar::keyColumn);
    skipStorageOptions();
    return node;
}

Key::Column Grammar::keyColumn() { return {.name = name(), .descending = !accept("ASC") && accept("DESC")}; }

Statement::Node Grammar::truncate() {
    expect("TABLE");
    return TruncateTable{objectName()};
}

CreateIndex Grammar::createIndex() {
    CreateIndex node;
    node.unique = accept("UNIQUE");
    // Unlike a primary key, an index is clustered only when the text says so.
    node.clustered = !accept("NONCLUSTERED") && accept("CLUSTERED");
    expect("INDEX");
    node.name = name();
    expect("ON");
    node.table = objectName();
    node.columns = bracketedListOf(&Grammar::keyColumn);
    if (accept("INCLUDE"))
        node.include = bracketedListOf(&Grammar::plainName);
    if (sees("WHERE"))
        unsupported("filtered indexes");
    skipStorageOptions();
    return node;
}

// "i ON t" or "t.i".
DropIndex Grammar::dropIndex() {
    DropIndex node{.ifExists = accept("IF", "EXISTS")};
    std::vector<QString> parts = nameParts();
    // The last part is the index and the rest the table: dbo.t.i gives i and dbo.t. With a single
    // part nothing is left, so ON must name the table.
    node.name = parts.back();
    parts.pop_back();
    if (parts.empty()) {
        expect("ON");
        parts = nameParts();
    }
    node.table = objectNameOf(std::move(parts));
    return node;
}

// Where and how densely a real server stores the pages.
void Grammar::skipStorageOptions() {
    for (;;) {
        if (acceptAny({"ON", "TEXTIMAGE_ON"})) {
            // PRIMARY is tried by itself first; any other place has to pass as a name.
            if (!accept("PRIMARY"))
                name();
        } else if (accept("WITH", "FILLFACTOR")) {
            expect("=");
            wholeNumber();
        } else if (sees("WITH") && peek(1).is("(")) {
            take();
            skipBracketed();
        } else {
            // Any other WITH stays untaken for the caller, such as the WITH VALUES that
            // alterTable() looks for.
            return;
        }
    }
}

} // namespace sqlserver::syntax
