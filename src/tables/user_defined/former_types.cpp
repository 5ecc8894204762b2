#include "tables/user_defined/former_types.h"

#include "tables/rado_edit_support.h"
#include "tables/rows_by_sql.h"
#include "tables/user_defined/kept_definitions.h"
#include "tables/user_defined/user_fields.h"

#include <map>

using namespace Qt::StringLiterals;

namespace rado {
namespace {

// Of columns, by their names in capitals. Several definitions may give one name: one of them made the field.
using Types = QHash<QString, QList<TFieldType>>;

Types readTypes(const QString &outwardName) {
    Types types;
    const auto rows = selectRows(commonDatabase,
                                 u"SELECT [FIELDNAME],[FIELDTYPE],[FIELDKIND] FROM USERFIELDS "
                                 u"WHERE [TABLENAME]=:Name"_s,
                                 {{u"Name"_s, outwardName}});
    for (const std::vector<TField *> &column = rows->Fields(); !rows->Eof(); rows->Next())
        if (UserFieldKind(column[2]->AsInteger()) == UserFieldKind::column)
            types[column[0]->AsString().toUpper()] += userFieldType(column[1]->AsInteger());
    return types;
}

std::map<QString, KeptDefinitions<Types>> &known() {
    static std::map<QString, KeptDefinitions<Types>> tables;
    return tables;
}

const Types &typesOf(const RADOTable &table) {
    const QString name = table._OutTableName.toUpper();
    return known()
        .try_emplace(name, true, u"USERFIELDS"_s, [name] { return readTypes(name); })
        .first->second.get();
}

// A column may be wider than its definition: its field follows it.
bool isSameType(TFieldType a, TFieldType b) {
    return a == b || (isTextType(a) && isTextType(b)) || (isMemoType(a) && isMemoType(b));
}

QString formerField(const RADOTable &table, const std::function<bool(const TField &)> &matters) {
    std::vector<const TField *> fields;
    for (const QString &name : table.UserFieldNames)
        if (const TField *field = table.FindField(name);
            field && isOwnData(*field) && field->Origin.isEmpty() && matters(*field))
            fields.push_back(field);
    if (fields.empty())
        return {};
    const Types &types = typesOf(table);
    for (const TField *field : fields)
        if (const QList<TFieldType> present = types.value(field->FieldName.toUpper());
            !present.isEmpty() && std::ranges::none_of(present, [field](TFieldType type) {
                return isSameType(type, field->DataType());
            }))
            return field->FieldName;
    return {};
}

} // namespace

bool hasFormerTypes(const RADOTable &table) {
    if (table.UserFieldNames.isEmpty())
        return false;
    known().erase(table._OutTableName.toUpper()); // some servers don't tell that it is out of date
    return !formerField(table, [](const TField &) { return true; }).isEmpty();
}

QString enteredInFormerType(const RADOTable &table) {
    if (table.UserFieldNames.isEmpty() || table.InMemory)
        return {};
    const ado::Recordset *rows = table.Recordset();
    return formerField(table, [rows](const TField &field) {
        const int column = rows ? rows->findColumn(field.FieldName) : -1;
        return column >= 0 && rows->isAssigned(column);
    });
}

} // namespace rado
