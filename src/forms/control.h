#pragma once

#include <QWidget>

#include <functional>

class QFocusEvent;
class QKeyEvent;

// What the product's controls share. A control is known by its object name and by its tag: a number that
// databases and other programs give it, with bits of the window's own. Nothing here needs the meta-object
// compiler.

inline constexpr int beingModified = 0x40;     // the user moves or sizes it: it doesn't act by itself
inline constexpr int shownAsMessage = 0x10;    // in remote view the host shows the window before all others
inline constexpr int fontSizeOfTheUser = 0x80; // the window leaves its font as it is

int tagOf(const QObject &control);
void setTag(QObject &control, int tag);
inline bool isBeingModified(const QObject &control) { return tagOf(control) & beingModified; }

// A failure can't leave through the toolkit's event loop, so it is shown as an error. False when there was
// one.
bool shielded(const std::function<void()> &work);

// A menu or another program has the keyboard for a while: nobody has entered or left the control.
bool isFocusLent(const QFocusEvent &event);

// Halves to even. Numbers come from people and other programs: one that no int can hold becomes the nearest.
int nearestInt(double value);

// A control of the product that is made of several: the window that fits it to the screen leaves its parts to
// it.
class FittedControl {
public:
    virtual ~FittedControl() = default;
    virtual int leastWidth() const { return 0; } // before it is scaled
    virtual void fitParts(double) {}             // by that factor
};

// What a form does on an event of a control. None is fine.
class NotifyEvent : public std::function<void(QObject &Sender)> {
public:
    using std::function<void(QObject &)>::function;

    void happen(QObject &sender) const {
        if (*this)
            shielded([&] { (*this)(sender); });
    }
};

// Windows of the library take part in the messages of window_messages.h. A control's owner is the window it
// is on.
int handleOf(const QWidget &control); // 0 for a window that takes no messages
void setHandle(QWidget &window, int handle);
qint64 sendToOwner(const QWidget &control, int message, qint64 wParam = 0, qint64 lParam = 0);
// The same to any window, once what is under way is done.
void postWindowMessage(int handle, int message, qint64 wParam = 0, qint64 lParam = 0);
// Controls as a parameter of such messages; whoever gets one looks it up among those that live.
inline qint64 asParameter(const QWidget &control) { return qint64(quintptr(&control)); }

int keyNumber(int key); // of Qt::Key, as hosts number it; 0 for one that they don't know
bool typesCharacter(const QKeyEvent &key);
int heldKeys(Qt::KeyboardModifiers modifiers);             // as Lib::ShiftStateToInteger tells them
void passOn(const QWidget &control, const QKeyEvent &key); // to the window it is on

// Messages of controls to the window they are on, and to the host's main window.
enum ControlMessage {
    keyMessage = 1025, // a key that the control passes on, with the held keys
    buttonClickedMessage = 1926,
    publishDateMessage = 2056, // in remote view: whatever drops down is shown by the host
    publishComboMessage = 2057,
    publishFileNameMessage = 2058,
    publishFolderMessage = 2059,
    runActionMessage = 9990,
    openCalendarMessage = 9991,
    closeCalendarMessage = 9992,
    confirmDeleteMessage = 9996,
    dropDataListMessage = 9997, // in remote view, of a data grid's column: its number, and the grid
    dropPickListMessage = 9998,
};
