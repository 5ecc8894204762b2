// Fields that users added to the table. Each open makes them anew from their definitions, so nothing may keep
// a pointer to one. A definition that can't be carried out leaves its field as it was: it must not keep
// anybody from working.

#include "foundation/dates/date_settings.h"
#include "foundation/expression.h"
#include "foundation/main_var.h"
#include "foundation/sql_dialect.h"
#include "foundation/sql_helpers.h"
#include "platform/system/format_date.h"
#include "tables/rado_edit_support.h"
#include "tables/rado_table.h"
#include "tables/rows_by_sql.h"
#include "tables/select/rado_statements.h"
#include "tables/user_defined/kept_definitions.h"
#include "tables/user_defined/user_fields.h"
#include "tables/user_defined/user_questions.h"

#include <QScopedValueRollback>

using namespace MainVar;
using namespace Qt::StringLiterals;
using namespace rado;

namespace {

QStringList tablesWithUserFields() {
    QStringList names;
    if (!TableExists(u"USERFIELDS"_s, commonDatabase)) // the database is of an older version
        return names;
    for (const TDataSet &row : selectRows(commonDatabase, u"SELECT DISTINCT [TABLENAME] FROM USERFIELDS"_s))
        names += row.Fields().front()->AsString();
    return names;
}

// Taken as they stand, they would be stored in the field.
void readFormerMarks(UserField &field) {
    if (field.definition.startsWith(formerTriggerMark, Qt::CaseInsensitive)) {
        field.definition.clear();
    } else if (field.definition.startsWith(formerStatementMark, Qt::CaseInsensitive)) {
        field.definition.remove(0, formerStatementMark.size());
        field.isStatement = true;
    }
}

std::vector<UserField> readUserFields(const QString &outwardName) {
    std::vector<UserField> definitions;
    const auto rows =
        selectRows(commonDatabase, u"SELECT * FROM USERFIELDS WHERE [TABLENAME]=:Name ORDER BY [X_I]"_s,
                   {{u"Name"_s, outwardName.toUpper()}});
    const auto value = [&](QStringView column) { return valueIn(*rows, column); };
    for (; !rows->Eof(); rows->Next()) {
        definitions.push_back({.name = value(u"FIELDNAME").toString(),
                               .label = value(u"DISPLAYLABEL").toString(),
                               .type = userFieldType(value(u"FIELDTYPE").toInt()),
                               .size = value(u"SIZE").toInt(),
                               .kind = UserFieldKind(value(u"FIELDKIND").toInt()),
                               .readOnly = value(u"READONLY").toBool(),
                               .lookupTable = value(u"LOOKUPTABLE").toString(),
                               .key = value(u"KEYFIELD").toString(),
                               .lookupKey = value(u"LOOKUPKEYFIELD").toString(),
                               .lookupResult = value(u"LOOKUPRESULTFIELD").toString(),
                               .expression = value(u"CALCVALUE").toString(),
                               .definition = value(u"DEF").toString(),
                               .isStatement = value(u"DEFTYPE").toInt() == 1,
                               .moment = value(u"FTRIGGER").toInt(),
                               .defaultText = value(u"DEFVAL").toString()});
        readFormerMarks(definitions.back());
    }
    return definitions;
}

// Nobody sees the time of day on an empty field.
void showHours(const TField &field, QString &text) {
    const TDateTime time = field.AsDateTime();
    text = time == 0 ? QString() : formatDateTime(u"hh:nn", time);
}

bool isSlowToLookUp(TFieldType type) { return isBlobType(type) || type == TFieldType::WideString; }

double numberIn(const TField &field) {
    const TFieldType type = field.DataType();
    return takesFormula(type) || type == TFieldType::DateTime ? field.Value().toDouble() : 0;
}

} // namespace

void CheckUserFields() {
    static KeptDefinitions<QStringList> known(true, u"USERFIELDS"_s, tablesWithUserFields);
    mainUserFields = known.get();
    mainUserFieldsCount = int(mainUserFields.size());
}

// --- Making the fields

void RADOTable::removeUserFields() {
    for (TField *field : std::exchange(fieldsOfUsers, {}))
        delete field;
    UserFieldNames.clear();
    userFields.reset();
}

void RADOTable::_AddUserFields(const QString &SpecialName) {
    if (NoAdvancedFields || !sqlDialect().can.userDefinitions ||
        (_OutTableName.isEmpty() && SpecialName.isEmpty()))
        return;
    if (TableName.isEmpty() || (isLookupOrTemporary() && !_OutTableName.contains(u"(LOOKUP)")))
        return;
    removeUserFields();
    const QString &name = SpecialName.isEmpty() ? _OutTableName : SpecialName;
    try {
        CheckUserFields();
        if (mainUserFields.contains(_OutTableName, Qt::CaseInsensitive) ||
            mainUserFields.contains(name, Qt::CaseInsensitive))
            addUserFields(name);
    } catch (const Exception &) {
        // Those that were made so far serve.
    }
}

void RADOTable::addUserFields(const QString &outwardName) {
    auto definitions = std::make_shared<std::vector<UserField>>();
    userFields = definitions;
    for (const UserField &definition : readUserFields(outwardName)) {
        if ((!mainFastLookup && isSlowToLookUp(definition.type) &&
             definition.kind != UserFieldKind::column) ||
            FindField(definition.name))
            continue;
        UserFieldNames += definition.name;
        definitions->push_back(definition);
        if (TField *field = addUserField(definition))
            fieldsOfUsers.emplace_back(field);
    }
    SetSysDisplayLabels();
    CheckSysFields();
}

