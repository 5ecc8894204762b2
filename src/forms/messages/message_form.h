#pragma once

#include "forms/controls/button.h"
#include "forms/x_form.h"
#include "foundation/messages.h"

#include <QLabel>
#include <QPlainTextEdit>
#include <QStyle>

// An error, a warning, an information or a question. They differ in their texts, their icon and their
// buttons.
class MessageForm : public TXForm {
public:
    enum Kind { error, warning, info, confirm };

    explicit MessageForm(Kind kind);

    QString Msg;
    quint16 Buttons = 0;   // of a question, as in Confirm
    AnswerTexts Texts;     // on them, in the Polish interface
    bool ShowMemo = false; // for a long text, which can then be scrolled

    void reject() override;

protected:
    void DoShow() override;

private:
    void showLanguage();
    void chooseDefault();

    const Kind kind;
    QLabel Image{this}, Question{this};
    QPlainTextEdit Memo{this};
    TRButton YesBtn{this}, NoBtn{this}, CancelBtn{this};
};

// What the windows for messages share.

// The caption in the language of the interface: Polish, English, German, French, Russian, Czech.
using InLanguages = std::array<QStringView, 6>;
QString inLanguage(const InLanguages &texts);
inline constexpr InLanguages warningCaption = {u"Uwaga",    u"Warning", u"Warnung",
                                               u"Prudence", u"",        u"Upozornění"},
                             questionCaption = {
                                 u"Potwierdzenie", u"Confirmation", u"Bestätigung", u"Confirmation", u"",
                                 u"Potvrzení"};
inline constexpr InLanguages yesText = {u"&Tak", u"&Yes", u"&Ja", u"&Si", u"&Tak", u"&Tak"},
                             noText = {u"&Nie", u"&No", u"&Nein", u"&Non", u"&Nie", u"&Ne"};

inline constexpr int messageIcon = 32, messageButtonWidth = 75, messageButtonHeight = 25; // pixels

// Enlarges window and label for the text; the buttons move along. Gives the growth.
QSize fitToText(QWidget &window, QLabel &label, const QString &text);
// For a window that has been put somewhere, such as over the host's, when it had another size.
void keepMiddle(QWidget &window, QSize former);
void setIcon(QLabel &label, QStyle::StandardPixmap icon);
