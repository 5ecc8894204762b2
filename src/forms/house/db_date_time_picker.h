#pragma once

#include "forms/control.h"
#include "forms/data/field_link.h"
#include "platform/system/date_time.h"

#include <QLineEdit>

#include <optional>
#include <span>

// Changes the date of a field and leaves its time of day, or the other way round. People choose a part of it
// and type on through the next ones. That counts once a date stands there: 31 may be no day of the month that
// they are about to change.
class TDBDateTimePicker : public QLineEdit, public FittedControl, public FieldControl {
public:
    enum TDateTimeKind { dtkDate, dtkTime };
    struct Part {
        int place, digits, least, most;
    };

    explicit TDBDateTimePicker(QWidget *parent, TDateTimeKind Kind = dtkDate);

    const TDateTimeKind kind;
    TFieldDataLink FDataLink;

    // One second more than the field has, so that an empty field differs from midnight of the first day.
    TDateTime DateTime() const;
    void SetDateTime(TDateTime moment);       // shown, but not yet entered
    int SelectedPart() const { return part; } // 0 is the day or the hour
    void SelectPart(int number);              // as people do: what they type begins there
    void takeGiven() override { enter(FDataLink); }

protected:
    void keyPressEvent(QKeyEvent *event) override;
    void mousePressEvent(QMouseEvent *event) override;
    void mouseDoubleClickEvent(QMouseEvent *event) override { mousePressEvent(event); }
    void mouseMoveEvent(QMouseEvent *) override {} // parts are selected whole
    void mouseReleaseEvent(QMouseEvent *) override {}
    void contextMenuEvent(QContextMenuEvent *) override {}
    void focusInEvent(QFocusEvent *event) override;
    void focusOutEvent(QFocusEvent *event) override;
    void resizeEvent(QResizeEvent *event) override;

private:
    QString textOf(TDateTime moment) const;
    QStringList numbers() const;               // as they stand there
    std::optional<TDateTime> standing() const; // none while no date or time stands there
    void show(TDateTime moment);
    void finishTyping();
    void selectDigits();
    void put(QStringList standing, int number); // of the selected part, with as many digits as were typed
    void typeDigit(int digit);
    void takeDigitBack();
    void stepBy(int steps);
    void paste();
    void change(TDateTime moment);

    const std::span<const Part> parts;
    TDateTime value = 0; // the last one that was whole
    int part = 0, firstTyped = 0;
    int Counter = 0; // digits typed into the part
    QWidget *const arrows;
};
