/*
 * Keeps users' fields and triggers in step with the database and with other places that know a
 * field by name. Opening either table completes its structure and converts former definitions
 * once, where marked texts in USERFIELDS become triggers or plain statements. Posting a field
 * compares it with its stored row and passes a new name, type or size on to the real column.
 * Triggers must be taken over before the marked texts are emptied, and the opening of the fields
 * sees to that order.
 */
#include "main/user_definitions/field_definitions.h"

#include "foundation/lib_general.h"
#include "foundation/my_lib_text.h"
#include "foundation/sql_dialect.h"
#include "main/data.h"
#include "main/user_definitions/renamed_user_field.h"
#include "main/user_definitions/user_columns.h"
#include "main/user_definitions/value_lists.h"
#include "tables/description/field_rules.h"
#include "tables/description/upkeep.h"
#include "tables/row_by_key.h"
#include "tables/user_defined/user_fields.h"

using namespace Qt::StringLiterals;

namespace {

constexpr int textOfLimitedSize = 0; // FIELDTYPE

// The section of the common settings in which programs note what they have converted.
const QString doneConversions = u"3.33"_s;

// Only %1 is replaced; the last % stays as the wildcard of LIKE, so the text must begin with the
// mark.
QString isMarked(QStringView mark) { return u"[DEF] LIKE '%1%'"_s.arg(mark); }
// SUBSTRING counts from 1, so after a mark of 5 characters the text starts at 6. DATALENGTH gives
// bytes, never fewer than the characters left, so nothing is cut off at the end.
QString withoutMark(QStringView mark) {
    return u"SUBSTRING(CAST([DEF] AS nvarchar(max)),%1,DATALENGTH([DEF]))"_s.arg(mark.size() + 1);
}

void onCommon(const QString &statement) { changeRows(commonDatabase, statement); }

// Rows that already have a place keep it, so this can be run again.
void putTriggersInOrder() { onCommon(u"update USERTRIGGERS set [X_J]=[X_I] where [X_J] is null"_s); }

void makeTriggersOfFields() {
    onCommon(u"INSERT INTO USERTRIGGERS ([TABLENAME],[TRIGGER],[DEF],[ACTIVE],[TYPE]) "
             u"SELECT [TABLENAME],[TRIGGER],%1,1,0 FROM USERFIELDS WHERE %2 ORDER BY [X_I]"_s.arg(
                 withoutMark(rado::formerTriggerMark), isMarked(rado::formerTriggerMark)));
    putTriggersInOrder();
}

void takeMarksOffFields() {
    onCommon(u"UPDATE USERFIELDS SET [DEFTYPE]=1,[DEF]=%1 WHERE %2"_s.arg(
        withoutMark(rado::formerStatementMark), isMarked(rado::formerStatementMark)));
    // Destroys the texts that makeTriggersOfFields copies, so it may run only after that.
    onCommon(u"UPDATE USERFIELDS SET [DEF]='' WHERE "_s + isMarked(rado::formerTriggerMark));
}

// Once for each database, and by one program only. A server that is used without users' definitions keeps
// them as they are: nobody reads them there.
void convertOnce(const QString &key, const std::function<void()> &convert) {
    if (!sqlDialect().can.userDefinitions)
        return;
    // Asked twice: first cheaply, without a transaction, then again under the lock, since another
    // program may have finished the conversion while this one waited.
    const auto isDone = [&] { return DM->ReadProgramIniBool(doneConversions, key, false); };
    if (isDone())
        return;
    inTransaction(commonDatabase, [&] {
        selectRows(commonDatabase,
                   u"SELECT COUNT(*) FROM USERFIELDS WITH (UPDLOCK, HOLDLOCK)"_s); // others wait here
        if (isDone())
            return;
        convert();
        // Noted only once convert has returned. If it throws, the key stays unset and the next
        // opening tries again.
        DM->WriteProgramIniBool(doneConversions, key, true);
    });
}

// What other places know of a field.
struct FieldIdentity {
    // The table's name is kept in capitals, so its case makes no difference, but a change of case
    // in the field's name counts as a new name.
    QString table, name;
    bool isColumn = false;
    ChangedUserColumn::Form form;

