#include "forms/modification/control_visibility.h"

#include "foundation/lib_general.h"
#include "tables/declared_fields.h"
#include "tables/rado_statements.h"

#include <QUuid>

using namespace Qt::StringLiterals;

ControlVisibility::ControlVisibility() {
    const tables::Table &rows = *tables::findTable(u"V_CONTROLS");
    V_ControlsT.Name = u"V_ControlsT"_s;
    V_ControlsT.TableName = rows.name.toString();
    V_ControlsT._Bin = true;
    V_ControlsT.AutoSystemFields = rows.stamps;
    V_ControlsT._RefreshEnabled = false;
    for (const tables::Field &column : rows.columns)
        declareField(V_ControlsT, column);
    V_ControlsT.OnNewRecord = [this](TDataSet &) { V_ControlsTNewRecord(); };
    V_ControlsS.SetDataSet(&V_ControlsT);
}

void ControlVisibility::open(const QString &ofForm, const QString &ofName, const QString &ofField,
                             bool isForNewControl) {
    form = ofForm;
    name = isForNewControl ? QUuid::createUuid().toString(QUuid::WithoutBraces) : ofName;
    field = ofField;
    isNew = isForNewControl;
    V_ControlsT.PFilter = u"[FormName]='%1' AND [Name]='%2' AND [FName]='%3'"_s.arg(
        DoubleAsterisks(form), DoubleAsterisks(name), DoubleAsterisks(field));
    V_ControlsT.ForceReopen();
}

void ControlVisibility::V_ControlsTNewRecord() {
    V_ControlsT[u"FormName"].SetAsString(form);
    V_ControlsT[u"Name"].SetAsString(name);
    V_ControlsT[u"FName"].SetAsString(field);
}

void ControlVisibility::keep(const QString &finalName, const QString &finalField) {
    if (!V_ControlsT.Active())
        return;
    if (V_ControlsT.Editing())
        V_ControlsT.Post();
    if (finalName != name || finalField != field)
        ExecQuery(u"UPDATE V_CONTROLS SET [Name]=:NewName, [FName]=:NewField "
                  "WHERE [FormName]=:Form AND [Name]=:Name AND [FName]=:Field"_s,
                  {{u"NewName"_s, finalName},
                   {u"NewField"_s, finalField},
                   {u"Form"_s, form},
                   {u"Name"_s, name},
                   {u"Field"_s, field}},
                  true, rado::statementTimeout);
    V_ControlsT.Close();
}

void ControlVisibility::giveUp() {
    if (!V_ControlsT.Active())
        return;
    if (V_ControlsT.Editing())
        V_ControlsT.Cancel();
    V_ControlsT.Close();
    if (isNew)
        ExecQuery(u"DELETE FROM V_CONTROLS WHERE [FormName]=:Form AND [Name]=:Name"_s,
                  {{u"Form"_s, form}, {u"Name"_s, name}}, true, rado::statementTimeout);
}
