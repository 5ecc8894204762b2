/*
 * Two combo boxes: one that fits its list to the room below, and one that edits a database field
 * through FDataLink. The link's OnDataChange puts the field's text into the box, a choice or
 * typing calls enter, and OnUpdateData writes the text back. Leaving the box calls store, while
 * Escape resets the link. As an open list receives keys and mouse itself, eventFilter does there
 * what the box's own event methods do otherwise.
 */
#include "forms/house/combo_boxes.h"

#include "forms/controls/open_list.h"

#include <QAbstractItemView>
#include <QApplication>
#include <QKeyEvent>
#include <QLineEdit>

// --- RComboBox

void RComboBox::showPopup() {
    if (isBeingModified(*this))
        return QComboBox::showPopup();
    constexpr int fewestRows = 8;
    // At least 8 rows, even if only 3 fit below; with room for 20 it is 20.
    setMaxVisibleItems(std::max(rowsBelow(*this), fewestRows));
    TRComboBox::showPopup();
}

// --- RDBComboBox

namespace {

// They mean something to the window only.
bool isIgnored(const QKeyEvent &key) {
    const bool isLetter = key.key() >= Qt::Key_A && key.key() <= Qt::Key_Z;
    // The modifiers are compared exactly, so Ctrl+Shift+A is not ignored, whereas PageDown is with
    // any of them.
    return (isLetter && key.modifiers() == Qt::ControlModifier) || key.key() == Qt::Key_PageDown;
}

} // namespace

RDBComboBox::RDBComboBox(QWidget *parent) : TRComboBox(parent) {
    filtersWithShift = false;
    FDataLink.OnDataChange = [this](const TField *field) {
        const QString text = field ? field->Text() : QString();
        // The length goes before the text, which the line edit would otherwise cut to the limit of
        // the field before. Without a field it is 0 and nothing can be typed.
        lineEdit()->setMaxLength(field ? longestText(*field) : 0);
        setCurrentIndex(findText(text, Qt::MatchFixedString));
        // Must follow setCurrentIndex, which changes the edit too. The search ignores case, so a
        // field with "abc" may select "ABC", and a value not in the list selects nothing; either
        // way the field's own text is shown.
        setEditText(text);
        lineEdit()->setReadOnly(field && !FDataLink.CanModify());
    };
    FDataLink.OnUpdateData = [this](TField &field) { enterText(field, currentText()); };
    view()->window()->installEventFilter(this);
    // activated and textEdited come only from the user's actions, so the changes made in
    // OnDataChange don't count as editing.
    connect(this, &QComboBox::activated, this, [this] { enter(FDataLink); });
    connect(lineEdit(), &QLineEdit::textEdited, this, [this] { enter(FDataLink); });
}

void RDBComboBox::Link::DataChanged(TDataChange Change, TField *Field) {
    if (Change == TDataChange::Moved && combo.view()->isVisible()) // it was opened for the row before
        combo.hidePopup();
    TFieldDataLink::DataChanged(Change, Field);
}

void RDBComboBox::SetItems(const QStringList &items, const QStringList &values) {
    TRComboBox::SetItems(items, values);
    FDataLink.Reset(); // to show the field again
}

void RDBComboBox::showPopup() {
    // With Alt held, as in Alt+Down, Qt's own showPopup is called directly and that of TRComboBox
    // is passed over.
    if (isBeingModified(*this) || QApplication::keyboardModifiers() & Qt::AltModifier)
        QComboBox::showPopup();
    else
        TRComboBox::showPopup();
}

void RDBComboBox::keyPressEvent(QKeyEvent *event) {
    if (isIgnored(*event))
        return;
    if (event->key() == Qt::Key_Escape)
        FDataLink.Reset(); // the way out of what the field refuses
    TRComboBox::keyPressEvent(event);
    passOn(*this, *event);
}

void RDBComboBox::focusOutEvent(QFocusEvent *event) {
    TRComboBox::focusOutEvent(event);
    if (!isFocusLent(*event) && !view()->isVisible()) // its own list takes the keyboard twice
        store(FDataLink, *this);
}

// The open list has the keyboard and the mouse.
bool RDBComboBox::eventFilter(QObject *watched, QEvent *event) {
    if (watched == view() && event->type() == QEvent::KeyPress) {
        const auto &key = static_cast<QKeyEvent &>(*event);
        if (isIgnored(key))
            return true;
        // Escape is not passed on while the list is open. The other keys are, and still go through
        // the base filter afterwards.
        if (key.key() != Qt::Key_Escape)
            passOn(*this, key);
    }
    // With the list open, Qt delivers the release to its window and not to mouseReleaseEvent, so
    // FOnMouseUp is told from here.
    if (watched == view()->window() &&
        event->type() == QEvent::MouseButtonRelease) // of the press that opened it
        tell(FOnMouseUp, seenBy(*this, static_cast<QMouseEvent &>(*event)));
    return TRComboBox::eventFilter(watched, event);
}

void RDBComboBox::mousePressEvent(QMouseEvent *event) {
    // The base comes first, so the handler runs after the press has taken effect; on release it is
    // the other way round.
    TRComboBox::mousePressEvent(event);
    tell(FOnMouseDown, *event);
}

void RDBComboBox::mouseReleaseEvent(QMouseEvent *event) {
    tell(FOnMouseUp, *event);
    TRComboBox::mouseReleaseEvent(event);
}

void RDBComboBox::tell(const TMouseEvent &handler, const QMouseEvent &mouse) {
    if (handler)
        shielded([&] { handler(*this, mouse); });
}
