#pragma once

#include "forms/control.h"
#include "forms/control_tree.h"
#include "platform/dataset/component.h"

#include <QDialog>

class RemoteView;
class TXForm;

bool isPrivileged(); // users of other levels leave windows as they are for everybody

// A feature that every window of the library has: a small class of its own, which the form owns and tells of
// its life. It may also answer messages (TXForm::answer).
class FormTopic {
public:
    explicit FormTopic(TXForm &form) : form(form) {}
    virtual ~FormTopic() = default;
    FormTopic(const FormTopic &) = delete;

    virtual void showing() {} // before the form becomes visible, each time
    virtual void reshown() {} // its controls have taken other sizes meanwhile
    virtual void closed() {}
    // What happens to a control of the form, before it acts. True keeps it from acting.
    virtual bool watch(QWidget &, QEvent &) { return false; }

protected:
    TXForm &form;
};

// The base of all windows of the library. Users and add-ons change and extend a window without code in it.
class TXForm : public QDialog {
public:
    // A form is made in two steps: its own parts stand when the features of the base look at them.
    template <std::derived_from<TXForm> Form, typename... Arguments>
    static std::unique_ptr<Form> Create(Arguments &&...arguments) {
        auto form = std::make_unique<Form>(std::forward<Arguments>(arguments)...);
        form->DoCreate();
        return form;
    }
    ~TXForm() override;

    int ShowModal();                     // throws when the form can't be shown
    void Reshow(double Magnifier);       // the form grows by mainMagnifier, its controls by this
    double Zoom() const { return zoom; } // of its controls since they were designed
    void setVisible(bool visible) override;
    void done(int result) override;

    // Messages of window_messages.h that reach this form. A second handler for one takes the first one's
    // place.
    using Answer = std::function<qint64(qint64 wParam, qint64 lParam)>;
    void answer(int message, Answer handler) { answers[message] = std::move(handler); }

    // By exact name, the form itself included. Labels, bevels and speed buttons are no windowed controls.
    QWidget *MyFindControl(const QString &name);
    QWidget *_MyFindControl(const QString &name); // of any kind

    // Lets the topics see what happens to the control and to all on it. Who adds one to a shown form calls
    // it.
    void watchControls(QWidget &control);

    virtual void SetDefInterface(bool isOn); // the modification mode, for all controls of the process
    virtual void FillFName(const QString &, QStringList &) {
    } // the fields of that table, for who configures controls

    // While a host shows the window elsewhere: it has the file that it was asked for, or an edit has changed.
    virtual void VCFileReady(int error);
    virtual void VCFileEditChange() {}

    bool TellsOfFailures = false; // it is shown even when the database has failed

    static void TrimAppMemorySize(); // gives free memory back to the system, where that is wanted
    static inline bool trimsMemory = false;

    static inline bool formsMayFade = true;
    bool SoftShow = false;                             // fades in
    bool DefInterface = false;                         // the user modifies the interface
    bool MDIForm = false, DisableMDIAdjusting = false; // embedded in the host's main window
    QString XTableName;                                // the table that the form is about
    TComponent Components;                             // without a place on the screen, such as data sources
    int HelpContext = 0;                               // the page of the help that F1 opens
    RemoteView *Remote = nullptr;                      // from DoCreate on

protected:
    explicit TXForm(const QString &name, QWidget *parent = nullptr);
    virtual void DoCreate(); // a form's own parts are there
    virtual void DoShow();

    void keyPressEvent(QKeyEvent *event) override;
    bool eventFilter(QObject *watched, QEvent *event) override;

private:
    void fadeIn();

    std::map<int, Answer> answers;
    std::vector<std::unique_ptr<FormTopic>> topics;
    bool _FirstShow = true;
    double zoom = 1;
    bool isReady = false; // DoShow has run for the showing under way
};
