// What every window of the library does by itself.

#include "forms/controls/spin_edit.h"
#include "forms/label_captions.h"
#include "forms/on_screen.h"
#include "forms/x_form.h"
#include "foundation/main_var.h"
#include "foundation/sql_helpers.h"
#include "modules/session.h"
#include "platform/ado/ado_query.h"

#include <QLabel>
#include <QMenu>
#include <QScopedValueRollback>

using namespace Qt::StringLiterals;

namespace {

class PersonForm : public TXForm {
public:
    PersonForm() : TXForm(u"frmPerson"_s) {
        resize(400, 100);
        name.setObjectName(u"lblName"_s);
        name.setGeometry(10, 20, 100, 15);
        name.setFont(QFont(u"DejaVu Sans"_s, 14));
        age.setObjectName(u"edtAge"_s);
        age.setGeometry(120, 20, 60, 21);
    }

    QLabel name{u"Nazwisko"_s, this};
    TRSpinEdit age{this};
};

using BaseWindow = OnScreen;

} // namespace

TEST_F(BaseWindow, TakesTheSizeOfTheChosenZoomOnce) {
    // The rollback puts the shared zoom back when the test ends, so later windows aren't scaled by
    // it.
    const QScopedValueRollback zoom(MainVar::mainMagnifier, 0.8);
    const auto form = TXForm::Create<PersonForm>();
    for (int time = 0; time < 2; ++time) {
        form->show();
        EXPECT_EQ(form->width(), 323);
        // Each number is multiplied by 0.8: 10, 20, 100, 15 become 8, 16, 80, 12. Scaling again at
        // the second show would leave a width of 64.
        EXPECT_EQ(form->name.geometry(), QRect(8, 16, 80, 12));
        EXPECT_EQ(form->name.font().pointSize(), 6); // of 8, as larger fonts are the interface's
        form->hide();
    }
    EXPECT_EQ(form->MyFindControl(u"edtAge"_s), &form->age);
    // The plain search passes over the label, and the one with the underscore finds it.
    EXPECT_EQ(form->MyFindControl(u"lblName"_s), nullptr);
    EXPECT_EQ(form->_MyFindControl(u"lblName"_s), &form->name);
}

using WindowInSession = Session;

TEST_F(WindowInSession, ShowsUsersCaptionsAndCountsItsMenu) {
    // The caption is stored under the form's name and the control's object name, and has to be
    // there before the form is shown. Its <b> must come out as plain letters.
    ExecQuery(
        u"INSERT INTO LABELINIT (SECTION, [KEY], [VALUE]) VALUES ('frmPerson', 'lblName', 'Nazwisko <b>')"_s,
        true, 60);
    const auto form = TXForm::Create<PersonForm>();
    MainVar::MainFormHandle = handleOf(*form);
    QMenu menu(form.get());
    QAction *const print = menu.addAction(u"&Drukuj"_s);
    form->show();
    EXPECT_EQ(form->name.text(), u"Nazwisko <b>");
    EXPECT_EQ(GetLabelFromDB(u"frmPerson"_s, u"lblName"_s, {}), u"Nazwisko <b>");
    // Without a stored row the third argument comes back.
    EXPECT_EQ(GetLabelFromDB(u"frmPerson"_s, u"lblOther"_s, u"Imię"_s), u"Imię");
    print->trigger();
    form->hide();
    // The second show has to take in the new item without hooking the old one again: Drukuj is
    // triggered once before and once after it, so a double hook would count 3 clicks instead of 2.
    menu.addAction(u"Za&kończ"_s); // a host may add items later
    form->show();
    print->trigger();
    menu.actions().back()->trigger();
    // Captions are stored without the ampersand that marks the shortcut letter.
    const auto clicks = ParseSQL(u"SELECT [CLICKS] FROM MENUINIT WHERE [CAPTION]='Drukuj'"_s, true, 60);
    EXPECT_EQ(clicks->Fields().front()->AsInteger(), 2);
    EXPECT_EQ(ParseSQL(u"SELECT [CLICKS] FROM MENUINIT WHERE [CAPTION]='Zakończ'"_s, true, 60)->RecordCount(),
              1);
    // The handle is shared by the whole program and would otherwise outlive the form.
    MainVar::MainFormHandle = 0;
}
