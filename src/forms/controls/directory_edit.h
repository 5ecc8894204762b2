#pragma once

#include "forms/controls/combo_edit.h"

// An edit for a folder. People type it, choose it or drop it here.
class TDirectoryEdit : public TCustomComboEdit {
public:
    explicit TDirectoryEdit(QWidget *parent = nullptr);

    QString DialogText;        // above the folders to choose from
    QString InitialDir;        // while nothing is typed
    bool MultipleDirs = false; // collects several, separated by ";"

    void EditButtonClick() override;

protected:
    void dragEnterEvent(QDragEnterEvent *event) override;
    void dropEvent(QDropEvent *event) override;

private:
    void take(const QString &folder);
};
