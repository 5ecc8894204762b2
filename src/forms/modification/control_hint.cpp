/*
 * Keeps one small label that follows the mouse, and the cursor for moving that goes with it. The
 * label is made at the first call and then only hidden and shown again. Hiding and destruction
 * both give the cursor back.
 */
#include "forms/modification/control_hint.h"

#include "foundation/main_var.h"

#include <QApplication>

using namespace Qt::StringLiterals;

TfrmHint::~TfrmHint() { setMoveCursor(false); }

void TfrmHint::ShowCtrlHint(const QString &text, bool isMoving) {
    if (!label) {
        label = std::make_unique<QLabel>(nullptr, Qt::ToolTip);
        label->setAttribute(Qt::WA_ShowWithoutActivating);
        label->setAttribute(Qt::WA_TransparentForMouseEvents);
        label->setTextFormat(Qt::PlainText);
        label->setFrameShape(QFrame::Box);
    }
    // An empty text keeps the former one. The padded texts are compared, as the label holds the
    // blanks too.
    if (const QString padded = u" %1 "_s.arg(text); !text.isEmpty() && padded != label->text()) {
        QFont font = label->font();
        font.setFamily(MainVar::mainFontName);
        label->setFont(font);
        label->setText(padded);
        label->adjustSize();
    }
    constexpr QPoint besideTheMouse(15, 15);
    label->move(QCursor::pos() + besideTheMouse);
    label->show();
    if (isMoving)
        setMoveCursor(true);
}

void TfrmHint::HideCtrlHint() {
    if (label)
        label->hide();
    setMoveCursor(false);
}

void TfrmHint::setMoveCursor(bool isOn) {
    // Qt stacks override cursors, so each one set must be restored exactly once; repeated calls
    // with the same state do nothing.
    if (std::exchange(hasMoveCursor, isOn) != isOn)
        isOn ? QApplication::setOverrideCursor(Qt::SizeAllCursor) : QApplication::restoreOverrideCursor();
}
