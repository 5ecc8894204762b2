/*
 * Lets the user edit, in a grid, which groups see one control. The constructor binds the table to
 * grid and navigator; open then narrows it to one control and loads the groups. New rows get their
 * keys from the values that open has stored. Afterwards either keep or giveUp closes the table,
 * and both do nothing if it isn't open.
 */
#include "forms/modification/control_visibility.h"

#include "foundation/lib_general.h"
#include "platform/ado/ado_query.h"
#include "tables/description/declared_fields.h"
#include "tables/rows_by_sql.h"

#include <QUuid>

using namespace Qt::StringLiterals;

ControlVisibility::ControlVisibility() {
    const tables::Table &rows = *tables::findTable(u"V_CONTROLS");
    V_ControlsT.Name = u"V_ControlsT"_s;
    V_ControlsT.TableName = rows.name.toString();
    V_ControlsT._Bin = true;
    V_ControlsT.AutoSystemFields = rows.stamps;
    V_ControlsT._RefreshEnabled = false;
    // The fields must exist before a handler can be attached to GroupName below.
    for (const tables::Field &column : tables::columnsOf(rows))
        declareField(V_ControlsT, column);
    V_ControlsT.OnNewRecord = [this](TDataSet &) { V_ControlsTNewRecord(); };
    V_ControlsT[u"GroupName"].OnChange = [this](TField &groupName) { chooseGroup(groupName); };
    V_ControlsS.SetDataSet(&V_ControlsT);

    RxDBGrid1.setObjectName(u"RxDBGrid1"_s);
    RxDBGrid1.setGeometry(8, 8, 428, 346);
    RxDBGrid1.SetDataSource(&V_ControlsS);
    DBXNavigator1.setObjectName(u"DBXNavigator1"_s);
    DBXNavigator1.setGeometry(8, 362, 280, 25);
    DBXNavigator1.ConfirmDelete = false; // such a row is soon typed again
    DBXNavigator1.SetDataSource(&V_ControlsS);
}

void ControlVisibility::open(const QString &ofForm, const QString &ofName, const QString &ofField,
                             bool isForNewControl) {
    form = ofForm;
    // A new control has no final name yet, so its rows are gathered under a random one. keep
    // renames them, and giveUp finds them by it to delete them.
    name = isForNewControl ? QUuid::createUuid().toString(QUuid::WithoutBraces) : ofName;
    field = ofField;
    isNew = isForNewControl;
    // A missing field name is treated like an empty one. All three texts go in by a single arg
    // call, so a "%2" within a name isn't replaced in turn.
    V_ControlsT.PFilter = u"[FormName]='%1' AND [Name]='%2' AND ISNULL([FName],'')='%3'"_s.arg(
        DoubleAsterisks(form), DoubleAsterisks(name), DoubleAsterisks(field));
    V_ControlsT.ForceReopen();

    // The names fill the pick list, and the map leads from each back to its number. If two groups
    // had the same name, the later number would count.
    QStringList names;
    for (const TDataSet &row :
         selectRows(commonDatabase, u"SELECT [X_I], [NAZWA] FROM RIGHTS WITH (NOLOCK) ORDER BY [NAZWA]"_s)) {
        names += row[u"NAZWA"].AsString();
        groups[names.back()] = row[u"X_I"].AsInteger();
    }
    RxDBGrid1.Columns = {
        {.FieldName = u"GroupName"_s, .Title = u"Grupa użytkowników"_s, .Width = 240, .PickList = names},
        {.FieldName = u"Visible"_s, .Title = u"Widoczna"_s, .Width = 80}};
    RxDBGrid1.RefreshParams();
}

// People know groups by name, windows by number.
void ControlVisibility::chooseGroup(const TField &groupName) {
    const auto group = groups.find(groupName.AsString());
    // A text that isn't exactly one of the loaded names is refused, so no row gets a number that
    // doesn't belong to its group name.
    if (group == groups.end())
        throw Exception(u"Nie ma grupy użytkowników \"%1\"."_s.arg(groupName.AsString()));
    V_ControlsT[u"X_IUserGroup"].SetAsInteger(group->second);
}

void ControlVisibility::V_ControlsTNewRecord() {
    // These three values must agree with the filter set in open, or the new row wouldn't belong to
    // the control shown.
    V_ControlsT[u"FormName"].SetAsString(form);
    V_ControlsT[u"Name"].SetAsString(name);
    V_ControlsT[u"FName"].SetAsString(field);
    V_ControlsT[u"Visible"].SetAsBoolean(false); // what isn't hidden needs no row
}

void ControlVisibility::keep(const QString &finalName, const QString &finalField) {
    if (!V_ControlsT.Active())
        return;
    // A row still being typed must be in the table before the statement below renames the rows.
    if (V_ControlsT.Editing())
        V_ControlsT.Post();
    // The rows are found by the old name and field. For a new control "X" the random name becomes
    // "NewUsrCntrl_X"; for an existing one with the same field nothing is sent.
    if (finalName != name || finalField != field)
        changeRows(
            commonDatabase,
            u"UPDATE V_CONTROLS SET [Name]=:NewName, [FName]=:NewField WHERE [FormName]=:Form "
            "AND [Name]=:Name AND ISNULL([FName],'')=ISNULL(:Field,'')"_s, // an empty text goes as null
            {{u"NewName"_s, finalName},
             {u"NewField"_s, finalField},
             {u"Form"_s, form},
             {u"Name"_s, name},
             {u"Field"_s, field}});
    V_ControlsT.Close();
}

void ControlVisibility::giveUp() {
    if (!V_ControlsT.Active())
        return;
    // Drops only the row being typed; rows already posted for an existing control stay.
    if (V_ControlsT.Editing())
        V_ControlsT.Cancel();
    V_ControlsT.Close();
    // The random name belongs to this dialog alone, so the field needn't be compared.
    if (isNew)
        changeRows(commonDatabase, u"DELETE FROM V_CONTROLS WHERE [FormName]=:Form AND [Name]=:Name"_s,
                   {{u"Form"_s, form}, {u"Name"_s, name}});
}
