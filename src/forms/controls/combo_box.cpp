#include "forms/controls/combo_box.h"

#include "forms/controls/open_list.h"
#include "foundation/lib_text.h"
#include "foundation/main_var.h"

#include <QApplication>
#include <QKeyEvent>
#include <QLineEdit>
#include <QListView>
#include <QWheelEvent>

namespace {

constexpr int marginOfItems = 8;

bool isShiftHeld() { return QApplication::keyboardModifiers() & Qt::ShiftModifier; }

} // namespace

TRComboBox::TRComboBox(QWidget *parent) : QComboBox(parent) {
    setEditable(true);
    setInsertPolicy(NoInsert);
    setFocusPolicy(Qt::StrongFocus); // not by the wheel
    view()->installEventFilter(this);
    // What people change: whoever fills the list knows.
    connect(this, &QComboBox::activated, this, [this] { OnChange.happen(*this); });
    connect(lineEdit(), &QLineEdit::textEdited, this, [this] { OnChange.happen(*this); });
}

void TRComboBox::SetItems(const QStringList &items, const QStringList &values) {
    clear();
    addItems(items);
    setCurrentIndex(-1);
    Values = values;
}

// Who scrolls the window doesn't mean to choose something else on the way.
void TRComboBox::wheelEvent(QWheelEvent *event) {
    hasFocus() && !isBeingModified(*this) ? QComboBox::wheelEvent(event) : event->ignore();
}

QStringList TRComboBox::Items() const {
    QStringList items;
    for (int item = 0; item < count(); ++item)
        items += itemText(item);
    return items;
}

QStringList TRComboBox::ShownItems() const {
    QStringList items;
    for (int item = 0; item < count(); ++item)
        if (!list().isRowHidden(item))
            items += itemText(item);
    return items;
}

QListView &TRComboBox::list() const { return static_cast<QListView &>(*view()); }

int TRComboBox::GetIndexByValue(const QString &AValue) const { return int(Values.indexOf(AValue)); }

void TRComboBox::ShowDropDown() {
    if (!isShiftHeld())
        showPopup();
}

void TRComboBox::showPopup() {
    if (isBeingModified(*this) || DroppedDown)
        return;
    FAllowFilter = filtersWithShift && isShiftHeld();
    int widest = 0;
    for (const QString &item : Items())
        widest = std::max(widest, fontMetrics().horizontalAdvance(item) + marginOfItems);
    view()->setMinimumWidth(widest > width() ? widest : 0);
    OnBeforeDropDown.happen(*this);
    if (MainVar::mainRC)
        sendToOwner(*this, publishComboMessage, asParameter(*this));
    DroppedDown = true;
    OnDropDown.happen(*this);
    QComboBox::showPopup();
    DroppedDown = view()->isVisible(); // an empty list stays closed
    if (FAllowFilter)
        lineEdit()->selectAll(); // what is typed now takes the place of the old text
}

void TRComboBox::closed() {
    if (!std::exchange(DroppedDown, false))
        return;
    if (FAllowFilter) {
        filterBy({});
        setEditText(itemText(currentIndex())); // what was typed only chose
    }
    // The toolkit closes the list first and takes the chosen item then.
    QMetaObject::invokeMethod(
        this, [this] { OnCloseUp.happen(*this); }, Qt::QueuedConnection);
}

// The open list has the keyboard, but people type into the edit.
bool TRComboBox::eventFilter(QObject *watched, QEvent *event) {
    if (watched == view() && event->type() == QEvent::Hide)
        closed(); // also when another window has come before it
    if (watched == view() && leaveByTab(*this, *event))
        return true;
    if (watched != view() || event->type() != QEvent::KeyPress || !FAllowFilter)
        return QComboBox::eventFilter(watched, event);
    const auto &key = static_cast<QKeyEvent &>(*event);
    const bool isBackspace = key.key() == Qt::Key_Backspace;
    if (!isBackspace && !typesCharacter(key))
        return QComboBox::eventFilter(watched, event);
    // What the edit has completed by itself is selected, and wasn't typed.
    QLineEdit &edit = *lineEdit();
    const int typed = edit.hasSelectedText() ? edit.selectionStart() : edit.cursorPosition();
    const QString before = edit.text().left(typed);
    QApplication::sendEvent(&edit, event);
    filterBy(isBackspace ? before : before + key.text());
    return true;
}

// Items are only hidden, so the chosen one stays what it is when they all come back.
void TRComboBox::filterBy(const QString &typed) {
    const QString wanted = Lib::PLUpperCase(typed);
    int shown = 0, first = -1;
    for (int item = count() - 1; item >= 0; --item) {
        const bool matches = Lib::PLUpperCase(itemText(item)).contains(wanted);
        list().setRowHidden(item, !matches);
        shown += matches;
        first = matches ? item : first;
    }
    if (!DroppedDown)
        return;
    list().setCurrentIndex(model()->index(wanted.isEmpty() ? currentIndex() : first, modelColumn()));
    fitOpenList(list(), shown, maxVisibleItems());
}
