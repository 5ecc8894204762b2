#pragma once

#include "forms/controls/date_time_picker.h"
#include "forms/data/field_link.h"

// Edits of the earlier windows for a field of the current row. They tell their window of every key.

class RDBEdit : public QLineEdit, public FieldControl {
public:
    explicit RDBEdit(QWidget *parent);

    TFieldDataLink FDataLink;
    bool FirstLetterBig = false; // of what is typed into the empty edit
    void takeGiven() override { enter(FDataLink); }

protected:
    void keyPressEvent(QKeyEvent *event) override;
    void focusInEvent(QFocusEvent *event) override;
    void focusOutEvent(QFocusEvent *event) override;
};

// With a calendar of its own.
class RDBDate : public TRDateTimePicker, public FieldControl {
public:
    explicit RDBDate(QWidget *parent);

    TFieldDataLink FDataLink;
    bool ReturnPressed = false; // the last key was Enter, which goes nowhere
    void DropDown() override;
    void takeGiven() override { enter(FDataLink); }

protected:
    void Changed() override;
    void keyPressEvent(QKeyEvent *event) override;
    void focusOutEvent(QFocusEvent *event) override;
};
