#include "forms/controls/combo_edit.h"

#include "foundation/lib_screen.h"

#include <QKeyEvent>

using namespace Qt::StringLiterals;

TCustomComboEdit::TCustomComboEdit(const QString &buttonHint, QWidget *parent) : QLineEdit(parent) {
    constexpr int usualHeight = 21;
    resize(width(), usualHeight);
    button.setText(u"..."_s);
    button.setToolTip(buttonHint);
    button.setAutoRaise(true);
    button.setCursor(Qt::ArrowCursor);
    button.setFocusPolicy(Qt::NoFocus);
    connect(this, &QObject::objectNameChanged, &button,
            [this](const QString &name) { button.setObjectName(name + u"Button"_s); });
    connect(&button, &QToolButton::clicked, this, [this] {
        if (!isBeingModified(*this) && !isReadOnly())
            shielded([this] { EditButtonClick(); });
    });
}

void TCustomComboEdit::keyPressEvent(QKeyEvent *event) {
    if (event->key() == Qt::Key_Down && event->modifiers() & Qt::AltModifier)
        button.click();
    else
        QLineEdit::keyPressEvent(event);
}

void TCustomComboEdit::resizeEvent(QResizeEvent *event) {
    QLineEdit::resizeEvent(event);
    const int side = Lib::Spp(17);
    button.setGeometry(width() - side - 2, (height() - side) / 2, side, side);
    setTextMargins(0, 0, side + 2, 0);
}
