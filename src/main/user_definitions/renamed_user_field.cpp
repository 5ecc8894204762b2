#include "main/user_definitions/renamed_user_field.h"

#include "foundation/connection_strings.h"
#include "foundation/lib_general.h"
#include "main/company_databases.h"
#include "main/data.h"
#include "main/firms/stored_tables.h"
#include "main/r_data.h"
#include "main/user_definitions/renamed_user_table.h"
#include "tables/select/rado_statements.h"
#include "tables/transaction.h"

#include <QRegularExpression>

using namespace Qt::StringLiterals;

namespace {

// --- The column

struct RenamedColumn {
    QString table, former, name;

    QString script() const {
        const auto quoted = [](QString text) { return text.replace(u'\'', u"''"_s); };
        return u"EXEC sp_rename N'%1.%2', N'%3', 'COLUMN'"_s.arg(quoted(bracketed(table)),
                                                                 quoted(bracketed(former)), quoted(name));
    }
    bool isIn(const QString &database) const {
        const QStringList columns = columnsIn(database, table);
        if (!columns.contains(former, Qt::CaseInsensitive))
            return false;
        if (columns.contains(name, Qt::CaseInsensitive) && former.compare(name, Qt::CaseInsensitive) != 0)
            Lib::RaiseException(u"Nazwa musi być unikalna (%1)"_s.arg(name));
        return true;
    }
};

// The databases of other firms take no part in the transaction, so the change there is taken back by hand.
// They come first, while nobody waits for us.
void renameInOtherFirms(const RenamedColumn &column, const QStringList &databases) {
    const auto committed = std::make_shared<bool>(false);
    const auto renamed = std::make_shared<QStringList>();
    afterCommit(true, [committed] { *committed = true; });
    afterAllOrNothing([=, back = RenamedColumn{column.table, column.name, column.former}] {
        for (const QString &database : *committed ? QStringList() : *renamed)
            runScript(database, back.script());
    });
    for (const QString &database : databases) {
        runScript(database, column.script());
        *renamed += database;
    }
}

bool isFirmConnected() {
    const TADOConnection *company = sqlConnection(false);
    return company && company->Connected();
}

void renameColumn(const RenamedColumn &column) {
    QStringList databases = databasesWith(column.table);
    databases.removeIf([&](const QString &database) { return !column.isIn(database); });
    const bool inCommon = databases.removeOne(commonDatabaseName()),
               inCompany =
                   isFirmConnected() && databases.removeOne(companyDatabaseName(DM->LastConnectedIde));
    renameInOtherFirms(column, databases);
    if (inCompany)
        ExecQuery(column.script(), false, 60);
    if (inCommon)
        ExecQuery(column.script(), true, 60);
}

// --- Whatever names it

struct Naming {
    QStringView table, column;
    QStringView where; // the rows about the table with the field, which is :Table
};
constexpr QStringView ofTable = u"[TABLENAME]=:Table";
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
    {u"FLTKLUCZ", u"FILTER", ofTable},
    {u"OBIEGDOK", u"Warunek", u"[Tabela]=:Table"},
    {u"OBIEGDOK", u"Email", u"[Tabela]=:Table"},
    {u"OBIEGDOK", u"Tytul", u"[Tabela]=:Table"},
    {u"OBIEGDOK", u"Tresc", u"[Tabela]=:Table"},
};

// "{$#Field}", or "{TABLE.$#Field}" where the table is given.
QString withNewReference(QString text, const QString &table, const QString &former, const QString &name) {
    const QString place = table.isEmpty() ? QString() : QRegularExpression::escape(table + u'.');
    const QRegularExpression reference(
        u"(\\{%1[$#%&^]*)%2\\}"_s.arg(place, QRegularExpression::escape(former)),
        QRegularExpression::CaseInsensitiveOption);
    return text.replace(reference, u"\\1"_s + name + u'}');
}

