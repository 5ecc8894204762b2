#pragma once

#include "forms/modification/control_hint.h"
#include "forms/modification/label_editor.h"
#include "forms/modification/sizing_handles.h"

#include <QMenu>

class AddonControls;
class QKeyEvent;
class QMouseEvent;
struct ControlProperties;

// The commands of a window's own menu, by which a privileged user changes the window for everybody.
enum InterfaceCommand { modifyInterface = 1825, listChanges, defineLanguage, newControl, pasteControl };

// In the modification mode the controls of a form don't act: the user moves and sizes them by mouse and keys,
// and a right click shows their properties. Outside it, add-ons hear of clicks on controls.
//
// One source file for each topic: interface_modification_<topic>.cpp.
class InterfaceModification : public FormTopic {
public:
    InterfaceModification(TXForm &form, AddonControls &addonControls);
    ~InterfaceModification() override;

    void run(int command); // nothing when the user may not

    // The dialog with the properties of a control or a menu item. They are stored and applied after OK.
    void EditControl(QWidget &control);
    void EditControl(QAction &menuItem);

    void showing() override;
    void closed() override;
    bool watch(QWidget &part, QEvent &event) override;

private:
    bool CheckDefInterface(const QWidget *Sender = nullptr) const; // whether the mode is on, for that control
    bool canModify() const;
    bool canTranslate() const;

    void fillMenu();
    void setMode(bool isOn);
    void select(QWidget *control); // none: takes the selection away
    void showSelected(QWidget &control);
    void selectNone();
    void storeMovesByKeys(); // which are still held
    void showChanges();
    void addControl(QStringView title, ControlProperties control);
    bool isNameTaken(const QString &name) const;
    bool askFor(const QString &title, ControlProperties &control, bool isNew);
    bool editStored(const QString &name, ControlProperties &chosen); // false when it was given up
    void FillFieldList();
    // The dialog waits until the click that asked for it has been dealt with.
    template <typename Edited>
    void editSoon(Edited &edited) {
        QMetaObject::invokeMethod(
            &form,
            [this, target = QPointer<Edited>(&edited)] {
                if (target)
                    shielded([&] { EditControl(*target); });
            },
            Qt::QueuedConnection);
    }
    bool editByMessage(qint64 wanted);
    bool editMenuItem(QAction *item);

    bool watchMouse(QWidget &part, const QMouseEvent &event);
    bool ControlMouseDown(QWidget &control, const QMouseEvent &event);
    bool ControlMouseUp(const QWidget &control);
    void FormMouseUp();
    void grabHandle(Handle handle);
    void move(const QMouseEvent &event);
    void size(const QMouseEvent &event);
    void endMove();
    void endChange(); // by a handle or by keys
    void WriteCtrlPosAndSize();
    bool snaps(const QMouseEvent &event) const;

    bool watchKeys(const QWidget &part, const QKeyEvent &event);
    bool FormKeyDown(const QKeyEvent &event);
    void noteCapsLock(const QKeyEvent &event);
    void changeByArrow(const QKeyEvent &event);

    AddonControls &addonControls;
    QMenu menu; // not the form's own: users' menus are counted and translated
    std::map<int, QAction *> items;
    bool isModeOn = false; // it ends with the showing, where the form forgets it

    QPointer<QWidget> MovedControl; // the selected one
    QRect storedBounds;             // as its row has them
    bool isMovedByKeys = false;
    QPointer<QWidget> pressed;        // has the mouse
    QPointer<QWidget> pressedControl; // of which it is a part
    bool isMoving = false;
    QPoint grabbedAt; // within the control
    Handle grabbedHandle{};
    QRect grabbedBounds;
    bool isCapsLockOn = false;

    SizingHandles handles;
    TfrmHint hint;
    LabelEditor labelEditor;
};