TField *RADOTable::addUserField(const UserField &definition) {
    if (definition.type == TFieldType::Unknown)
        return nullptr;
    RADOTable *source = nullptr;
    switch (definition.kind) {
    case UserFieldKind::column:
        if (!hasUserColumn(definition))
            return nullptr; // the others can still be read
        break;
    case UserFieldKind::lookup:
        source = FindTableByName(definition.lookupTable);
        if (source)
            source->prepareAsLookupSource(); // makes its own fields, which may be the ones wanted
        if (!source || !FindField(definition.key) || !source->FindField(definition.lookupKey) ||
            !source->FindField(definition.lookupResult))
            return nullptr;
        break;
    case UserFieldKind::computed:
        if (definition.expression.isEmpty())
            return nullptr;
        break;
    default:
        return nullptr;
    }

    TField &field = AddField(definition.type, definition.name, definition.size);
    field.SetDisplayLabel(definition.label);
    field.ReadOnly = definition.readOnly;
    if (source) {
        field.FieldKind = TFieldKind::Lookup;
        field.LookupDataSet = source;
        field.KeyFields = definition.key;
        field.LookupKeyFields = definition.lookupKey;
        field.LookupResultField = definition.lookupResult;
    } else if (definition.kind == UserFieldKind::computed) {
        field.Origin = definition.expression;
        CRCAddExclField(definition.name); // it changes without a post
    } else {
        showAsPeopleWrite(field);
    }
    return &field;
}

bool RADOTable::hasUserColumn(const UserField &definition) {
    const auto &[name, type, size] = std::tie(definition.name, definition.type, definition.size);
    // Checksums stay good without the column. Made anew, they would vouch for a row that was forged.
    const QScopedValueRollback keep(CRCNeedGen);
    // A table whose version is recorded would change no more columns.
    const QScopedValueRollback upkeep(NoLocalCreate, false);
    if (!FieldExists(name, false))
        return CreateField(name, type, size, true, 0, false);
    // Users make a text longer. Its column would refuse what the field then takes.
    if (isTextType(type))
        if (const int bytes = FieldLength(name), needed = type == TFieldType::WideString ? 2 * size : size;
            bytes > 0 && bytes < needed && FieldType(name) == type)
            AlterField(name, type, size, true, 0, false);
    return true;
}

void RADOTable::showAsPeopleWrite(TField &field) {
    if (field.DataType() == TFieldType::Date) {
        field.EditMask = dateEditMask();
    } else if (field.DataType() == TFieldType::Time) {
        field.EditMask = timeEditMask();
        field.OnGetText = [](const TField &sender, QString &text, bool) { showHours(sender, text); };
    } else if (field.DataType() == TFieldType::SmallInt) {
        // Without texts it stays a number: each value would be shown as a wrong one.
        if (const QStringList texts = GetSmallIntVals(field); !texts.isEmpty()) {
            SetSmallIntValTables(field.FieldName, texts);
            ShowCodesAsTexts(field);
        }
    }
}

// --- Filling them

void RADOTable::DefUserFields() {
    const auto isCopied = [this](const UserField &definition) {
        const TField *field = _FromBufInsert ? FindField(definition.name) : nullptr;
        return field && !field->IsNull();
    };
    if (const auto definitions = userFields)
        for (const UserField &definition : *definitions)
            if (!isCopied(definition))
                setDefault(definition);
}

void RADOTable::setDefault(const UserField &definition) {
    TField *field = FindField(definition.name);
    if (!field || definition.defaultText.isEmpty())
        return;
    try {
        storeUserValue(*field, defaultUserValue(field->DataType(), definition.defaultText));
    } catch (const Exception &) {
    }
}

std::vector<std::pair<QString, Variant>> RADOTable::EnteredUserValues() const {
    std::vector<std::pair<QString, Variant>> values;
    for (const QString &name : UserFieldNames)
        if (const TField *field = FindField(name); field && isOwnData(*field) && !field->ReadOnly)
            values.emplace_back(name, field->Value());
    return values;
}

void RADOTable::CalcUserFields(int FTrigger) {
    if (const auto definitions = userFields)
        for (const UserField &definition : *definitions)
            if (definition.moment == FTrigger && !definition.definition.isEmpty()) {
                try {
                    calculate(definition);
                } catch (const Exception &) {
                }
            }
}

void RADOTable::calculate(const UserField &definition) {
    TField *own = FindField(definition.name);
    if (!own)
        return;
    if (!definition.isStatement && (isTextType(own->DataType()) || isMemoType(own->DataType())))
        return storeUserValue(*own, definition.definition);
    if (!definition.isStatement && !takesFormula(own->DataType()))
        return;

    QString text = definition.definition;
    TField *named = GetFieldToSet(text);
    const ComponentPointer<TField> target = named ? named : own; // tables that the text names are opened
    std::optional<Variant> value;
    if (definition.isStatement) {
        value = findValue(ParseUserObject(text));
        if (value && value->isNull())
            return setDefault(definition);
    } else {
        value = formulaValue(text);
    }
    if (target && value)
        storeUserValue(*target, *value);
}

double RADOTable::formulaValue(const QString &formula) const {
    const auto numberOf = [this](const QString &name) {
        const TField *field = FindField(name);
        return field ? field->Index() : -1;
    };
    const auto valueOf = [this](int number) { return numberIn(*Fields().at(size_t(number))); };
    const auto noFunctions = [](int, int) { return 0.0; };
    return Analyze(withFieldNumbers(formula, numberOf), valueOf, noFunctions);
}
