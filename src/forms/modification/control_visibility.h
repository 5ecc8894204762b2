#pragma once

#include "tables/rado_table.h"

#include <QWidget>

// The groups of users and whether they see a control: the rows of V_CONTROLS that belong to it.
class ControlVisibility : public QWidget {
public:
    ControlVisibility();

    // A control that is being defined has no name yet: its rows wait under a key of their own.
    void open(const QString &form, const QString &name, const QString &field, bool isNew);
    void keep(const QString &name, const QString &field); // as the control is called in the end
    void giveUp();

private:
    void V_ControlsTNewRecord();

    QString form, name, field;
    bool isNew = false;
    RADOTable V_ControlsT;
    TDataSource V_ControlsS;
};
