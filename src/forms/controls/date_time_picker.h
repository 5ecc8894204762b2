#pragma once

#include "forms/control.h"
#include "platform/system/date_time.h"

#include <QLineEdit>

// A field for a date or a time. People type digits into fixed places, or step the part under the cursor with
// the arrow keys. The calendar that drops down is the host's.
class TRDateTimePicker : public QLineEdit, public FittedControl {
public:
    enum Kind { date, time };

    explicit TRDateTimePicker(QWidget *parent = nullptr, Kind kind = date);

    TDateTime DateTime() const { return value; } // 0 for no date
    void SetDateTime(TDateTime moment);

    virtual void DropDown(); // asks the host for its calendar
    void CloseUp();          // once it has closed

    const Kind kind;
    bool EmptyTime = false; // a time that isn't set shows nothing
    NotifyEvent OnChange;

    int leastWidth() const override;

protected:
    virtual void Changed() { OnChange.happen(*this); } // by people
    void keyPressEvent(QKeyEvent *event) override;
    void mousePressEvent(QMouseEvent *event) override;
    void focusOutEvent(QFocusEvent *event) override;
    void resizeEvent(QResizeEvent *event) override;

private:
    void showValue();
    void readText();
    void change(TDateTime moment);
    void stepBy(int steps);
    void completePart();
    bool canBeChanged() const;

    TDateTime value = 0;
    TDateTime beforeTyping = 0;
    QWidget *const button; // to the calendar, or a pair of arrows
};
