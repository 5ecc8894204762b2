#pragma once

#include "forms/messages/message_form.h"

// An error or a warning with details, which a button opens and closes.
class TDetailErrF : public TXForm {
public:
    TDetailErrF();

    int MyShowModal(const QString &_Msg, const QString &_DetailMsg, bool _Wrn);

protected:
    void DoShow() override;

private:
    void showDetails(bool areOpen);

    QLabel Image{this}, MsgLbl{this};
    TRButton OkBtn{this}, DetailsBtn{this};
    QPlainTextEdit Memo{this};
    QString Msg;
    bool Wrn = false;
    int closedHeight = 0;
};
