#include "forms/remote/remote_input.h"

#include "forms/controls/button.h"
#include "forms/data/db_grid.h"
#include "forms/focus.h"
#include "forms/remote/control_at_pos.h"
#include "forms/remote/remote_messages.h"
#include "forms/remote/remote_view.h"
#include "foundation/addons/packed_record.h"
#include "foundation/main_var.h"
#include "platform/system/window_messages.h"

#include <QAbstractItemView>
#include <QAction>
#include <QApplication>
#include <QComboBox>
#include <QContextMenuEvent>
#include <QKeyEvent>
#include <QMenu>
#include <QScopedValueRollback>

#include <cstring>

using namespace Qt::StringLiterals;

namespace {

// The queue: the host appends at the first empty place, the window takes the first message.
constexpr PackedInt Msg{0}, WParam{4}, LParam{8};
constexpr int messageSize = 16, messages = 256;

// What a host may queue. The rest are messages between parts of this program.
constexpr int forEveryWindow[] = {moveWanted, sizeWanted,      activationWanted,
                                  endWanted,  printPageWanted, printDocumentWanted,
                                  fileReady,  pictureRejected, fileEditChanged};
// A window that waits for a modal one takes no input, as on the screen: what came late must not begin another
// work within the one under way.
constexpr int forUsableWindow[] = {mouseMoved,
                                   mousePressed,
                                   mouseReleased,
                                   keyPressed,
                                   characterTyped,
                                   keyReleased,
                                   closeWanted,
                                   doubleClicked,
                                   rightReleased,
                                   commandChosen,
                                   itemChosen,
                                   dateChosen,
                                   publishDateMessage,
                                   publishComboMessage,
                                   publishFileNameMessage,
                                   publishFolderMessage,
                                   selectionWindowWanted,
                                   fileNameChosen,
                                   folderChosen,
                                   publishMenuMessage,
                                   rightPressed};

bool waitsForModal(const QWidget &form) {
    const QWidget *const modal = QApplication::activeModalWidget();
    for (const QWidget *window = &form; window; window = window->parentWidget())
        if (window == modal)
            return false;
    return modal != nullptr;
}

bool mayBeQueued(int message, const QWidget &form) {
    return std::ranges::count(forEveryWindow, message) > 0 ||
           (std::ranges::count(forUsableWindow, message) > 0 && !waitsForModal(form));
}

bool isGrid(const QWidget &control) {
    return dynamic_cast<const TRDBGrid *>(&control) || qobject_cast<const QAbstractItemView *>(&control);
}

// --- Mouse

void markButton(QWidget *control, bool isUnderMouse) {
    if (auto *const button = dynamic_cast<TRButton *>(control))
        button->RCMouseOver = isUnderMouse;
}

struct HeldKeys {
    explicit HeldKeys(int flags) {
        constexpr int left = 1, right = 2, shift = 4, control = 8, middle = 16;
        buttons.setFlag(Qt::LeftButton, flags & left).setFlag(Qt::RightButton, flags & right);
        buttons.setFlag(Qt::MiddleButton, flags & middle);
        modifiers.setFlag(Qt::ShiftModifier, flags & shift).setFlag(Qt::ControlModifier, flags & control);
    }
    Qt::MouseButtons buttons;
    Qt::KeyboardModifiers modifiers;
};

void focusOnClick(QWidget &clicked) {
    if (!clicked.isActiveWindow())
        clicked.activateWindow();
    for (QWidget *control = &clicked; control && !control->isWindow(); control = control->parentWidget())
        if (control->isEnabled() && control->focusPolicy() & Qt::ClickFocus)
            return control->setFocus(Qt::MouseFocusReason);
}

void sendMouse(QWidget &receiver, QEvent::Type type, const QPoint &place, Qt::MouseButton button,
               HeldKeys held) {
    const bool isDown = type == QEvent::MouseButtonPress || type == QEvent::MouseButtonDblClick;
    if (isDown)
        focusOnClick(receiver);
    if (button != Qt::NoButton)
        held.buttons.setFlag(button, isDown);
    QMouseEvent event(type, receiver.mapFromGlobal(QPointF(place)), QPointF(place), button, held.buttons,
                      held.modifiers);
    QApplication::sendEvent(&receiver, &event);
}

// A click beside an open list closes it. False: that was all it did.
bool passesOpenList(const QWidget &clicked) {
    QWidget *const list = QApplication::activePopupWidget();
    if (!list || list == clicked.window())
        return true;
    QWidget *const owner = list->parentWidget();
    if (auto *const combo = qobject_cast<QComboBox *>(owner))
        combo->hidePopup();
    else
        list->close();
    return owner != &clicked && !(owner && owner->isAncestorOf(&clicked));
}

// --- Keys

// Letters and digits have the same numbers.
Qt::Key keyOf(int number) {
    static constexpr std::pair<int, Qt::Key> others[] = {
        {13, Qt::Key_Return}, {16, Qt::Key_Shift},  {17, Qt::Key_Control},  {18, Qt::Key_Alt},
        {27, Qt::Key_Escape}, {33, Qt::Key_PageUp}, {34, Qt::Key_PageDown}, {35, Qt::Key_End},
        {36, Qt::Key_Home},   {37, Qt::Key_Left},   {38, Qt::Key_Up},       {39, Qt::Key_Right},
        {40, Qt::Key_Down},   {45, Qt::Key_Insert}, {46, Qt::Key_Delete},   {93, Qt::Key_Menu}};
    for (const auto &[known, key] : others)
        if (known == number)
            return key;
    return QChar(number).isLetterOrNumber() ? Qt::Key(number) : Qt::Key_unknown;
}

// A list that has dropped down has the keyboard of its control.
QWidget &keyboardOf(QWidget &control) {
    QWidget *const list = QApplication::activePopupWidget();
    if (!list || list->parentWidget() != &control)
        return control;
    return list->focusWidget() ? *list->focusWidget() : *list;
}

// Who shows a menu elsewhere has its keys there. One that comes here was pressed after that menu was given
// up.
void sendKey(QWidget &receiver, Qt::Key key, Qt::KeyboardModifiers held = {}, const QString &text = {}) {
    auto *const menu = qobject_cast<QMenu *>(QApplication::activePopupWidget());
    if (menu && menu->close() && key == Qt::Key_Escape)
        return;
    const QPointer<QWidget> control(&keyboardOf(receiver));
    for (const QEvent::Type type : {QEvent::KeyPress, QEvent::KeyRelease})
        if (control) {
            QKeyEvent event(type, key, held, text);
            QApplication::sendEvent(control, &event);
        }
}

// A menu of the window may have the key.
bool choosesCommand(const QWidget &form, Qt::Key key) {
    for (QAction *command : form.findChildren<QAction *>())
        if (command->isEnabled() && command->shortcut() == QKeySequence(key)) {
            command->trigger();
            return true;
        }
    return false;
}

// Like the keyboard's messages, it comes after what is already waiting.
void later(QObject &receiver, const std::function<void()> &act) {
    QMetaObject::invokeMethod(
        &receiver, [act] { shielded(act); }, Qt::QueuedConnection);
}

} // namespace

