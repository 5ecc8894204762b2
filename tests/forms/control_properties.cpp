// The dialog for the properties of a control, and the list of what users have changed.

#include "forms/modification/control_properties.h"
#include "forms/data/db_grid.h"
#include "forms/modification/user_controls.h"
#include "forms/on_screen.h"
#include "foundation/main_var.h"
#include "foundation/sql_helpers.h"
#include "modules/session.h"
#include "platform/ado/ado_query.h"
#include "tables/rado_table.h"

using namespace Qt::StringLiterals;

namespace {

class EditedForm : public TXForm {
public:
    EditedForm() : TXForm(u"frmEdited"_s) {}
    // Offers two fields for one table and leaves the list alone for others; the count of 2 in the
    // test of copying rests on this.
    void FillFName(const QString &table, QStringList &fields) override {
        if (table == u"PRACOWNICY")
            fields = {u"NIP"_s, u"Urodzony"_s};
    }
};

// Opens the properties dialog over a form of its own and reads back from the database what the
// dialog stored. The form is a member with an initialiser, so it is built before SetUp runs. The
// tests find controls by their object names, which makes those names part of what is tested.
class ControlPropertiesDialog : public Session {
protected:
    // The dialog as a user has it in front of him.
    std::unique_ptr<TfrmXConf> opened(const ControlProperties &properties, bool isNew = false) {
        auto dialog = TXForm::Create<TfrmXConf>(*form);
        dialog->NewMode = isNew;
        dialog->edit(properties);
        dialog->show();
        QApplication::setActiveWindow(dialog.get());
        return dialog;
    }
    template <typename Control>
    static Control &part(TfrmXConf &dialog, const QString &name) {
        // A wrong name or type gives a null pointer, which is dereferenced here, so both must
        // match the dialog exactly.
        return *dialog.findChild<Control *>(name);
    }
    static void click(TfrmXConf &dialog, const QString &button) { part<TRButton>(dialog, button).click(); }

    // Joins the fields of all rows with a bar, row after row, so two rows of one field look like
    // one row of two. No rows give an empty text, which the tests take for "nothing stored".
    static QString answer(const QString &question) {
        const auto rows = ParseSQL(question, true, 60);
        QStringList values;
        for (; !rows->Eof(); rows->Next())
            for (const TField *field : rows->Fields())
                values += field->AsString();
        return values.join(u'|');
    }
    static QString rules() { return answer(u"SELECT DEF FROM USERTRIGGERS WHERE TABLENAME='PRACOWNICY'"_s); }

    std::unique_ptr<EditedForm> form = TXForm::Create<EditedForm>();
};

} // namespace

