// A long text of a table's row.

#include "forms/data/db_memo.h"
#include "forms/house/data_edits.h"
#include "forms/on_screen.h"
#include "forms/x_form.h"
#include "foundation/main_var.h"
#include "main/data.h"
#include "modules/session.h"
#include "platform/system/window_messages.h"

#include <QScopedValueRollback>

using namespace Qt::StringLiterals;

namespace {

// The test binds `memo` to the bank table and leaves `edit` without a source. The edit's link is
// made read-only here, so that the clicks at the end can compare a control that takes changes with
// one that does not.
class TextForm : public TXForm {
public:
    TextForm() : TXForm(u"frmText"_s) {
        memo.setObjectName(u"dbmName"_s);
        memo.setGeometry(10, 10, 200, 100);
        edit.setObjectName(u"edtName"_s);
        edit.setGeometry(10, 120, 200, 21);
        edit.FDataLink.SetReadOnly(true);
    }
    TDBMemo memo{this};
    RDBEdit edit{this};
};

using Memo = Session;

} // namespace

TEST_F(Memo, ShowsAndChangesTheCurrentRow) {
    DM->BankT->Reopen();
    for (const QString &number : {u"10500086"_s, u"11401010"_s}) {
        DM->BankT->Append();
        DM->BankT[u"Nazwa"].SetAsString(u"Bank "_s + number);
        DM->BankT[u"Nr_banku"].SetAsString(number);
        DM->BankT->Post();
    }
    TDataSource source;
    source.SetDataSet(&*DM->BankT);
    const auto form = TXForm::Create<TextForm>();
    TDBMemo &memo = form->memo;
    memo.FDataLink.SetFieldName(u"Nazwa"_s);
    memo.FDataLink.SetDataSource(&source);
    form->show();
    // The second of the two posted rows is still the current one when the memo gets its source, so
    // its name is shown and not that of 10500086.
    EXPECT_EQ(memo.toPlainText(), u"Bank 11401010");
    memo.moveCursor(QTextCursor::End);
    QTest::keyClicks(&memo, u" SA"_s);
    // The table is posted, not the memo: the typed text reaches the field only because posting
    // collects it from the bound control.
    DM->BankT->Post();
    EXPECT_EQ(DM->BankT[u"Nazwa"].AsString(), u"Bank 11401010 SA");
    DM->BankT->First();
    EXPECT_EQ(memo.toPlainText(), DM->BankT[u"Nazwa"].AsString());

    using Told = std::vector<std::pair<int, qint64>>; // to the host's main window
    Told told;
    const QScopedValueRollback host(MainVar::MainFormHandle,
                                    registerWindow([&](int message, qint64, qint64 control) {
                                        told.emplace_back(message, control);
                                        return 0;
                                    }));
    QTest::mouseClick(memo.viewport(), Qt::LeftButton, Qt::ControlModifier);
    QTest::mouseClick(memo.viewport(), Qt::RightButton);
    QTest::mouseClick(&form->edit, Qt::LeftButton); // nobody can change it
    // The order counts too. The memo reports a left click with Ctrl as 1075 and a right click as
    // 1102, while a plain left click is enough for 1102 from the read-only edit.
    EXPECT_EQ(told,
              Told({{1075, asParameter(memo)}, {1102, asParameter(memo)}, {1102, asParameter(form->edit)}}));
    // This has to run before `host` goes out of scope, as that puts the former handle back into
    // `MainFormHandle`.
    unregisterWindow(MainVar::MainFormHandle);
}
