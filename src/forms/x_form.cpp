#include "forms/x_form.h"

#include "forms/addons/addon_controls.h"
#include "forms/embedding.h"
#include "forms/fitting.h"
#include "forms/label_captions.h"
#include "forms/menu_statistics.h"
#include "forms/modification/interface_modification.h"
#include "forms/remote/remote_view.h"
#include "forms/translations.h"
#include "foundation/edition.h"
#include "foundation/main_var.h"
#include "platform/system/finally.h"
#include "platform/system/window_messages.h"

#include <QCoreApplication>
#include <QKeyEvent>
#include <QMenu>
#include <QTimer>

#include <malloc.h>

bool isPrivileged() {
    constexpr int highestLevel = 1;
    return MainVar::mainUserIde > 0 && MainVar::mainUserRights <= highestLevel; // before a login both are 0
}

TXForm::TXForm(const QString &name, QWidget *parent) : QDialog(parent) {
    setObjectName(name);
    setHandle(*this, registerWindow([this](int message, qint64 wParam, qint64 lParam) -> qint64 {
        const auto handler = answers.find(message);
        if (handler == answers.end())
            return 0;
        qint64 result = 0;
        shielded([&, handle = handler->second] { result = handle(wParam, lParam); });
        return result;
    }));
}

TXForm::~TXForm() {
    unregisterWindow(handleOf(*this));
    // They still know the form's controls, but no longer hear of them.
    std::exchange(topics, {}).clear();
}

void TXForm::DoCreate() {
    if (edition().createCaption)
        topics.push_back(edition().createCaption(*this));
    topics.push_back(std::make_unique<LabelCaptions>(*this));
    topics.push_back(std::make_unique<MenuStatistics>(*this));
    topics.push_back(std::make_unique<Embedding>(*this));
    topics.push_back(std::make_unique<FormLanguage>(*this)); // after the captions that users gave
    auto addonControls = std::make_unique<AddonControls>(*this);
    AddonControls &controls = *addonControls;
    topics.push_back(std::move(addonControls));
    topics.push_back(std::make_unique<InterfaceModification>(*this, controls));
    auto view = std::make_unique<RemoteView>(*this);
    Remote = view.get();
    topics.push_back(std::move(view));
}

QWidget *TXForm::_MyFindControl(const QString &name) {
    if (name == objectName())
        return this;
    return name.isEmpty() ? nullptr : findControl(*this, name);
}

QWidget *TXForm::MyFindControl(const QString &name) {
    if (name == objectName())
        return this;
    return name.isEmpty() ? nullptr : findControl(*this, name, true);
}

void TXForm::watchControls(QWidget &control) {
    control.installEventFilter(this);
    for (QWidget *part : control.findChildren<QWidget *>())
        if (part->window() == this || qobject_cast<QMenu *>(part)) // another window watches its own
            part->installEventFilter(this);
}

void TXForm::VCFileReady(int error) {
    Remote->RCFileReady = true;
    Remote->RCFileError = error;
}

void TXForm::TrimAppMemorySize() {
    if (!trimsMemory)
        return;
    malloc_trim(0);
    QCoreApplication::processEvents();
}

void TXForm::SetDefInterface(bool isOn) { MainVar::mainDefInterface = isOn; }

int TXForm::ShowModal() {
    {
        const Finally back([this, wasModal = isModal()] { setModal(wasModal); });
        setModal(true); // exec does so too late for those who are told of the window now
        DoShow();
    }
    return exec();
}

void TXForm::setVisible(bool visible) {
    if (visible && !isVisible() && !isReady)
        DoShow();
    isReady = false;
    QDialog::setVisible(visible);
}

void TXForm::DoShow() {
    DefInterface = false;
    if (std::exchange(_FirstShow, false)) {
        fitForm(*this);
        zoom = MainVar::mainMagnifier;
    }
    watchControls(*this);
    for (const auto &topic : topics)
        try {
            topic->showing();
        } catch (const std::exception &) {
            if (!TellsOfFailures)
                throw;
        }
    if (SoftShow && formsMayFade)
        fadeIn();
    isReady = true;
}

void TXForm::Reshow(double Magnifier) {
    refitForm(*this, Magnifier);
    zoom *= Magnifier;
    for (const auto &topic : topics)
        topic->reshown();
}

void TXForm::fadeIn() {
    constexpr int steps = 22; // of 12 out of 255; the last one is smaller
    setWindowOpacity(0);
    auto *const timer = new QTimer(this);
    connect(timer, &QTimer::timeout, this, [this, timer, step = 0]() mutable {
        setWindowOpacity(std::min(1.0, ++step * 12 / 255.0));
        if (step >= steps)
            timer->deleteLater();
    });
    timer->start(1);
}

// Only a dialog is given up by Escape: in other windows people leave an edit with it.
void TXForm::keyPressEvent(QKeyEvent *event) {
    if (!isModal() && event->matches(QKeySequence::Cancel))
        return event->ignore();
    QDialog::keyPressEvent(event);
}

void TXForm::done(int result) {
    QDialog::done(result);
    if (std::exchange(DefInterface, false))
        SetDefInterface(false);
    for (const auto &topic : topics)
        shielded([&] { topic->closed(); });
}

bool TXForm::eventFilter(QObject *watched, QEvent *event) {
    auto *const control = qobject_cast<QWidget *>(watched);
    if (!control || event->type() == QEvent::Destroy) // of that control only the base is left
        return false;
    bool isTaken = false;
    for (const auto &topic : topics)
        shielded([&] { isTaken = isTaken || topic->watch(*control, *event); });
    if ((event->type() == QEvent::Enter || event->type() == QEvent::FocusIn) && isInput(*control))
        control->raise();
    return isTaken;
}
