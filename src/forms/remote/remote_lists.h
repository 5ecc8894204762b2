#pragma once

#include "forms/remote/form_info.h"
#include "forms/x_form.h"

#include <QComboBox>
#include <QLineEdit>
#include <QPointer>

class RemoteInput;
class RemoteView;
class TRDateTimePicker;
class TRDBGrid;

// Lists, menus and dialogs that a window would open are shown by the host, who tells what has been chosen.
class RemoteLists {
public:
    RemoteLists(TXForm &form, RemoteView &view, RemoteInput &input);

    void SendPopupMenuImage(QWidget &menu);
    void SendComboImage(QWidget &combo);
    void SendColumnImage(TRDBGrid &grid, int column, bool isDataList);
    void SendDateImage(TRDateTimePicker &picker);

private:
    void bindRequests();
    void bindChoices();

    QRect placeOf(const QWidget &control) const;
    void askForFile(FormNews news, QLineEdit &edit, const QString &filter);

    void VCCommand(int command, bool isOfMainMenu);
    void VCCmbCloseUp(int item);
    void chooseInColumn(int item);
    void VCDateAccept(int day);

    TXForm &form;
    RemoteView &view;
    RemoteInput &input;

    // What the host shows now, or showed last
    QPointer<QWidget> LastMenu, LastCombo, LastDate;
    QPointer<QComboBox> LastColumn; // the list of a grid's cell
    QPointer<QLineEdit> LastFileNameEdit, LastDirectoryEdit;
};

// The parameter with which the messages fileNameChosen and folderChosen bring a text.
qint64 asParameter(const QString &text);
