/*
 * Runs a lookup list from its opening to the moment the field takes the marked item. showPopup()
 * fills the list, tells the main window and shows the dictionary button; while the list is open,
 * eventFilter() sends its keys to answer() and the mouse over the button to that button. Closing
 * leads through the Hide event to closed(), which takes the marked item unless the row has changed
 * since the opening. So code that needs the choice, or wants to overwrite it, must call
 * hidePopup() first.
 */
#include "forms/house/db_lookup_combo_box.h"

#include "forms/controls/open_list.h"
#include "forms/house/dozir_button.h"
#include "foundation/lib_screen.h"
#include "foundation/main_var.h"
#include "foundation/window_message_numbers.h"
#include "platform/system/window_messages.h"
#include "tables/rado_table.h"

#include <QAbstractItemView>
#include <QApplication>
#include <QKeyEvent>
#include <QLineEdit>
#include <QSignalBlocker>
#include <QStyleOptionComboBox>

using namespace Qt::StringLiterals;

namespace {

// Drops the other modifiers, such as that of the keypad, whose Enter would otherwise fail the
// exact comparisons with Ctrl or Shift.
Qt::KeyboardModifiers heldWith(const QKeyEvent &key) {
    return key.modifiers() & (Qt::ShiftModifier | Qt::ControlModifier | Qt::AltModifier);
}

} // namespace

RDBLookupComboBox::RDBLookupComboBox(QWidget *parent) : TRDBLookupComboBox(parent) {
    asksAnew = true;
    lineEdit()->setReadOnly(true);
    for (QWidget *part : {static_cast<QWidget *>(lineEdit()), view()->viewport(), view()->window()})
        part->installEventFilter(this);
}

// The button belongs to the window and would outlive this control. If the window deletes it first,
// the destroyed signal has set the pointer to null.
RDBLookupComboBox::~RDBLookupComboBox() { delete KartotekaPanel; }

void RDBLookupComboBox::tellHost(int message) const {
    if (const RADOTable *const source = lookupTable())
        shielded([&] { sendWindowMessage(MainVar::MainFormHandle, message, qint64(quintptr(source))); });
}

void RDBLookupComboBox::paintEvent(QPaintEvent *event) {
    tellHost(lookupPaintedMessage);
    TRDBLookupComboBox::paintEvent(event);
}

// --- The list

void RDBLookupComboBox::showPopup() {
    // FillList() stands last, so the list isn't filled when it may not open or is open already. If
    // filling fails, the list stays shut.
    if (AltPressed || isBeingModified(*this) || view()->isVisible() ||
        !shielded([this] { FillList({}, false, false); }))
        return;
    // QComboBox opens no empty list, so an empty item is added. That makes it the current one,
    // which is undone at once, and no signal tells of either.
    if (count() == 0) { // it opens all the same, for the sake of the dictionary
        const QSignalBlocker quiet(this);
        addItem({});
        setCurrentIndex(-1);
        showValue();
    }
    // From here on, a move to another row counts against what is marked.
    isOfAnotherRow = false;
    tellHost(lookupListMessage);
    OnBeforeDropDown.happen(*this);
    OnDropDownR.happen(*this);
    QComboBox::showPopup();
    if (currentIndex() < 0)
        view()->setCurrentIndex({}); // the toolkit would begin on the first item
    if (Kartoteka)
        showDictionaryButton();
}

void RDBLookupComboBox::DataChanged(TDataChange Change, TField *Field) {
    isOfAnotherRow |= Change == TDataChange::Moved || Change == TDataChange::Reread;
    TRDBLookupComboBox::DataChanged(Change, Field);
}

void RDBLookupComboBox::closed() {
    if (KartotekaPanel && KartotekaPanel->isVisible()) {
        OnCloseUpR.happen(*this);
        KartotekaPanel->hide();
    }
    shielded([this] {
        if (isOfAnotherRow)
            return;
        takeMarked();
        // A key still null after that becomes 0, but only in a row that is being edited already.
        if (TField *const key = keyField(); key && key->DataSet()->Editing() && key->IsNull())
            key->SetAsInteger(0);
        FillLookupResult();
    });
    tellHost(lookupClosedMessage);
}

void RDBLookupComboBox::NullifyKeyField() {
    // Asked before hidePopup(), since closing can itself fill a null key. The 0 is stored after
    // it, or closed() would put the marked item over it.
    const TField *const key = keyField();
    const bool hasKey = key && key->DataSet()->Active() && !key->IsNull();
    hidePopup();
    if (hasKey && !isBeingModified(*this))
        shielded([this] { store(0); });
}

// --- The dictionary button

// Just under the open list; where the window has no room there, above the control.
void RDBLookupComboBox::showDictionaryButton() {
    QWidget &form = *window();
    if (!KartotekaPanel) {
        KartotekaPanel = new TDozirButton(&form);
        KartotekaPanel->setFocusPolicy(Qt::NoFocus);
        KartotekaPanel->setToolTip(u"Kliknij tutaj żeby wywołać bibliotekę"_s);
        QPalette red = KartotekaPanel->palette();
        red.setColor(QPalette::ButtonText, Qt::red);
        KartotekaPanel->setPalette(red);
        KartotekaPanel->setFont(MainVar::mainFontName);
        connect(KartotekaPanel, &QObject::destroyed, this, [this] { KartotekaPanel = nullptr; });
        KartotekaPanel->OnClick = [this](QObject &) {
            hidePopup();
            ShowKartotekaForm(0);
        };
    }
    const int high = Lib::Spp(15);
    const QRect list = view()->window()->frameGeometry();
    const int listTop = form.mapFromGlobal(list.topLeft()).y();
    QPoint place = form.mapFromGlobal(list.bottomLeft()) + QPoint(0, 1);
    if (tagOf(*this) == 1)
        place += QPoint(1, -1);
    // With high at 15 in a window 600 high, a list from 410 to 589 gives place 590, and 605 is too
    // low. The upper of the two tops counts, as the list may itself have opened upwards: min(590,
    // 410) - 15 = 395.
    if (place.y() + high >= form.height())
        place.setY(std::min(mapTo(&form, QPoint()).y(), listTop) - high);
    KartotekaPanel->setText(u"Biblioteka"_s);
    KartotekaPanel->setGeometry(place.x(), place.y(), list.width(), high);
    KartotekaPanel->show();
    KartotekaPanel->raise();
}

