// The dialog for the properties of a control, and the list of what users have changed.

#include "forms/modification/control_properties.h"
#include "forms/on_screen.h"
#include "foundation/main_var.h"
#include "foundation/sql_helpers.h"
#include "modules/session.h"
#include "platform/ado/ado_query.h"
#include "platform/system/window_messages.h"

using namespace Qt::StringLiterals;

namespace {

class EditedForm : public TXForm {
public:
    EditedForm() : TXForm(u"frmEdited"_s) {
        answer(TfrmXConf::fillFieldsMessage, [](qint64, qint64) {
            TfrmXConf::current->offerFields({u"NIP"_s, u"Urodzony"_s});
            return 0;
        });
    }
};

class ControlPropertiesDialog : public Session {
protected:
    static void SetUpTestSuite() { OnScreen::startApplication(); }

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
        return *dialog.findChild<Control *>(name);
    }
    static void click(TfrmXConf &dialog, const QString &button) { part<TRButton>(dialog, button).click(); }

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
        .name = u"data"_s, .kind = u"dbdateedit"_s, .table = u"PRACOWNICY"_s, .field = u"Urodzony"_s};
    auto dialog = opened(ofDate);
    part<QCheckBox>(*dialog, u"_Required"_s).setChecked(true);
    click(*dialog, u"OK"_s);
    EXPECT_EQ(dialog->result(), QDialog::Accepted);
    EXPECT_EQ(rules(), u"SELECT 1 WHERE {Urodzony} = '30.12.1899' ");

    dialog = opened(ofDate);
    EXPECT_TRUE(part<QCheckBox>(*dialog, u"_Required"_s).isChecked());
    click(*dialog, u"OK"_s);
    EXPECT_EQ(rules(), u"SELECT 1 WHERE {Urodzony} = '30.12.1899' "); // no second one

    dialog = opened(ofDate);
    part<QCheckBox>(*dialog, u"_Required"_s).setChecked(false);
    click(*dialog, u"OK"_s);
    EXPECT_EQ(rules(), u"");
}