    explicit FieldIdentity(const TDataSet &definition)
        : table(Lib::PLUpperCase(definition[u"TABLENAME"].AsString())),
          name(definition[u"FIELDNAME"].AsString()),
          isColumn(definition[u"FIELDKIND"].AsInteger() == int(rado::UserFieldKind::column)),
          form{definition[u"FIELDTYPE"].AsInteger(), definition[u"SIZE"].AsInteger()} {}
    bool operator==(const FieldIdentity &) const = default;
};

// A field moved to another table, or stored without a name, is treated as new. Renaming column Abc
// to Abd with the same type and size passes no form, only the two names; changing the size from 40
// to 60 passes the form under an unchanged name. A column turned into another kind still goes to
// changeUserColumn, without a form.
void followDefinition(const std::optional<FieldIdentity> &stored, const FieldIdentity &present) {
    const bool isSame = stored && stored->table == present.table && !stored->name.isEmpty(),
               wasColumn = isSame && stored->isColumn;
    const QString former = isSame ? stored->name : present.name;
    QStringList registers = {present.table};
    if (present.isColumn || wasColumn) {
        const bool isFormNew = present.isColumn && !(wasColumn && stored->form == present.form);
        registers += changeUserColumn({.outwardTable = present.table,
                                       .former = former,
                                       .name = present.name,
                                       .form = isFormNew ? std::optional(present.form) : std::nullopt});
    }
    if (former != present.name)
        followNewFieldName(registers, former, present.name);
}

} // namespace

FieldDefinitions::FieldDefinitions() {
    // These assignments replace the handlers bound by DefinitionRules, so the new ones call
    // completeTable and requireTexts themselves. OnNewRecord of both tables stays as it was bound
    // there.
    UserFieldsT->BeforeOpen = handler(this, &FieldDefinitions::UserFieldsTBeforeOpen);
    UserFieldsT[u"FIELDNAME"].OnChange = handler(this, &FieldDefinitions::UserFieldsTFIELDNAMEChange);
    UserFieldsT->BeforePost = handler(this, &FieldDefinitions::UserFieldsTBeforePost);
    UserTriggersT->BeforeOpen = handler(this, &FieldDefinitions::UserTriggersTBeforeOpen);
    ComboInitT->BeforePost = [](TDataSet &list) { keepTextsOfRows(list); };
}

void FieldDefinitions::UserFieldsTBeforeOpen() {
    completeTable(*UserFieldsT);
    // The key is stored in the settings, so it must keep its spelling though the work is done
    // before opening; a new spelling would run the conversion again.
    convertOnce(u"UserFieldsTAfterOpen"_s, [this] {
        UserTriggersTBeforeOpen(); // takes over what is about to be emptied
        takeMarksOffFields();
    });
}

void FieldDefinitions::UserFieldsTFIELDNAMEChange() {
    // Fills only an empty label of a new row, so a label once set survives later changes of the
    // name.
    if (UserFieldsT->State() == TDataSetState::Insert && UserFieldsT[u"DISPLAYLABEL"].AsString().isEmpty())
        UserFieldsT[u"DISPLAYLABEL"].SetAsString(UserFieldsT[u"FIELDNAME"].AsString());
}

void FieldDefinitions::UserFieldsTBeforePost() {
    TField &name = UserFieldsT[u"FIELDNAME"];
    // Comes before requireTexts, so a name of which nothing remains is refused as empty.
    setWhenOther(name, AlphaNumericOnly(name.AsString()));
    requireTexts(*UserFieldsT);
    if (UserFieldsT[u"FIELDTYPE"].AsInteger() == textOfLimitedSize && UserFieldsT[u"SIZE"].AsInteger() == 0)
        Lib::RaiseException(u"Pole typu \"String\" nie może mieć zerowego rozmiaru"_s);
    std::optional<FieldIdentity> stored;
    // The table already holds the edited values, so the former ones are read from the database. A
    // new row, or one no longer found there, leaves stored empty.
    if (UserFieldsT->State() == TDataSetState::Edit)
        if (const auto row =
                rowByKey(commonDatabase, u"SELECT * FROM USERFIELDS"_s, UserFieldsT[u"X_I"].AsInteger());
            !row->IsEmpty())
            stored.emplace(*row);
    // An empty stored differs from any identity, so a new field is always followed up; an edit of
    // the label alone is not.
    if (const FieldIdentity present(*UserFieldsT); stored != present)
        followDefinition(stored, present);
}

void FieldDefinitions::UserTriggersTBeforeOpen() {
    // The column and its numbering succeed or fail together; otherwise a later opening would find
    // X_J present and leave it unnumbered. This precedes completeTable, which would add the column
    // without numbering it.
    inTransaction(commonDatabase, [this] {
        if (upkeep::addColumn(*UserTriggersT, u"X_J"))
            putTriggersInOrder();
    });
    completeTable(*UserTriggersT);
    convertOnce(u"UserTriggersTAfterOpen"_s, makeTriggersOfFields);
}