// The open list has the mouse, so it hands on what happens over the button.
bool RDBLookupComboBox::isForDictionaryButton(const QMouseEvent &mouse) {
    if (!KartotekaPanel || !KartotekaPanel->isVisible())
        return false;
    QMouseEvent same = seenBy(*KartotekaPanel, mouse);
    // A button held down gets moves and the release from outside it too, so that it comes up
    // again.
    if (!KartotekaPanel->isDown() && !KartotekaPanel->rect().contains(same.pos()))
        return false;
    QApplication::sendEvent(KartotekaPanel, &same);
    return true;
}

// --- Keyboard and mouse

void RDBLookupComboBox::keyPressEvent(QKeyEvent *event) {
    const bool isArrow = event->key() == Qt::Key_Up || event->key() == Qt::Key_Down,
               isTyped = !event->text().isEmpty() && event->text().front().isLetterOrNumber() &&
                         heldWith(*event) != Qt::AltModifier;
    if (!isArrow && !isTyped) {
        if (!answer(*event, false))
            event->ignore();
        return;
    }
    // An arrow key only opens the list; a letter or digit opens it and is then sent on to the
    // view. If the list stays shut, the key is passed on instead.
    showPopup();
    if (!view()->isVisible())
        passOn(*this, *event);
    else if (isTyped) // it looks for the item
        QApplication::sendEvent(view(), event);
}

// What a key does beside its use in the list. True: nothing else. isOpen: it was pressed in the open list,
// which the toolkit may have closed by it already.
bool RDBLookupComboBox::answer(const QKeyEvent &event, bool isOpen) {
    const Qt::KeyboardModifiers held = heldWith(event);
    const bool isEnter = event.key() == Qt::Key_Return || event.key() == Qt::Key_Enter;
    switch (event.key()) {
    case Qt::Key_Return:
    case Qt::Key_Enter:
    case Qt::Key_Insert:
    case Qt::Key_F6:
    case Qt::Key_F7:
        if (held == Qt::AltModifier || held == Qt::ShiftModifier || (held == Qt::ControlModifier && !isEnter))
            return false;
        hidePopup();
        // Ctrl gets this far with Enter alone, and opens the dictionary with 0 even from the
        // closed control. Insert, F6 and F7 open it with their own number from the open list,
        // while a plain Enter is passed on once the list is closed.
        if (held == Qt::ControlModifier || (Kartoteka && isOpen && !isEnter))
            shielded([&] { ShowKartotekaForm(isEnter ? 0 : keyNumber(event.key())); });
        else
            passOn(*this, event);
        return isOpen;
    case Qt::Key_Escape:
        if (held & Qt::ShiftModifier && Kartoteka && isOpen) {
            NullifyKeyField();
            return true;
        }
        if (!isOpen && held != Qt::AltModifier && held != Qt::ControlModifier)
            passOn(*this, event);
        return false;
    case Qt::Key_Delete:
        NullifyKeyField();
        return true;
    default:
        if (!isOpen)
            passOn(*this, event);
        return false;
    }
}

void RDBLookupComboBox::mousePressEvent(QMouseEvent *event) {
    // Set before the base class acts, as the press may open the list and showPopup() asks for it.
    AltPressed = event->modifiers() & Qt::AltModifier;
    TRDBLookupComboBox::mousePressEvent(event);
}

// A click on the text opens the list too.
void RDBLookupComboBox::pressDropDownButton(const QMouseEvent &mouse) {
    QStyleOptionComboBox option;
    initStyleOption(&option);
    // An editable QComboBox opens only on its arrow, so the press is moved to the arrow's centre.
    // The modifiers are kept for AltPressed.
    const QPointF button =
        style()->subControlRect(QStyle::CC_ComboBox, &option, QStyle::SC_ComboBoxArrow, this).center();
    QMouseEvent press(mouse.type(), button, mapToGlobal(button), mouse.button(), mouse.buttons(),
                      mouse.modifiers());
    mousePressEvent(&press);
}

bool RDBLookupComboBox::eventFilter(QObject *watched, QEvent *event) {
    const bool isPress = event->type() == QEvent::MouseButtonPress,
               isMouse = isPress || event->type() == QEvent::MouseButtonRelease ||
                         event->type() == QEvent::MouseMove;
    if (watched == lineEdit() && isPress) {
        pressDropDownButton(static_cast<QMouseEvent &>(*event));
        return true;
    }
    if (watched == view() && event->type() == QEvent::Hide)
        closed(); // also when another window has come before it
    if (watched == view() && leaveByTab(*this, *event))
        return true;
    if (watched == view() && event->type() == QEvent::KeyPress &&
        answer(static_cast<QKeyEvent &>(*event), true))
        return true;
    if (watched == view()->window() && isMouse && isForDictionaryButton(static_cast<QMouseEvent &>(*event)))
        return true;
    // A mouse that only passes by marks no item, as the marked one is taken.
    if (watched == view()->viewport() && event->type() == QEvent::MouseMove &&
        static_cast<QMouseEvent &>(*event).buttons() == Qt::NoButton)
        return true;
    return QComboBox::eventFilter(watched, event);
}
