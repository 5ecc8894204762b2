#pragma once

#include "forms/x_form.h"
#include "platform/system/shared_memory.h"

#include <QEvent>
#include <QPointer>
#include <QTimer>

class QMenu;
class RemoteView;

// What people do on the host's side: it queues messages, and the window does the same with its own controls.
class RemoteInput {
public:
    RemoteInput(TXForm &form, RemoteView &view);
    ~RemoteInput();
    RemoteInput(const RemoteInput &) = delete;

    void start() { poll.start(); }
    void stop() { poll.stop(); }
    bool isStarted() const { return poll.isActive(); }

    void VirtualMouseClick(QWidget &control);

    QPoint mouse; // the last place of the remote one
    QString LastRCHint;

private:
    struct Target;

    void bindMessages();
    void RCTimerTimer();
    void checkCursor();
    void checkMenu();
    Target targetAt(const QPoint &place, bool mouseMode);
    void post(const Target &target, QEvent::Type type, Qt::MouseButton button, int flags);

    void VCMouseMove(int flags);
    void showHintOf(const QWidget &control);
    void VCMouseDown(int flags);
    void VCMouseUp(int flags);
    void VCRMouseUp();
    void VCKeyDown(int key, qint64 details);
    void VCKeyPress(QChar character);

    TXForm &form;
    RemoteView &view;
    const QString queueName;
    std::optional<SharedMemory> queue;
    QTimer poll;
    int LastRCCursor = 0;
    bool NoVC = false;      // a click of the program's own is under way
    QPointer<QWidget> held; // has the mouse until the button is released
    QPointer<QWidget> LastRCControl, LastMouseCtrl;
    QPointer<QMenu> openMenu;
};

QPoint pointOf(qint64 parameter); // x in the low, y in the high 16 bits

// The cursor that the whole program shows, by the number that hosts know; 0 for each control's own.
int screenCursor();
