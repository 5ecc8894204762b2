/*
 * Carries a field's new name into the definitions, texts, templates and rights filters that
 * mention the former one. followNewFieldName takes the given tables one by one, first in the
 * firm's database if it is connected, then in the common one, and renameInDefinitions does the
 * work for one table in one database. Columns that hold just the name are changed by an UPDATE;
 * longer texts are read, rewritten in memory and stored only where they differ. Table components
 * in memory follow after the commit, so a rollback leaves them with the former name.
 */
#include "main/user_definitions/renamed_user_field.h"

#include "main/r_data.h"
#include "main/user_definitions/renamed_user_table.h"
#include "main/user_definitions/user_columns.h"
#include "platform/ado/query_text.h"
#include "tables/rows_by_sql.h"
#include "tables/transaction.h"
#include "tables/user_defined/required_field.h"

#include <QRegularExpression>

using namespace Qt::StringLiterals;

namespace {

// One place where a field name can stand. The condition becomes part of a WHERE clause, so a new
// entry has to use the parameter :Table and no other.
struct Naming {
    QStringView table, column;
    QStringView where; // the rows about the table with the field, which is :Table
};
constexpr QStringView ofTable = u"[TABLENAME]=:Table";
// CODEFLTKLUCZ and POZOBIEGDOK are not matched by a table name of their own: the row they point to
// in FLTKLUCZ or OBIEGDOK tells which table they are about.
constexpr QStringView ofFilter = u"[X_IFiltr] IN (SELECT [X_I] FROM FLTKLUCZ WHERE [TABLENAME]=:Table)";
constexpr QStringView ofAction = u"[X_IAction] IN (SELECT [X_I] FROM OBIEGDOK WHERE [Tabela]=:Table)";

constexpr Naming names[] = {
    {u"USERFIELDS", u"KEYFIELD", ofTable},
    {u"USERFIELDS", u"LOOKUPKEYFIELD", u"[LOOKUPTABLE]=:Table"},
    {u"USERFIELDS", u"LOOKUPRESULTFIELD", u"[LOOKUPTABLE]=:Table"},
    {u"FDRIGHTS", u"FIELDNAME", u"[X_I_TABLE] IN (SELECT [X_I] FROM TBRIGHTS WHERE [TABLENAME]=:Table)"},
    {u"CODEFLTKLUCZ", u"Pole", ofFilter},
    {u"ACTZEST", u"FIELDNAME", ofTable},
    {u"ACTZEST", u"FIELDNAME2", ofTable},
    {u"ACTZEST", u"FIELDNAME3", ofTable},
    {u"POZOBIEGDOK", u"Pole_1", ofAction},
    {u"POZOBIEGDOK", u"Pole_2", ofAction},
    {u"POZOBIEGDOK", u"Pole_3", ofAction},
};
// Texts in which it stands in brackets.
constexpr Naming texts[] = {
    {u"USERFIELDS", u"DEF", ofTable},
    {u"USERFIELDS", u"CALCVALUE", ofTable},
    {u"USERTRIGGERS", u"DEF", ofTable},
    {u"USERTRIGGERS", u"CONDITION", ofTable},
    {u"USERTRIGGERS", u"KOMUNIKAT", ofTable},
    {u"USERTABLES", u"PFILTER", u"UPPER([NAME])=:Table"},
    {u"FLTKLUCZ", u"FILTER", ofTable},
    {u"OBIEGDOK", u"Warunek", u"[Tabela]=:Table"},
    {u"OBIEGDOK", u"Email", u"[Tabela]=:Table"},
    {u"OBIEGDOK", u"Tytul", u"[Tabela]=:Table"},
    {u"OBIEGDOK", u"Tresc", u"[Tabela]=:Table"},
};

// "{$#Field}", or "{TABLE.$#Field}" where the table is given.
QString withNewReference(QString text, const QString &table, const QString &former, const QString &name) {
    // With an empty table just the form without a table matches. The marks before the name may be
    // absent and are kept: for table T and a change from A to B, "{T.$#A}" becomes "{T.$#B}" and
    // "{T.A}" becomes "{T.B}". The closing brace is part of the pattern, so "{T.AB}" stays.
    const QString place = table.isEmpty() ? QString() : QRegularExpression::escape(table + u'.');
    const QRegularExpression reference(
        u"(\\{%1[$#%&^]*)%2\\}"_s.arg(place, QRegularExpression::escape(former)),
        QRegularExpression::CaseInsensitiveOption);
    return text.replace(reference, u"\\1"_s + name + u'}');
}

// Not within a quoted text: "like '[A]%'" is no column.
QString withNewColumn(const QString &text, const QString &former, const QString &name) {
    QString result;
    for (qsizetype at = 0, end; at < text.size(); at = end) {
        // Cuts the text into passages and compares each as a whole with the bracketed name. Taking
        // at least one character guarantees that the loop moves on. From A to B, "[A]='[A]'"
        // becomes "[B]='[A]'".
        end = std::max(at + 1, ado::passageEnd(text, at));
        const QStringView passage = QStringView(text).sliced(at, end - at);
        const bool isIt = passage.compare(bracketed(former), Qt::CaseInsensitive) == 0;
        result += isIt ? QStringView(bracketed(name)) : passage;
    }
    return result;
}

// For texts that belong to the table itself, where the field may stand without a table's name: as
// a bracketed column, as a reference, or within the message about a required field.
QString withNewName(const QString &text, const QString &former, const QString &name) {
    return withNewReference(withNewColumn(text, former, name), {}, former, name)
        .replace(rado::requiredFieldMessage(former), rado::requiredFieldMessage(name));
}

// "A;B DESC"
QString withNewNameInOrder(QString order, const QString &former, const QString &name) {
    // The name must not touch another word character: from A to C, "A;AB DESC" becomes "C;AB
    // DESC". Unicode properties make letters such as "Ł" count as word characters, so that "AŁ"
    // isn't taken for an A either.
    const QRegularExpression item(u"(?<![\\w])%1(?![\\w])"_s.arg(QRegularExpression::escape(former)),
                                  QRegularExpression::CaseInsensitiveOption |
                                      QRegularExpression::UseUnicodePropertiesOption);
    return order.replace(item, name);
}

// A filter of another table may ask this one.
QString withNewNameInSelect(const QString &outwardTable, const QString &filter, const QString &renamedIn,
                            const QString &former, const QString &name) {
    const QRegularExpression asksIt(u"\\bselect\\b.*\\b%1\\b"_s.arg(QRegularExpression::escape(renamedIn)),
                                    QRegularExpression::CaseInsensitiveOption |
                                        QRegularExpression::DotMatchesEverythingOption);
    // If the other table has a field of the former name itself, a bracketed name could mean
    // either, so the filter stays as it is. It also stays when no component is found, as its
    // fields can't be looked up then.
    const RADOTable *own = RADOTable::FindTableByName(outwardTable);
    return own && !own->FindField(former) && filter.contains(asksIt) ? withNewColumn(filter, former, name)
                                                                     : filter;
}

// The caller passes the whole WHERE clause in where, or an empty text for all rows; place.where is
// not read here. The table needs a column X_I, by which a changed text is written back.
void changeTexts(const Naming &place, const QString &where, const SqlParameters &table, bool common,
                 const std::function<QString(const QString &)> &change) {
    const auto rows = selectRows(
        WhichDatabase(common), u"SELECT [X_I],[%1] FROM %2%3"_s.arg(place.column, place.table, where), table);
    for (const TDataSet &row : rows) {
        const QString text = row.FieldByName(place.column).AsString(), changed = change(text);
        if (changed != text)
            changeRows(WhichDatabase(common),
                       u"UPDATE %1 SET [%2]=:Text WHERE [X_I]=:Row"_s.arg(place.table, place.column),
                       {{u"Text"_s, changed}, {u"Row"_s, row.FieldByName(u"X_I").AsInteger()}});
    }
}

// Texts about any table may name it, and templates of papers.
void changeAllTexts(const QString &outwardTable, bool common,
                    const std::function<QString(const QString &)> &change) {
    for (const Naming &place : texts)
        if (TableExists(place.table.toString(), common))
            changeTexts(place, {}, {}, common, change);
    changeTemplates(u'{' + outwardTable + u'.', common, change);
}

void renameInDefinitions(const QString &outwardTable, const QString &former, const QString &name,
                         bool common) {
    const SqlParameters table = {{u"Table"_s, outwardTable}};
    for (const Naming &place : names)
        if (TableExists(place.table.toString(), common)) {
            // The values follow the order in which the statement names them: Name, Former, Table.
            SqlParameters values = {{u"Name"_s, name}, {u"Former"_s, former}};
            values.insert(values.end(), table.begin(), table.end());
            changeRows(WhichDatabase(common),
                       u"UPDATE %1 SET [%2]=:Name WHERE [%2]=:Former AND %3"_s.arg(place.table, place.column,
                                                                                   place.where),
                       values);
        }
    // Two passes over the same places: this one takes rows about the table and changes names
    // without a table, the next takes all rows and changes only references that name the table.
    for (const Naming &place : texts)
        if (TableExists(place.table.toString(), common))
            changeTexts(place, u" WHERE "_s + place.where.toString(), table, common,
                        [&](const QString &text) { return withNewName(text, former, name); });
    changeAllTexts(outwardTable, common,
                   [&](const QString &text) { return withNewReference(text, outwardTable, former, name); });
    // This column lists fields without brackets, so whole words are replaced here, where the other
    // texts are searched for bracketed names.
    if (common)
        changeTexts({u"USERTABLES", u"ORDER", {}}, u" WHERE UPPER([NAME])=:Table"_s, table, common,
                    [&](const QString &order) { return withNewNameInOrder(order, former, name); });
    // _Bin tells that the rights are those of the common database; then there are none of the
    // firm's to change. The stored table's name is looked up once, when the function is made, and
    // not again for each filter.
    if (RDM && (common || !RDM->TbRightsT->_Bin))
        changeFiltersOfRights(
            common, [&, renamed = tableBehind(outwardTable)](const QString &of, const QString &filter) {
                const QString text = withNewReference(filter, outwardTable, former, name);
                return of == outwardTable ? withNewName(text, former, name)
                                          : withNewNameInSelect(of, text, renamed, former, name);
            });
}

} // namespace

