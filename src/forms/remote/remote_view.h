#pragma once

#include "forms/remote/form_info.h"
#include "forms/x_form.h"
#include "foundation/pictures/bitmap.h"
#include "platform/system/shared_memory.h"

class RemoteInput;
class RemoteLists;

// While a host shows the program's windows elsewhere (MainVar::mainRC), each of them tells it through shared
// memory what happens, sends pictures of itself, and does what people do there. Without that nothing here
// acts, so everybody may call it at any time.
class RemoteView : public FormTopic {
public:
    explicit RemoteView(TXForm &form);
    ~RemoteView() override;

    // Waits until the host has read what came before, at most half a minute.
    void SendFormInfo(FormNews news, const TFormInfo::Values &values = {});
    // The same with data beside it. False: there is no room for them.
    bool SendFormData(const QByteArray &data, FormNews news, const TFormInfo::Values &values = {});
    void SendHint(const QString &hint, int left, int mode, int top);

    void SendFormImage();  // what has changed since the last one, where the host wants that
    void sendWholeImage(); // to a host that doesn't have the last one
    void SendControlImage(const QWidget &control);
    void SendComboItems(const QWidget &combo);           // to a host that shows its list already
    void requestImage(const QWidget *control = nullptr); // once what is under way is done; none: the window's

    void XResize(bool withImage); // the window may have another size

    // A message of the remote view, which counts only while there is one.
    void answer(int message, std::function<void(qint64 wParam, qint64 lParam)> act);

    // The host has answered a request for a file
    bool RCFileReady = false;
    int RCFileError = 0;

    void showing() override;
    void closed() override;
    bool watch(QWidget &control, QEvent &event) override;

private:
    void WaitForSend() const;
    void write(FormNews news, TFormInfo::Values values);
    TFormInfo::Values aboutForm() const;
    QRect formRectangle() const { return {form.pos(), form.size()}; }
    bool sendChange(const QImage &capture, const Bitmap &before, const Bitmap &now);
    void bindMessages();
    void VCResize(const QSize &size);
    void FormActivate();

    std::optional<SharedMemory> FormInfo, FormData; // the host's
    Bitmap LastBitmap;                              // without a size: the next one is sent whole
    QSize LastRCClient;
    bool RemoteResizing = false, SendingControlImage = false;
    bool isKnown = false; // the host has heard of the window
    std::unique_ptr<RemoteInput> input;
    std::unique_ptr<RemoteLists> lists;
};
