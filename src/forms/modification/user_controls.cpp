/*
 * A dialog that lists the rows stored for the controls of its owner form and lets the user edit or
 * delete them. Showing it runs the query, and the buttons then act on the grid's current row.
 * Editing is left to the callback EditControl, after which the list is read again. Deleting
 * removes the row and, for a control that a user had added, its live widgets as well.
 */
#include "forms/modification/user_controls.h"

#include "forms/modification/composites.h"
#include "foundation/sql_helpers.h"
#include "tables/rows_by_sql.h"

using namespace Qt::StringLiterals;

namespace {

// Rows hold a composite's bare name, while its panel on the form bears the kind's prefix before
// it.
QString liveName(const QString &kind, const QString &name) {
    const Composite *const composite = Composite::ofKind(kind);
    return composite ? composite->panel.toString() + name : name;
}

// The widget is looked up only after the component is gone, so that one object known in both ways
// isn't deleted twice. The form itself may answer to the name and must survive.
void freeControl(TXForm &form, const QString &name) {
    if (TComponent *component = form.Components.FindComponent(name))
        delete component;
    if (QWidget *control = form._MyFindControl(name); control && control != &form)
        delete control;
}

// A composite has no single object to delete, so its parts go one by one. An empty prefix is
// skipped, as it would lead to whatever control has the bare name.
void freeControls(TXForm &form, const QString &kind, const QString &name) {
    if (const Composite *const composite = Composite::ofKind(kind))
        for (const auto &prefixes : {composite->parts, composite->ownParts})
            for (const QStringView prefix : prefixes)
                if (!prefix.isEmpty())
                    freeControl(form, prefix.toString() + name);
    // The panel of a composite, or the control itself for other kinds.
    freeControl(form, liveName(kind, name));
}

} // namespace

TfrmXDel::TfrmXDel(TXForm &owner) : TXForm(u"frmXDel"_s, &owner), owner(owner) {
    setWindowTitle(u"Kontrolki użytkownika"_s);
    resize(640, 380);
    DBGrid1.setObjectName(u"DBGrid1"_s);
    DBGrid1.ReadOnly = DBGrid1.RowSelect = true;
    DBGrid1.Columns = {{.FieldName = u"Name"_s, .Title = u"Nazwa"_s, .Width = 170},
                       {.FieldName = u"CType"_s, .Title = u"Rodzaj"_s, .Width = 90},
                       {.FieldName = u"Parent"_s, .Title = u"Rodzic"_s, .Width = 120},
                       {.FieldName = u"FName"_s, .Title = u"Pole"_s, .Width = 90},
                       {.FieldName = u"New"_s, .Title = u"Nowa"_s, .Width = 45},
                       {.FieldName = u"Order"_s, .Title = u"Kolejność"_s, .Width = 65}};
    // Only the wiring; the query gets its statement in read(), when the dialog is shown.
    DataSource.SetDataSet(&ADOQuery);
    DBGrid1.SetDataSource(&DataSource);
    EditBtn.setObjectName(u"EditBtn"_s);
    DelBtn.setObjectName(u"DelBtn"_s);
    CloseBtn.setObjectName(u"CloseBtn"_s);
    for (TRButton *button : {&EditBtn, &DelBtn, &CloseBtn})
        button->resize(75, 25);
    EditBtn.OnClick = [this](QObject &) { EditBtnClick(); };
    DelBtn.OnClick = [this](QObject &) { DelBtnClick(); };
    CloseBtn.OnClick = [this](QObject &) { accept(); };
}

void TfrmXDel::resizeEvent(QResizeEvent *event) {
    TXForm::resizeEvent(event);
    constexpr int margin = 8;
    const QSize room = contentsRect().size();
    // With a room 380 high and buttons of 25, the buttons lie at 347 and the grid is 331 high,
    // which leaves 8 pixels between them.
    const int row = room.height() - margin - CloseBtn.height();
    DBGrid1.setGeometry(margin, margin, room.width() - 2 * margin, row - 2 * margin);
    EditBtn.move(margin, row);
    DelBtn.move(EditBtn.geometry().right() + margin, row);
    CloseBtn.move(room.width() - margin - CloseBtn.width(), row);
}

void TfrmXDel::DoShow() {
    TXForm::DoShow();
    read();
}

void TfrmXDel::read() {
    ADOQuery.SetConnection(sqlConnection(commonDatabase));
    ADOQuery.CommandTimeout = rado::statementTimeout;
    // NOLOCK reads without waiting for others' changes, so uncommitted rows may appear. Controls
    // that users added come first.
    ADOQuery.SetSQL(u"SELECT [X_I],[FormName],[Name],[Parent],[CType],[New],[Order],[FName] "
                    "FROM CONTROLS WITH (NOLOCK) WHERE [FormName]=:Form "
                    "ORDER BY [New] DESC, [Order], [X_I]"_s);
    ADOQuery.Parameters.ParamByName(u"Form"_s).Value = owner.objectName();
    ADOQuery.Open();
    showState();
}

// The click handlers read the current row without asking whether there is one; disabled buttons
// keep them from an empty list.
void TfrmXDel::showState() {
    for (TRButton *button : {&EditBtn, &DelBtn})
        button->setEnabled(!ADOQuery.IsEmpty());
}

void TfrmXDel::EditBtnClick() {
    // Remembered because read() opens the query anew and loses the current row.
    const int ide = ADOQuery[u"X_I"].AsInteger();
    const QString name = liveName(ADOQuery[u"CType"].AsString(), ADOQuery[u"Name"].AsString());
    if (QWidget *control = owner._MyFindControl(name); control && EditControl)
        EditControl(*control);
    read();
    ADOQuery.Locate(u"X_I"_s, ide);
}

void TfrmXDel::DelBtnClick() {
    // Copied before the deletion, after which the query no longer stands on this row.
    const QString kind = ADOQuery[u"CType"].AsString(), name = ADOQuery[u"Name"].AsString();
    const bool isAdded = ADOQuery[u"New"].AsBoolean();
    // Both deletions succeed or neither does, so no entry in V_CONTROLS outlasts its row by half a
    // failure.
    inTransaction(commonDatabase, [&] {
        changeRows(commonDatabase, u"DELETE FROM V_CONTROLS WHERE [FormName]=:Form AND [Name]=:Name"_s,
                   {{u"Form"_s, owner.objectName()}, {u"Name"_s, name}});
        ADOQuery.Delete();
    });
    showState();
    if (isAdded) // a designed control keeps what the row gave it until its form is made again
        freeControls(owner, kind, name);
}
