#pragma once

#include "forms/controls/combo_edit.h"

// An edit for the name of a file, with a button that lets people look for it.
class TFileNameEdit : public TCustomComboEdit {
public:
    explicit TFileNameEdit(QWidget *parent = nullptr);

    QString Filter;     // "Teksty|*.txt|Wszystkie|*.*"
    QString InitialDir; // while nothing is typed
    QString DefaultExt; // for a name without one

    // May change the name; false keeps the dialog from being shown, or the edit as it was.
    using DialogEvent = std::function<bool(QString &fileName)>;
    DialogEvent OnBeforeDialog, OnAfterDialog;

    void EditButtonClick() override;
};

// "Teksty (*.txt);;Wszystkie (*)"
QString filterOfDialog(const QString &filter);
