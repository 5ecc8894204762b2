#pragma once

#include "forms/messages/message_form.h"

#include <QCheckBox>

// A warning or a question that the user may switch off for good.
class TCondWarnF : public TXForm {
public:
    explicit TCondWarnF(cwmOps _cwmMode);

    int MyShowModal(int _Wrn, const QString &_Msg, cwOps _Mode);
    void done(int result) override;

protected:
    void DoShow() override;

private:
    const cwmOps cwmMode;
    int Wrn = 0;
    QString Msg;
    cwOps Mode = cwUserIni;
    QLabel Image{this}, MsgLbl{this};
    TRButton OkBtn{this}, YesBtn{this}, NoBtn{this};
    QCheckBox CheckBox{this};
};
