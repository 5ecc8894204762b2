#include "forms/messages/message_form.h"

#include "foundation/lib_screen.h"
#include "foundation/main_var.h"

#include <QGuiApplication>
#include <QScreen>

namespace {

constexpr QSize designedForm(280, 112);
constexpr QRect iconPlace(12, 14, messageIcon, messageIcon), textPlace(56, 14, 212, 32);
constexpr int rowOfButtons = 76, betweenButtons = 7;

struct FormTexts {
    const char16_t *name;
    QStyle::StandardPixmap icon;
    InLanguages caption;
};
constexpr FormTexts texts[] = {
    {u"frmError", QStyle::SP_MessageBoxCritical, {u"Błąd", u"Error", u"Fehler", u"Erreur", u"", u"Chyba"}},
    {u"frmWarning", QStyle::SP_MessageBoxWarning, warningCaption},
    {u"frmInfo", QStyle::SP_MessageBoxInformation, {u"Informacja", u"Info", u"Info", u"Infos", u"", u"Info"}},
    {u"frmConfirm", QStyle::SP_MessageBoxQuestion, questionCaption},
};

constexpr InLanguages cancelText = {u"&Anuluj", u"&Cancel", u"&Zurück", u"&Annuler", u"&Anuluj", u"&Zrušit"};

bool hasCancel(quint16 buttons) { return (buttons & buttonsYesNoCancel) == buttonsYesNoCancel; }

} // namespace

QString inLanguage(const InLanguages &texts) {
    const size_t language = MainVar::mainLanguageIde;
    return texts[language < texts.size() ? language : 0].toString();
}

QSize fitToText(QWidget &window, QLabel &label, const QString &text) {
    const int widest = QGuiApplication::primaryScreen()->size().width() / 2;
    QFont font(MainVar::mainFontName);
    font.setPointSize(int(MainVar::mainMagnifier * 8));
    label.setFont(font);
    label.setTextFormat(Qt::PlainText); // a message may speak of "<...>"
    label.setWordWrap(true);
    label.setText(text);
    const QSize needed =
        QFontMetrics(font).boundingRect(0, 0, widest, 0, Qt::TextWordWrap | Qt::TextExpandTabs, text).size();
    const QSize growth = (needed - label.size()).expandedTo({0, 0});
    label.resize(label.size() + growth);
    window.resize(window.size() + growth);
    return growth;
}

void keepMiddle(QWidget &window, QSize former) {
    const QSize growth = window.size() - former;
    if (window.testAttribute(Qt::WA_Moved)) // else it opens in the middle of the screen
        window.move(window.pos() - QPoint(growth.width(), growth.height()) / 2);
}

void setIcon(QLabel &label, QStyle::StandardPixmap icon) {
    label.setPixmap(label.style()->standardIcon(icon).pixmap(messageIcon));
    label.setScaledContents(true); // with the zoom
}

MessageForm::MessageForm(Kind kind) : TXForm(QString::fromUtf16(texts[kind].name)), kind(kind) {
    setWindowFlag(Qt::WindowStaysOnTopHint);
    resize(designedForm); // without a place of its own it opens in the middle
    setWindowTitle(texts[kind].caption[0].toString());
    Image.setGeometry(iconPlace);
    setIcon(Image, texts[kind].icon);
    Question.setGeometry(textPlace);
    Memo.setGeometry(textPlace);
    Memo.setReadOnly(true);
    Memo.hide();

    const bool asks = kind == confirm;
    constexpr int middle = designedForm.width() / 2;
    YesBtn.setGeometry(asks ? middle - messageButtonWidth - betweenButtons / 2
                            : middle - messageButtonWidth / 2,
                       rowOfButtons, messageButtonWidth, messageButtonHeight);
    NoBtn.setGeometry(middle + betweenButtons / 2 + 1, rowOfButtons, messageButtonWidth, messageButtonHeight);
    CancelBtn.setGeometry(NoBtn.geometry().translated(messageButtonWidth + betweenButtons, 0));
    YesBtn.setText(asks ? yesText[0].toString() : QStringLiteral("&OK"));
    NoBtn.setText(noText[0].toString());
    CancelBtn.setText(cancelText[0].toString());
    NoBtn.setVisible(asks);
    CancelBtn.hide();
    YesBtn.OnClick = [this](QObject &) { done(answerYes); };
    NoBtn.OnClick = [this](QObject &) { done(answerNo); };
    CancelBtn.OnClick = [this](QObject &) { done(answerCancel); };
}

// The language's own texts take the place of the caller's.
void MessageForm::showLanguage() {
    const std::pair<TRButton &, const QString &> given[] = {
        {YesBtn, Texts.Yes}, {NoBtn, Texts.No}, {CancelBtn, Texts.Cancel}};
    for (const auto &[button, text] : given)
        if (!text.isEmpty())
            button.setText(text);
    if (windowTitle() != texts[kind].caption[0] || MainVar::mainLanguageIde == 0)
        return;
    setWindowTitle(inLanguage(texts[kind].caption));
    if (kind != confirm)
        return;
    YesBtn.setText(inLanguage(yesText));
    NoBtn.setText(inLanguage(noText));
    CancelBtn.setText(inLanguage(cancelText));
}

void MessageForm::chooseDefault() {
    TRButton &chosen = Buttons & defaultNo ? NoBtn : Buttons & defaultCancel ? CancelBtn : YesBtn;
    for (TRButton *button : {&YesBtn, &NoBtn, &CancelBtn}) {
        button->setAutoDefault(false);
        button->setDefault(button == &chosen);
    }
    chosen.setFocus();
}

// Who closes the window without an answer hasn't said No: that may drop what he has typed.
void MessageForm::reject() { kind == confirm &&hasCancel(Buttons) ? done(answerCancel) : TXForm::reject(); }

void MessageForm::DoShow() {
    TXForm::DoShow();
    const QSize former = size();
    showLanguage();
    const QSize growth = fitToText(*this, Question, Msg);
    const bool hasThree = kind == confirm && hasCancel(Buttons);
    constexpr int roomForThird = 41;
    const int aside = nearestInt(growth.width() / 2.0) - (hasThree ? Lib::Spp(roomForThird) : 0);
    for (TRButton *button : {&YesBtn, &NoBtn, &CancelBtn})
        button->move(button->x() + aside, button->y() + growth.height());
    CancelBtn.setVisible(hasThree);
    if (ShowMemo) {
        const int highest = QGuiApplication::primaryScreen()->size().height() / 2,
                  excess = height() - highest;
        if (excess > 0) {
            resize(width(), highest);
            YesBtn.move(YesBtn.x(), YesBtn.y() - excess);
        }
        Memo.setGeometry(Question.x(), Question.y(), Question.width(),
                         Question.height() - std::max(0, excess));
        Memo.setPlainText(Msg);
        Memo.show();
        Question.hide();
    }
    keepMiddle(*this, former);
    chooseDefault();
}
