#include "forms/remote/remote_view.h"

#include "forms/pictures.h"
#include "forms/remote/change_finder.h"
#include "forms/remote/descriptions.h"
#include "forms/remote/form_picture.h"
#include "forms/remote/live_control.h"
#include "forms/remote/remote_input.h"
#include "forms/remote/remote_lists.h"
#include "forms/remote/remote_messages.h"
#include "foundation/main_var.h"
#include "foundation/window_message_numbers.h"
#include "platform/system/window_messages.h"

#include <QComboBox>
#include <QKeyEvent>
#include <QPainter>
#include <QScopedValueRollback>
#include <QScreen>
#include <QTimer>

#include <chrono>
#include <cstring>
#include <thread>

using namespace Qt::StringLiterals;
using namespace MainVar;

namespace {

constexpr PackedInt dataSize{0};
constexpr qsizetype dataStart = 4, roomForData = 4'194'304;

quint8 borderStyleOf(const QWidget &form) {
    enum Style : quint8 { none, single, sizeable, dialog, toolWindow, sizeableToolWindow };
    if (form.windowFlags() & Qt::FramelessWindowHint)
        return none;
    const bool isFixed = form.minimumSize() == form.maximumSize();
    if (form.windowType() == Qt::Tool)
        return isFixed ? toolWindow : sizeableToolWindow;
    return isFixed ? dialog : sizeable;
}

quint8 modalityOf(const QWidget &form) {
    enum Modality : quint8 { notModal, modal, message };
    return tagOf(form) & shownAsMessage ? message : form.isModal() ? modal : notModal;
}

} // namespace

RemoteView::RemoteView(TXForm &form) : FormTopic(form) {
    if (mainRC) {
        const QString session = QString::number(mainSessionNum);
        FormInfo = SharedMemory::open(u"FormInfo"_s + session, TFormInfo::size);
        FormData = SharedMemory::open(u"FormData"_s + session, dataStart + roomForData);
    }
    input = std::make_unique<RemoteInput>(form, *this);
    lists = std::make_unique<RemoteLists>(form, *this, *input);
    bindMessages();
}

RemoteView::~RemoteView() { closed(); }

void RemoteView::answer(int message, std::function<void(qint64, qint64)> act) {
    form.answer(message, [act = std::move(act)](qint64 wParam, qint64 lParam) {
        if (mainRC)
            act(wParam, lParam);
        return 0;
    });
}

void RemoteView::bindMessages() {
    answer(pictureWanted, [this](qint64 control, qint64) {
        if (control == 0)
            SendControlImage(form);
        else if (const auto *chosen = liveControl<QWidget>(form, control); chosen && isWindowed(*chosen))
            SendControlImage(*chosen);
    });
    answer(pictureRejected, [this](qint64, qint64) { sendWholeImage(); });
    answer(cursorChanged, [this](qint64 cursor, qint64) {
        SendFormInfo(FormNews::cursor, {.place = {int(cursor), 0, 0, 0}});
    });
    answer(hintChanged, [this](qint64 place, qint64 mode) {
        SendHint(input->LastRCHint, pointOf(place).x(), int(mode), pointOf(place).y());
    });
    answer(moveWanted, [this](qint64 place, qint64) { form.move(pointOf(place)); });
    answer(sizeWanted, [this](qint64 size, qint64) { VCResize({pointOf(size).x(), pointOf(size).y()}); });
    answer(closeWanted, [this](qint64, qint64) { form.close(); });
    answer(activationWanted, [this](qint64, qint64) {
        form.raise();
        form.activateWindow();
    });
    answer(endWanted, [](qint64, qint64) { sendWindowMessage(MainFormHandle, endProgramMessage); });
    for (const int message : {printPageWanted, printDocumentWanted})
        answer(message, [message](qint64 wParam, qint64 lParam) {
            postWindowMessage(mainBrowserHandle, message, wParam, lParam);
        });
    // Hosts expect both once the clock was set.
    answer(timeChanged, [this](qint64, qint64) {
        for (const FormNews request : {FormNews::fileWanted, FormNews::folderWanted})
            SendFormInfo(request, {.x = 1});
    });
    answer(fileReady, [this](qint64 error, qint64) { form.VCFileReady(int(error)); });
    answer(fileEditChanged, [this](qint64, qint64) { form.VCFileEditChange(); });
}

// --- The record

// A host that doesn't read has had its time.
void RemoteView::WaitForSend() const {
    constexpr int longest = 30'000; // milliseconds
    const TFormInfo record(FormInfo->data());
    for (int waited = 0; record.awaited(TFormInfo::Msg) != 0 && waited < longest && !mainRCTerminated;
         ++waited)
        std::this_thread::sleep_for(std::chrono::milliseconds(1));
}

void RemoteView::write(FormNews news, TFormInfo::Values values) {
    values.handle = handleOf(form);
    values.main = handleOf(form) == MainFormHandle;
    values.modal = modalityOf(form);
    values.borderStyle = borderStyleOf(form);
    TFormInfo(FormInfo->data()).tell(news, values);
}

void RemoteView::SendFormInfo(FormNews news, const TFormInfo::Values &values) {
    if (!mainRC || !FormInfo)
        return;
    if (news == FormNews::fileRequest)
        RCFileReady = false;
    WaitForSend();
    write(news, values);
}

