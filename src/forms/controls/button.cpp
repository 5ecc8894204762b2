#include "forms/controls/button.h"

#include "foundation/main_var.h"
#include "platform/system/window_messages.h"

#include <QKeyEvent>

TRButton::TRButton(QWidget *parent, const QString &caption) : QPushButton(caption, parent) {
    setAutoDefault(false); // else Enter in an edit would press the first button of the window
    connect(this, &QPushButton::clicked, this, [this] { Click(); });
}

void TRButton::keyPressEvent(QKeyEvent *event) {
    if (event->key() == Qt::Key_Return || event->key() == Qt::Key_Enter)
        return click();
    QPushButton::keyPressEvent(event);
}

void TRButton::Click() {
    if (isBeingModified(*this))
        return;
    tellOwner();
    act();
}

void TRButton::tellOwner() const {
    MainVar::mainCName = objectName(); // by which the window looks it up
    sendToOwner(*this, buttonClickedMessage);
}

void TRButton::act() {
    const QString action = SQL; // what happens now may free the button
    const qint64 button = asParameter(*this);
    OnClick.happen(*this);
    if (!action.isEmpty())
        sendWindowMessage(MainVar::MainFormHandle, runActionMessage, button);
}