QPoint pointOf(qint64 parameter) { return {int(parameter & 0xFFFF), int(parameter >> 16 & 0xFFFF)}; }

int screenCursor() {
    static constexpr std::pair<Qt::CursorShape, int> numbers[] = {
        {Qt::BlankCursor, -1},     {Qt::CrossCursor, -3},      {Qt::IBeamCursor, -4},
        {Qt::SizeBDiagCursor, -6}, {Qt::SizeVerCursor, -7},    {Qt::SizeFDiagCursor, -8},
        {Qt::SizeHorCursor, -9},   {Qt::UpArrowCursor, -10},   {Qt::SplitHCursor, -14},
        {Qt::SplitVCursor, -15},   {Qt::WaitCursor, -17},      {Qt::ForbiddenCursor, -18},
        {Qt::BusyCursor, -19},     {Qt::WhatsThisCursor, -20}, {Qt::PointingHandCursor, -21},
        {Qt::SizeAllCursor, -22}};
    const QCursor *const cursor = QApplication::overrideCursor();
    for (const auto &[shape, number] : numbers)
        if (cursor && cursor->shape() == shape)
            return number;
    return 0;
}

struct RemoteInput::Target {
    QWidget &part() const {
        QWidget *const part = control.childAt(control.mapFromGlobal(place));
        return part ? *part : control;
    }
    QWidget &control;
    QPoint place; // on the screen
};

RemoteInput::RemoteInput(TXForm &form, RemoteView &view)
    : form(form), view(view), queueName(u"RCMessage%1%2"_s.arg(MainVar::mainSessionNum).arg(handleOf(form))) {
    if (MainVar::mainRC)
        queue = SharedMemory::openOrCreate(queueName, messageSize * messages);
    if (queue) // one that a crash has left may hold old input
        std::fill_n(queue->data(), messageSize * messages, quint8(0));
    poll.setInterval(1);
    QObject::connect(&poll, &QTimer::timeout, &form, [this] { shielded([this] { RCTimerTimer(); }); });

    bindMessages();
}