TEST_F(ControlPropertiesDialog, MakesAFieldRequired) {
    const ControlProperties ofDate{
        .name = u"data"_s, .kind = u"dbdateedit"_s, .table = u"PRACOWNICY"_s, .field = u"Data_Od"_s};
    auto dialog = opened(ofDate);
    part<QCheckBox>(*dialog, u"_Required"_s).setChecked(true);
    click(*dialog, u"OK"_s);
    EXPECT_EQ(dialog->result(), QDialog::Accepted);
    // An empty date is day 0, which is 30.12.1899, so the rule describes the rows that are to be
    // refused.
    EXPECT_EQ(rules(), u"SELECT 1 WHERE {Data_Od} = '30.12.1899' ");
    RADOTable &employees = *RADOTable::FindTableByName(u"PRACOWNICY"_s);
    employees.Open();
    employees.Append();
    employees[u"Nazwisko"].SetAsString(u"Nowak"_s);
    employees[u"Imie"].SetAsString(u"Anna"_s);
    // The refused row stays in editing, so the date can be filled in and the same row posted
    // again.
    EXPECT_THROW(employees.Post(), Exception);
    // Day 45 000 is 15 March 2023; any date other than day 0 would satisfy the rule.
    employees[u"Data_Od"].SetAsDateTime(45'000);
    employees.Post();

    dialog = opened(ofDate);
    // The properties passed in say nothing about being required, so the tick has to come from the
    // stored rule.
    EXPECT_TRUE(part<QCheckBox>(*dialog, u"_Required"_s).isChecked());
    click(*dialog, u"OK"_s);
    EXPECT_EQ(rules(), u"SELECT 1 WHERE {Data_Od} = '30.12.1899' "); // no second one

    dialog = opened(ofDate);
    part<QCheckBox>(*dialog, u"_Required"_s).setChecked(false);
    click(*dialog, u"OK"_s);
    // Taking the tick away deletes the rule itself.
    EXPECT_EQ(rules(), u"");
}

TEST_F(ControlPropertiesDialog, HidesANewControlFromAGroupUnderItsFinalName) {
    const ControlProperties label{.name = u"Uwaga"_s, .kind = u"label"_s};
    // Leaves the new row unposted on purpose: the caller either posts it or relies on the dialog
    // to do so.
    const auto hideFromAdministrators = [](TfrmXConf &dialog) {
        TDataSet &rows = *part<TRDBGrid>(dialog, u"RxDBGrid1"_s).OpenTable();
        rows.Append();
        rows[u"GroupName"].SetAsString(u"Administratorzy"_s);
    };
    const QString stored = u"SELECT Name, X_IUserGroup FROM V_CONTROLS WHERE FormName='frmEdited'"_s;
    auto dialog = opened(label, true);
    hideFromAdministrators(*dialog);
    // Even a row already posted in the grid must leave no trace once the dialog is cancelled.
    part<TRDBGrid>(*dialog, u"RxDBGrid1"_s).OpenTable()->Post();
    click(*dialog, u"Anuluj"_s);
    EXPECT_EQ(answer(stored), u"");

    dialog = opened(label, true);
    hideFromAdministrators(*dialog);
    // Here the row is still being edited when OK is pressed, and it must be stored nevertheless.
    // It goes under the name the control gets on saving, Uwaga with a prefix, and not under the
    // one that was typed.
    click(*dialog, u"OK"_s);
    EXPECT_EQ(answer(stored), u"NewUsrCntrl_Uwaga|%1"_s.arg(MainVar::mainUserRights));
}

TEST_F(ControlPropertiesDialog, AllowsWhatTheKindOfTheControlHas) {
    const auto isEnabled = [](TfrmXConf &dialog, const QString &name) {
        return part<QWidget>(dialog, name).isEnabled();
    };
    auto dialog = TXForm::Create<TfrmXConf>(*form);
    dialog->NewMode = true;
    // The title is set before edit is called, which is why this dialog isn't made by opened.
    dialog->setWindowTitle(TfrmXConf::newControlTitle.toString());
    dialog->edit({.kind = u"dbdetail"_s});
    dialog->show();
    EXPECT_TRUE(isEnabled(*dialog, u"TbName"_s)); // the table of a detail is chosen once
    EXPECT_FALSE(isEnabled(*dialog, u"FName"_s) || isEnabled(*dialog, u"OK"_s));
    // Another kind must switch the parts at once, in the dialog that is already open: a label has
    // a caption but no table and nothing to require.
    part<QComboBox>(*dialog, u"CType"_s).setCurrentText(u"label"_s);
    EXPECT_FALSE(isEnabled(*dialog, u"TbName"_s) || isEnabled(*dialog, u"_Required"_s));
    EXPECT_TRUE(isEnabled(*dialog, u"_Caption"_s));
    dialog.reset();
    // For a detail that exists already the table can't be changed any more.
    EXPECT_FALSE(isEnabled(*opened({.name = u"osoby"_s, .kind = u"dbdetail"_s}), u"TbName"_s));

    // For a control with a name of this form, neither its name, kind and field nor its parents may
    // be changed.
    dialog = opened({.name = u"NIP_UserField_1"_s, .kind = u"dbedit"_s, .field = u"NIP"_s});
    for (const QString &name :
         {u"_Name"_s, u"CType"_s, u"_Parent"_s, u"W_Parent"_s, u"_Required"_s, u"FName"_s})
        EXPECT_FALSE(isEnabled(*dialog, name)) << name.toStdString();
}

TEST_F(ControlPropertiesDialog, CopiesAControlAndOffersTheFieldsOfItsTable) {
    MainVar::mainDefInterface = form->DefInterface = true;
    auto dialog =
        opened({.name = u"btn"_s, .caption = u"Drukuj"_s, .extensions = u"[[Click begin]]x=\u02DDa\u02DD"_s});
    // The dialog switches the shared flag off while it is open, and closing it brings back the
    // value found before. The flag therefore starts as true here, since a false one would show no
    // difference.
    EXPECT_FALSE(MainVar::mainDefInterface);
    // Apostrophes are stored as the sign U+02DD. The editor shows real ones, and properties turns
    // them back, so a text that was only looked at is stored unchanged.
    EXPECT_EQ(part<QPlainTextEdit>(*dialog, u"_Ext"_s).toPlainText(), u"[[Click begin]]x='a'");
    part<QLineEdit>(*dialog, u"_Left"_s).setText(u"12"_s);
    // This button takes what was typed into the properties without closing the dialog. The 12 is
    // then found for the web and, in the copy below, for the application too.
    click(*dialog, u"RButton1"_s);
    EXPECT_EQ(dialog->properties().web.left, u"12");
    EXPECT_EQ(dialog->properties().extensions, u"[[Click begin]]x=\u02DDa\u02DD");
    click(*dialog, u"Copy"_s);
    EXPECT_EQ(dialog->result(), QDialog::Accepted);
    EXPECT_EQ(TfrmXConf::copied.caption + TfrmXConf::copied.application.left, u"Drukuj12");
    EXPECT_TRUE(MainVar::mainDefInterface);
    // Both flags are put back, as the shared one would reach the tests that follow.
    MainVar::mainDefInterface = form->DefInterface = false;

    dialog = opened({.name = u"nip"_s, .kind = u"dbedit"_s, .table = u"PRACOWNICY"_s, .field = u"N"_s});
    auto &fields = part<QComboBox>(*dialog, u"FName"_s);
    fields.setFocus();
    EXPECT_EQ(fields.count(), 2);
    // N is not among the two fields offered, and filling the list must not replace it with one of
    // them.
    EXPECT_EQ(fields.currentText(), u"N");
}

TEST_F(ControlPropertiesDialog, ListOfChangesEditsAndDeletesThem) {
    form->XTableName = u"PRACOWNICY"_s;
    // The last value tells an added control, 1, from a designed one, 0, and the two are deleted
    // differently.
    for (const QString &row : {u"'osoby', 'dbdetail', 1"_s, u"'nip', 'edit', 0"_s})
        ExecQuery(u"INSERT INTO CONTROLS (FormName, Name, CType, [New]) VALUES ('frmEdited', %1)"_s.arg(row),
                  true, 60);
    // The form owns these widgets, so the test need not delete those that remain.
    const auto add = [&](const QString &name) { (new QWidget(form.get()))->setObjectName(name); };
    for (const QString &name : {u"pn_osoby"_s, u"dg_osoby"_s, u"nip"_s})
        add(name);
    (new TDataSource(&form->Components))->Name = u"ds_osoby"_s;

    const auto list = TXForm::Create<TfrmXDel>(*form);
    QStringList edited;
    list->EditControl = [&](QWidget &control) { edited += control.objectName(); };
    list->show();
    list->findChild<TRButton *>(u"EditBtn"_s)->click();
    // A detail consists of a panel, a grid and a data source named after it; editing it hands over
    // the panel.
    EXPECT_THAT(edited, testing::ElementsAre(u"pn_osoby"_s));
    auto &erase = *list->findChild<TRButton *>(u"DelBtn"_s);
    erase.click();
    // Deleting an added detail takes its three parts off the form together.
    EXPECT_FALSE(form->_MyFindControl(u"pn_osoby"_s) || form->_MyFindControl(u"dg_osoby"_s) ||
                 form->Components.FindComponent(u"ds_osoby"_s));
    // The first deletion moves the list on to nip. Now just the stored change goes and the widget
    // stays; with no rows left the button is disabled.
    erase.click();
    EXPECT_TRUE(form->_MyFindControl(u"nip"_s)); // a designed one
    EXPECT_FALSE(erase.isEnabled());
    EXPECT_EQ(answer(u"SELECT Name FROM CONTROLS WHERE FormName='frmEdited'"_s), u"");
}