QString withNewName(QString text, const QString &former, const QString &name) {
    text.replace(u'[' + former + u']', u'[' + name + u']', Qt::CaseInsensitive);
    return withNewReference(text, {}, former, name);
}

void changeTexts(const Naming &place, const QString &where, const SqlParameters &table, bool common,
                 const std::function<QString(const QString &)> &change) {
    const auto rows =
        ParseSQL(u"SELECT [X_I],[%1] FROM %2%3"_s.arg(place.column, place.table, where), table, common, 60);
    for (; !rows->Eof(); rows->Next()) {
        const QString text = rows->FieldByName(place.column).AsString(), changed = change(text);
        if (changed != text)
            ExecQuery(u"UPDATE %1 SET [%2]=:Text WHERE [X_I]=:Row"_s.arg(place.table, place.column),
                      {{u"Text"_s, changed}, {u"Row"_s, rows->FieldByName(u"X_I").AsInteger()}}, common, 60);
    }
}

// Texts about any table may name it.
void changeAllTexts(bool common, const std::function<QString(const QString &)> &change) {
    for (const Naming &place : texts)
        if (TableExists(place.table.toString(), common))
            changeTexts(place, {}, {}, common, change);
}

void renameInDefinitions(const QString &outwardTable, const QString &former, const QString &name,
                         bool common) {
    const SqlParameters table = {{u"Table"_s, outwardTable}};
    for (const Naming &place : names)
        if (TableExists(place.table.toString(), common)) {
            SqlParameters values = {{u"Name"_s, name}, {u"Former"_s, former}};
            values.insert(values.end(), table.begin(), table.end());
            ExecQuery(u"UPDATE %1 SET [%2]=:Name WHERE [%2]=:Former AND %3"_s.arg(place.table, place.column,
                                                                                  place.where),
                      values, common, 60);
        }
    for (const Naming &place : texts)
        if (TableExists(place.table.toString(), common))
            changeTexts(place, u" WHERE "_s + place.where.toString(), table, common,
                        [&](const QString &text) { return withNewName(text, former, name); });
    changeAllTexts(common,
                   [&](const QString &text) { return withNewReference(text, outwardTable, former, name); });
    if (RDM && (common || !RDM->TbRightsT->_Bin))
        changeRightsTo(outwardTable, common, [&](RADOTable &rights) {
            TField &filter = rights[u"FILTR"];
            filter.SetAsString(withNewName(filter.AsString(), former, name));
        });
}

} // namespace

void followNewTableInTexts(const QString &former, const QString &name, bool common) {
    changeAllTexts(common, [&](QString text) {
        return text.replace(u'{' + former + u'.', u'{' + name + u'.', Qt::CaseInsensitive);
    });
}

void followNewFieldName(const QString &outwardTable, const QString &former, const QString &name,
                        bool isColumn) {
    QStringList tables = {outwardTable};
    const RADOTable *owner = RADOTable::FindTableByName(outwardTable);
    if (isColumn && owner && !owner->TableName.isEmpty()) {
        renameColumn({owner->TableName, former, name});
        for (const RADOTable *other : tablesOfAllModules()) // another view of the same rows may show it, too
            if (other->TableName.compare(owner->TableName, Qt::CaseInsensitive) == 0 &&
                !other->_OutTableName.isEmpty() && !tables.contains(other->_OutTableName) &&
                ExecQuery(u"UPDATE USERFIELDS SET [FIELDNAME]=:Name WHERE [FIELDNAME]=:Former AND "
                          u"[TABLENAME]=:Table AND [FIELDKIND]=0"_s,
                          {{u"Name"_s, name}, {u"Former"_s, former}, {u"Table"_s, other->_OutTableName}},
                          true, 60) > 0)
                tables += other->_OutTableName;
    }
    for (const QString &table : tables) {
        if (isFirmConnected())
            renameInDefinitions(table, former, name, false);
        renameInDefinitions(table, former, name, true);
    }
    for (RADOTable *definitions : {DM->UserTriggersT, DM->UserActionsT})
        definitions->SetRef(false);
}
