/*
 * A number field whose text is the only store of its value. Arrow buttons and the Up and Down keys
 * go through StepUp and StepDown to step, which writes a clamped value back. Typed text may leave
 * the bounds for a while; keepInBounds corrects it on Enter or when the focus goes.
 */
#include "forms/controls/spin_edit.h"

#include "forms/controls/arrow_button.h"
#include "foundation/lib_screen.h"
#include "platform/system/format_number.h"

#include <QApplication>
#include <QKeyEvent>

using namespace Qt::StringLiterals;

namespace {

constexpr int arrowsWidth = 20;

} // namespace

TRSpinEdit::TRSpinEdit(QWidget *parent)
    : QLineEdit(u"0"_s, parent), arrows(new ArrowPair(this, [this](int direction) {
          setFocus();
          direction > 0 ? StepUp() : StepDown();
      })) {
    setTextMargins(0, 0, Lib::Spp(arrowsWidth), 0);
    // textChanged comes for setText as well as for typing, so SetValue also raises OnChange when
    // it alters the text.
    connect(this, &QLineEdit::textChanged, this, [this] { OnChange.happen(*this); });
}

double TRSpinEdit::Value() const { return readFloat(text()).value_or(MinValue); }
void TRSpinEdit::SetValue(double value) { setText(floatToStr(ClampValue(value))); }
int TRSpinEdit::AsInteger() const { return nearestInt(Value()); }

double TRSpinEdit::ClampValue(double value) const {
    // With bounds of 0 and 10, 12 becomes 10 and -3 becomes 0.
    return MinValue == MaxValue ? value : std::max(MinValue, std::min(value, MaxValue));
}

void TRSpinEdit::step(double by) {
    if (isReadOnly())
        return QApplication::beep();
    // A text that is no number counts as MinValue here, so the step starts from there. OnChange
    // comes during this call, before OnClick.
    SetValue(Value() + by);
    if (!isBeingModified(*this))
        OnClick.happen(*this);
}

bool TRSpinEdit::AcceptsChar(QChar typed) const {
    constexpr QChar enter = u'\r', backspace = u'\b';
    // Control characters pass, so that Ctrl+C still copies where only the arrows change the value.
    // Backspace would change the text, so it needs EditorEnabled.
    if (typed < u' ')
        return typed != enter && (EditorEnabled || typed != backspace);
    return EditorEnabled &&
           (typed == u'+' || typed == u'-' || typed.isDigit() || typed == regionalFormats().decimalSeparator);
}

void TRSpinEdit::keyPressEvent(QKeyEvent *event) {
    const int key = event->key();
    if (key == Qt::Key_Up)
        return StepUp();
    if (key == Qt::Key_Down)
        return StepDown();
    // These must be caught here: Ctrl+V arrives as a control character, which AcceptsChar lets
    // through.
    const bool changesText =
        event->matches(QKeySequence::Paste) || event->matches(QKeySequence::Cut) || key == Qt::Key_Delete;
    if (changesText && !canBeTypedInto())
        return;
    const bool isEnter = key == Qt::Key_Return || key == Qt::Key_Enter;
    if (isEnter) // for the window's usual button, which reads the value
        keepInBounds();
    // Delete has a character too, but types none.
    if (!isEnter && key != Qt::Key_Delete && !event->text().isEmpty() && !AcceptsChar(event->text().front()))
        return QApplication::beep();
    QLineEdit::keyPressEvent(event);
}

void TRSpinEdit::focusInEvent(QFocusEvent *event) {
    QLineEdit::focusInEvent(event);
    // With the left button down, the click itself places the cursor.
    if (AutoSelect && !(QApplication::mouseButtons() & Qt::LeftButton))
        selectAll();
}

void TRSpinEdit::focusOutEvent(QFocusEvent *event) {
    QLineEdit::focusOutEvent(event);
    if (!isFocusLent(*event))
        keepInBounds();
}

void TRSpinEdit::keepInBounds() {
    // A text within the bounds is left as it was typed: "007" stays "007".
    if (const double value = Value(); ClampValue(value) != value)
        SetValue(value);
}

void TRSpinEdit::resizeEvent(QResizeEvent *event) {
    QLineEdit::resizeEvent(event);
    const int wide = Lib::Spp(arrowsWidth);
    // Leaves one pixel free above, below and at the right for the frame.
    arrows->setGeometry(width() - wide, 1, wide - 1, height() - 2);
}

// Its menu pastes too.
void TRSpinEdit::contextMenuEvent(QContextMenuEvent *event) {
    if (canBeTypedInto())
        QLineEdit::contextMenuEvent(event);
}

QSize TRSpinEdit::minimumSizeHint() const {
    // Half of this is the margin for the arrows; the rest is left for the text.
    return {Lib::Spp(arrowsWidth) * 2, QLineEdit::minimumSizeHint().height()};
}
