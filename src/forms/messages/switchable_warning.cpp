/*
 * Shows a message with a check box by which the user can switch it off. The mode given to the
 * constructor decides between a warning with OK and a question with Yes and No. MyShowModal stores
 * the message before the form is shown, and DoShow then sizes the form to it. Each button ends in
 * done, which passes the tick on before closing.
 */
#include "forms/messages/switchable_warning.h"

#include "foundation/main_var.h"

using namespace Qt::StringLiterals;

namespace {

constexpr int answerOk = 1;
constexpr int formOfSwitchable = 300, middleOfForm = formOfSwitchable / 2, topOfAnswers = 100;

} // namespace

TCondWarnF::TCondWarnF(cwmOps _cwmMode) : TXForm(u"CondWarnF"_s), cwmMode(_cwmMode) {
    const bool asks = cwmMode == cwmConfirm;
    setWindowFlag(Qt::WindowStaysOnTopHint);
    resize(formOfSwitchable, 136);
    setWindowTitle((asks ? questionCaption : warningCaption)[0].toString());
    Image.setGeometry(12, 14, 32, 32);
    setIcon(Image, asks ? QStyle::SP_MessageBoxQuestion : QStyle::SP_MessageBoxWarning);
    MsgLbl.setGeometry(56, 14, 232, 32);
    CheckBox.setText(u"Nie pokazuj &więcej tego komunikatu"_s);
    CheckBox.setGeometry(56, 68, 232, 20);
    OkBtn.setText(u"&OK"_s);
    // OK stands alone in the middle. Yes and No share the middle instead: Yes ends at 147 and No
    // begins at 154.
    OkBtn.setGeometry(middleOfForm - messageButtonWidth / 2, topOfAnswers, messageButtonWidth,
                      messageButtonHeight);
    YesBtn.setGeometry(middleOfForm - messageButtonWidth - 3, topOfAnswers, messageButtonWidth,
                       messageButtonHeight);
    NoBtn.setGeometry(middleOfForm + 4, topOfAnswers, messageButtonWidth, messageButtonHeight);
    OkBtn.setVisible(!asks);
    YesBtn.setVisible(asks);
    NoBtn.setVisible(asks);
    OkBtn.OnClick = [this](QObject &) { done(answerOk); };
    YesBtn.OnClick = [this](QObject &) { done(answerYes); };
    NoBtn.OnClick = [this](QObject &) { done(answerNo); };
}

int TCondWarnF::MyShowModal(int _Wrn, const QString &_Msg, cwOps _Mode) {
    Wrn = _Wrn;
    Msg = _Msg;
    Mode = _Mode;
    return ShowModal();
}

void TCondWarnF::DoShow() {
    TXForm::DoShow();
    const QSize former = size();
    const bool asks = cwmMode == cwmConfirm;
    const InLanguages &caption = asks ? questionCaption : warningCaption;
    // Only the title set by the constructor is translated; one that a caller has set stays.
    if (windowTitle() == caption[0])
        setWindowTitle(inLanguage(caption));
    YesBtn.setText(inLanguage(yesText));
    NoBtn.setText(inLanguage(noText));
    const QSize growth = fitToText(*this, MsgLbl, Msg);
    // Half of the added width keeps the buttons centred: if the form grows by 40, they move 20 to
    // the right.
    const int aside = nearestInt(growth.width() / 2.0);
    for (TRButton *button : {&OkBtn, &YesBtn, &NoBtn})
        button->move(button->x() + aside, button->y() + growth.height());
    CheckBox.move(CheckBox.x(), CheckBox.y() + growth.height());
    keepMiddle(*this, former);
    TRButton &usual = asks ? YesBtn : OkBtn;
    usual.setDefault(true);
    if (!MainVar::mainRC)
        usual.setFocus();
}

void TCondWarnF::done(int result) {
    // The tick alone decides, not the result, which is handed on as the answer to remember.
    if (CheckBox.isChecked())
        shielded([&] { hideWarning(Wrn, Mode, result); });
    TXForm::done(result);
}