bool RemoteView::SendFormData(const QByteArray &data, FormNews news, const TFormInfo::Values &values) {
    if (!mainRC || !FormInfo || !FormData || data.size() > roomForData)
        return false;
    WaitForSend();
    std::memcpy(FormData->data() + dataStart, data.constData(), size_t(data.size()));
    PackedRecord(FormData->data()).set(dataSize, qint32(data.size()));
    write(news, values);
    return true;
}

void RemoteView::SendHint(const QString &hint, int left, int mode, int top) {
    if (!mainRCHint)
        return;
    constexpr int longest = TFormInfo::Caption.capacity;
    SendFormInfo(FormNews::hint,
                 {.place = {left, top, mode, 0},
                  .caption = hint.size() > longest ? hint.left(longest - 3) + u"..."_s : hint});
}

TFormInfo::Values RemoteView::aboutForm() const {
    return {.place = formRectangle(), .caption = form.windowTitle(), .name = form.objectName()};
}

// --- Pictures

void RemoteView::SendFormImage() {
    if (!mainRC || !FormData || !form.isVisible())
        return;
    QImage capture(form.size(), QImage::Format_RGB32);
    if (capture.isNull())
        return;
    capture.fill(Qt::black);
    QPainter canvas(&capture);
    if (!PaintFormToDC(&form, canvas))
        return;
    canvas.end();
    const Bitmap now = toBitmap(capture, mainBtsPerPixel), before = std::exchange(LastBitmap, {});
    if (!changeIn(now)) // nothing was painted yet
        return;
    TFormInfo::Values about = aboutForm();
    about.x = screenCursor();
    if (sendChange(capture, before, now) ||
        SendFormData(encodedPicture(now, mainCompress), FormNews::picture, about))
        LastBitmap = now;
}

bool RemoteView::sendChange(const QImage &capture, const Bitmap &before, const Bitmap &now) {
    if (!mainRCBuf || before.rows.size() != now.rows.size() || before.width != now.width ||
        before.bitsPerPixel != now.bitsPerPixel)
        return false;
    const auto changed = changeIn(difference(before, now));
    return changed &&
           SendFormData(encodedPicture(toBitmap(capture.copy(*changed), mainBtsPerPixel), mainCompress),
                        FormNews::changedPicture,
                        {.place = *changed, .name = form.objectName(), .x = screenCursor()});
}

void RemoteView::sendWholeImage() {
    LastBitmap = {};
    SendFormImage();
}

void RemoteView::SendControlImage(const QWidget &control) {
    if (!mainRC || SendingControlImage || !control.isVisible())
        return;
    const QScopedValueRollback sending(SendingControlImage, true);
    SendFormImage();
}

void RemoteView::requestImage(const QWidget *control) {
    postWindowMessage(handleOf(form), pictureWanted, control ? asParameter(*control) : 0);
}

void RemoteView::SendComboItems(const QWidget &control) {
    const auto *const combo = qobject_cast<const QComboBox *>(&control);
    SendFormData(asPayload(combo ? describeItems(*combo) : QStringList()), FormNews::comboItems);
}

// --- The window's life

void RemoteView::XResize(bool withImage) {
    if (!mainRC || RemoteResizing || form.size() == LastRCClient)
        return;
    LastBitmap = {};
    SendFormInfo(FormNews::resized, aboutForm());
    if (withImage)
        SendFormImage();
    LastRCClient = form.size();
}

// No window becomes larger than what it can be seen on.
void RemoteView::VCResize(const QSize &size) {
    const QScopedValueRollback resizing(RemoteResizing, true);
    form.resize(size.boundedTo(form.screen()->virtualSize()));
    LastRCClient = form.size();
    sendWholeImage();
}

void RemoteView::FormActivate() {
    LastShowHandle = handleOf(form);
    if (!mainRC)
        return;
    mainActiveHandle = handleOf(form);
    SendFormInfo(FormNews::activated, aboutForm());
    sendWholeImage();
}

void RemoteView::showing() {
    LastShowHandle = handleOf(form);
    if (!mainRC || (form.objectName() != u"PMainF" && mainUserIde <= 0))
        return;
    mainActiveHandle = handleOf(form);
    input->start();
    SendFormInfo(FormNews::started, aboutForm());
    isKnown = true;
    constexpr int untilPainted = 200; // milliseconds
    QTimer::singleShot(untilPainted, &form, [this] { shielded([this] { sendWholeImage(); }); });
}

void RemoteView::closed() {
    input->stop();
    if (isKnown)
        SendFormInfo(FormNews::closed, {.place = formRectangle()});
}

bool RemoteView::watch(QWidget &control, QEvent &event) {
    if (&control != &form || !form.isVisible())
        return false;
    if (event.type() == QEvent::WindowActivate)
        FormActivate();
    else if (event.type() == QEvent::WindowDeactivate)
        SendFormInfo(FormNews::deactivated, {.place = formRectangle()});
    else if (event.type() == QEvent::MouseButtonRelease &&
             !form.childAt(static_cast<QMouseEvent &>(event).position().toPoint()))
        FormActivate(); // a click on the window itself
    else if (event.type() == QEvent::KeyPress && static_cast<QKeyEvent &>(event).key() == Qt::Key_F1)
        SendFormInfo(FormNews::helpWanted, {.place = {form.HelpContext, 0, 0, 0}});
    else if (event.type() == QEvent::Resize && input->isStarted() && !RemoteResizing &&
             form.size() != LastRCClient) {
        XResize(false);
        requestImage(); // once the controls have taken their places
    }
    return false;
}