void RemoteInput::bindMessages() {
    const auto onMouse = [this](int message, auto &&act) {
        view.answer(message, [this, act](qint64 place, qint64 flags) {
            mouse = pointOf(place);
            act(int(flags));
        });
    };
    onMouse(mouseMoved, [this](int flags) { VCMouseMove(flags); });
    onMouse(mousePressed, [this](int flags) { VCMouseDown(flags); });
    onMouse(mouseReleased, [this](int flags) { VCMouseUp(flags); });
    onMouse(rightPressed,
            [this](int) { post(targetAt(mouse, false), QEvent::MouseButtonPress, Qt::RightButton, 0); });
    onMouse(rightReleased, [this](int) { VCRMouseUp(); });
    view.answer(doubleClicked, [this](qint64, qint64 flags) {
        const Target target = targetAt(mouse, false);
        post(target, QEvent::MouseButtonDblClick, Qt::LeftButton, int(flags));
        view.requestImage(&target.control);
    });
    view.answer(keyPressed, [this](qint64 key, qint64 details) { VCKeyDown(int(key), details); });
    view.answer(characterTyped, [this](qint64 character, qint64) { VCKeyPress(QChar(char16_t(character))); });
    view.answer(keyReleased, [this](qint64, qint64) {
        if (QWidget *active = form.focusWidget(); active && isGrid(*active))
            view.requestImage(active);
    });
}

RemoteInput::~RemoteInput() {
    if (queue)
        SharedMemory::remove(queueName);
}

void RemoteInput::RCTimerTimer() {
    if (quint8 *const first = queue ? queue->data() : nullptr; first && PackedRecord(first)[Msg] != 0) {
        int message = 0, wParam = 0, lParam = 0;
        {
            const SharedMemory::Lock lock(*queue);
            const PackedRecord head(first);
            message = head[Msg];
            wParam = head[WParam];
            lParam = head[LParam];
            std::memmove(first, first + messageSize, messageSize * (messages - 1));
            PackedRecord(first + messageSize * (messages - 1)).set(Msg, 0);
        }
        if (mayBeQueued(message, form))
            postWindowMessage(handleOf(form), message, wParam, lParam);
    }
    checkCursor();
    checkMenu();
}

// A menu of this window that has opened, by a click or by the program, is for the host to show.
void RemoteInput::checkMenu() {
    auto *const menu = qobject_cast<QMenu *>(QApplication::activePopupWidget());
    if (menu && menu != openMenu)
        sendWindowMessage(handleOf(form), publishMenuMessage, asParameter(*menu));
    openMenu = menu;
}

void RemoteInput::checkCursor() {
    if (const int cursor = screenCursor(); std::exchange(LastRCCursor, cursor) != cursor)
        sendWindowMessage(handleOf(form), cursorChanged, cursor);
}

// --- Mouse

RemoteInput::Target RemoteInput::targetAt(const QPoint &place, bool mouseMode) {
    QPoint point = place;
    return {GetControlAtPos(form, point, mouseMode), form.mapToGlobal(place)};
}

// The part of the control under the mouse gets it. Whoever was pressed keeps the mouse until the release.
void RemoteInput::post(const Target &target, QEvent::Type type, Qt::MouseButton button, int flags) {
    QWidget *receiver = &target.part();
    if (type == QEvent::MouseButtonRelease && held)
        receiver = held;
    held = type == QEvent::MouseButtonRelease ? nullptr : receiver;
    later(*receiver, [receiver, type, button, flags, place = target.place] {
        if (type != QEvent::MouseButtonPress || passesOpenList(*receiver))
            sendMouse(*receiver, type, place, button, HeldKeys(flags));
    });
}

void RemoteInput::VCMouseMove(int flags) {
    const Target target = targetAt(mouse, true);
    const HeldKeys keys(flags);
    QWidget &control = target.control;
    sendMouse(held && keys.buttons ? *held : target.part(), QEvent::MouseMove, target.place, Qt::NoButton,
              keys);
    if (MainVar::mainRCMouseOver && isWindowed(control)) {
        if (LastMouseCtrl && LastMouseCtrl != &control)
            view.requestImage(LastMouseCtrl);
        markButton(LastMouseCtrl, false);
        markButton(LastMouseCtrl = &control, true);
    }
    if (LastRCControl != &control) {
        LastRCControl = &control;
        showHintOf(control);
    }
    checkCursor();
}

