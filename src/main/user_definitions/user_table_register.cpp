/*
 * Hooks the rules of users' tables into UserTablesT and RightsUserTablesT: the constructor sets
 * the handlers, and the data sets call them on validation, post and delete. Before an edited row
 * is posted it is compared with the one still stored, which decides whether the change is refused,
 * whether tags are settled first and which references follow a new name. This depends on running
 * before the post, while the database still has the former values.
 */
#include "main/user_definitions/user_table_register.h"

#include "foundation/lib_general.h"
#include "foundation/lib_text.h"
#include "foundation/my_lib_text.h"
#include "main/firms/stored_tables.h"
#include "main/user_definitions/renamed_user_table.h"
#include "main/user_definitions/user_table_names.h"
#include "main/user_definitions/user_table_tags.h"
#include "tables/description/field_rules.h"
#include "tables/row_by_key.h"

using namespace Qt::StringLiterals;

namespace {

// An empty name passes here, since front() needs at least one character.
void refuseLeadingDigit(const TField &tableName) {
    const QString name = tableName.AsString();
    if (!name.isEmpty() && IsDigit(name.front()))
        Lib::RaiseException(u"Nazwa tabeli nie może zaczynać się od cyfry (%1)"_s.arg(name));
}

// Rows that were entered would stay behind, or hang on whoever has the same number in the new master.
void refuseOtherPlaceOfRows(const TDataSet &stored, const TDataSet &definition) {
    // Values are compared as text without regard to case, so renaming Auta to AUTA counts as no
    // change.
    QStringList changed;
    for (const QStringView column : {u"TABLENAME", u"KIND", u"MASTERTABLE", u"BIN", u"AUTO"})
        if (stored.FieldByName(column).AsString().compare(definition.FieldByName(column).AsString(),
                                                          Qt::CaseInsensitive) != 0)
            changed += column.toString();
    if (changed.isEmpty())
        return;
    // The rows are still under the stored name, not under the one being entered.
    const QString table = stored.FieldByName(u"TABLENAME").AsString();
    for (const QString &database : databasesWith(table))
        if (!selectRows(commonDatabase,
                        u"SELECT TOP 1 1 FROM %1.dbo.%2"_s.arg(bracketed(database), bracketed(table)))
                 ->IsEmpty())
            Lib::RaiseException(
                u"Tabela zawiera dane, więc nie można zmienić: %1"_s.arg(changed.join(u", ")));
}

} // namespace

UserTableRegister::UserTableRegister() {
    UserTablesT[u"TABLENAME"].OnValidate = refuseLeadingDigit;
    // The handler that was set before is captured first and called last, so its check still
    // applies.
    UserTablesT[u"NAME"].OnValidate = [unique = UserTablesT[u"NAME"].OnValidate](TField &name) {
        if (isNameOfRegister(name.AsString()))
            Lib::RaiseException(u"Nazwa musi być unikalna (%1)"_s.arg(name.AsString()));
        unique(name);
    };
    UserTablesT->BeforePost = handler(this, &UserTableRegister::UserTablesTBeforePost);
    UserTablesT->BeforeDelete = handler(this, &UserTableRegister::UserTablesTBeforeDelete);
    RightsUserTablesT->AfterPost =
        RightsUserTablesT->AfterDelete = [this](TDataSet &) { UserTablesChanged = true; };
}

void UserTableRegister::UserTablesTBeforePost() {
    TField &name = UserTablesT[u"TABLENAME"];
    setWhenOther(name, AlphaNumericOnly(name.AsString())); // what is left is validated once more
    requireTexts(*UserTablesT);

    // A new row has no former values to protect or to follow.
    if (UserTablesT->State() != TDataSetState::Edit)
        return;
    const auto stored =
        rowByKey(commonDatabase, u"SELECT * FROM USERTABLES"_s, UserTablesT[u"X_I"].AsInteger());
    if (stored->IsEmpty())
        return;
    refuseOtherPlaceOfRows(*stored, *UserTablesT);
    // userTableTags reads KIND from the database, so the tag of the former kind can still be put
    // on record before the post replaces it.
    if (stored->FieldByName(u"KIND").AsInteger() != UserTablesT[u"KIND"].AsInteger())
        userTableTags(); // while it still has the former one
    const QString formerName = stored->FieldByName(u"NAME").AsString(),
                  presentName = UserTablesT[u"NAME"].AsString();
    if (formerName.isEmpty() || formerName == presentName)
        return;
    followNewNameInLoops(formerName, presentName);
    // A change in case alone, such as Auta to AUTA, reaches the loops above but not followNewName.
    if (const QString former = Lib::PLUpperCase(formerName), present = Lib::PLUpperCase(presentName);
        former != present)
        followNewName(former, present);
}

// Fields and triggers know the table by the name that people read.
void UserTableRegister::UserTablesTBeforeDelete() {
    if (findValue(commonDatabase,
                  u"SELECT [X_I] FROM USERFIELDS WHERE [TABLENAME]=:Name "
                  u"UNION SELECT [X_I] FROM USERTRIGGERS WHERE [TABLENAME]=:Name"_s,
                  {{u"Name"_s, UserTablesT[u"NAME"].AsString()}}))
        Lib::RaiseException(u"Tabela jest używana w polach lub wyzwalaczach użytkownika"_s);
    userTableTags(); // while this one still counts
}
