#pragma once

#include "forms/data/db_grid.h"
#include "forms/data/db_navigator.h"
#include "tables/rado_table.h"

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
    void chooseGroup(const TField &groupName);

    QString form, name, field;
    bool isNew = false;
    std::map<QString, int> groups; // their numbers by name
    RADOTable V_ControlsT;
    TDataSource V_ControlsS;
    TRDBGrid RxDBGrid1{this};
    TRDBNavigator DBXNavigator1{this};
};