void RemoteInput::showHintOf(const QWidget &control) {
    enum { show = 0, hide = -1 };
    LastRCHint = control.toolTip();
    if (LastRCHint.isEmpty())
        postWindowMessage(handleOf(form), hintChanged, 0, hide);
    else
        postWindowMessage(handleOf(form), hintChanged, mouse.y() << 16 | mouse.x(), show);
}

void RemoteInput::VCMouseDown(int flags) {
    if (NoVC)
        return;
    const Target target = targetAt(mouse, false);
    post(target, QEvent::MouseButtonPress, Qt::LeftButton, flags);
    if (dynamic_cast<TRButton *>(&target.control) || isGrid(target.control))
        view.requestImage(&target.control);
}

void RemoteInput::VCMouseUp(int flags) {
    if (NoVC)
        return;
    const Target target = targetAt(mouse, false);
    post(target, QEvent::MouseButtonRelease, Qt::LeftButton, flags);
    view.requestImage(&target.control);
}

void RemoteInput::VCRMouseUp() {
    const Target target = targetAt(mouse, false);
    post(target, QEvent::MouseButtonRelease, Qt::RightButton, 0);
    later(target.part(), [part = &target.part(), place = target.place] {
        QContextMenuEvent event(QContextMenuEvent::Mouse, part->mapFromGlobal(place), place);
        QApplication::sendEvent(part, &event);
    });
    view.requestImage(&target.control);
}

void RemoteInput::VirtualMouseClick(QWidget &control) {
    const QScopedValueRollback own(NoVC, true);
    const QPointer<QWidget> clicked(&control);
    const QPoint corner = control.mapToGlobal(QPoint());
    for (const QEvent::Type type : {QEvent::MouseButtonPress, QEvent::MouseButtonRelease})
        if (clicked)
            sendMouse(*clicked, type, corner, Qt::LeftButton, HeldKeys(0));
}

// --- Keys

void RemoteInput::VCKeyDown(int number, qint64 details) {
    QWidget *const active = form.focusWidget();
    if (!active)
        return;
    enum { tab = 9, enter = 13, F1 = 112, F12 = 123 };
    // Letters come as characters; of the rest only the keys right of them are taken.
    constexpr qint64 lastLetterKey = 4'194'304;
    constexpr int firstOfNumericPad = 96;
    if (number == tab) {
        MySelectNext(active, true, true, false);
        view.requestImage(form.focusWidget());
    } else if (number == F1) {
        later(form, [this] { sendKey(form, Qt::Key_F1); });
    } else if (number > F1 && number <= F12) {
        later(*active, [this, active, key = Qt::Key(Qt::Key_F1 + number - F1)] {
            if (!choosesCommand(form, key))
                sendKey(*active, key);
        });
    } else if (number == enter) {
        later(*active, [active] { sendKey(*active, Qt::Key_Return, {}, u"\r"_s); });
    } else if (details > lastLetterKey && number > 0 && number < firstOfNumericPad) {
        later(*active, [active, number] { sendKey(*active, keyOf(number)); });
        view.requestImage(active);
    }
}

// Enter and Tab act as keys, not as characters. Ctrl with a letter is one of the first 26: it copies, pastes,
// selects all.
void RemoteInput::VCKeyPress(QChar character) {
    QWidget *const active = form.focusWidget();
    if (!active)
        return;
    const int code = character.unicode();
    constexpr int backspace = 8, lastWithCtrl = 26, escape = 27;
    if (code == escape)
        later(*active, [active] { sendKey(*active, Qt::Key_Escape); });
    else if (code == backspace)
        later(*active, [active] { sendKey(*active, Qt::Key_Backspace, {}, u"\b"_s); });
    else if (code >= ' ')
        later(*active, [active, character] {
            const bool isOnKeyboard = character.unicode() <= Qt::Key_ydiaeresis;
            sendKey(*active, isOnKeyboard ? Qt::Key(character.toUpper().unicode()) : Qt::Key_unknown, {},
                    character);
        });
    else if (code > 0 && code <= lastWithCtrl && character != u'\t' && character != u'\r')
        later(*active, [active, code, character] {
            sendKey(*active, Qt::Key(Qt::Key_A + code - 1), Qt::ControlModifier, character);
        });
    if (isGrid(*active))
        postWindowMessage(handleOf(form), keyReleased);
    else
        view.requestImage(active);
}
