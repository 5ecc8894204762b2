#pragma once

#include "forms/controls/date_time_picker.h"
#include "forms/data/field_link.h"

#include <QDateTimeEdit>

// Edits of the earlier windows for a field of the current row. The first two tell their window of every key.

class RDBEdit : public QLineEdit {
public:
    explicit RDBEdit(QWidget *parent);

    TFieldDataLink FDataLink;
    bool FirstLetterBig = false; // of what is typed into the empty edit

protected:
    void keyPressEvent(QKeyEvent *event) override;
    void focusInEvent(QFocusEvent *event) override;
    void focusOutEvent(QFocusEvent *event) override;
};

// With a calendar of its own.
class RDBDate : public TRDateTimePicker {
public:
    explicit RDBDate(QWidget *parent);

    TFieldDataLink FDataLink;
    bool ReturnPressed = false; // the last key was Enter, which goes nowhere
    void DropDown() override;

protected:
    void Changed() override;
    void keyPressEvent(QKeyEvent *event) override;
    void focusOutEvent(QFocusEvent *event) override;
};

// Changes the date of a field and leaves its time of day, or the other way round. It shows one second more
// than the field has, so that an empty field differs from midnight of the first day.
class TDBDateTimePicker : public QDateTimeEdit {
public:
    enum TDateTimeKind { dtkDate, dtkTime };

    explicit TDBDateTimePicker(QWidget *parent, TDateTimeKind Kind = dtkDate);

    TFieldDataLink FDataLink;

protected:
    void keyPressEvent(QKeyEvent *event) override;
    void wheelEvent(QWheelEvent *event) override;
    void focusInEvent(QFocusEvent *event) override;
    void focusOutEvent(QFocusEvent *event) override;
    bool eventFilter(QObject *watched, QEvent *event) override;

private:
    TDateTime shown() const;
    void show(TDateTime moment);
    void goToNextPart();

    int Counter = 0; // digits typed since it got the keyboard, or since people chose another part
    bool isShowing = false;
};