void changeTemplates(const QString &named, bool common,
                     const std::function<QString(const QString &)> &change) {
    // An underscore matches any one character, so LIKE may also find templates without the text.
    // Those are read, but not written unless change alters them.
    const QString pattern = u'%' + QString(named).replace(u'[', u'_') + u'%'; // "[A]" would stand for an "A"
    if (TableExists(u"MAKIETY"_s, common))
        changeTexts({u"MAKIETY", u"MAKIETA", {}}, u" WHERE [MAKIETA] LIKE :Named"_s, {{u"Named"_s, pattern}},
                    common, change);
}

// Brace and dot are part of what is replaced, so a new name for ORD leaves "{ORDERS.Field}" alone.
void followNewTableInTexts(const QString &former, const QString &name, bool common) {
    changeAllTexts(former, common, [&](QString text) {
        return text.replace(u'{' + former + u'.', u'{' + name + u'.', Qt::CaseInsensitive);
    });
}

void followNewFieldName(const QStringList &outwardTables, const QString &former, const QString &name) {
    for (const QString &table : outwardTables) {
        if (isConnected(companyDatabase))
            renameInDefinitions(table, former, name, false);
        renameInDefinitions(table, former, name, true);
    }
    // Names and tables are captured by value, because the function may run when the caller's
    // arguments are gone.
    afterCommit(commonDatabase, [=] {
        for (RADOTable *table : tablesOfAllModules())
            if (outwardTables.contains(table->_OutTableName)) { // its next open would ask for the former one
                table->IndexFieldNames = withNewNameInOrder(table->IndexFieldNames, former, name);
                table->PFilter = withNewColumn(table->PFilter, former, name);
            }
    });
}
