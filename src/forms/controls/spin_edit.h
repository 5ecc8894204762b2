#pragma once

#include "forms/control.h"

#include <QLineEdit>

// An edit for a number, with a pair of arrows. People type freely; the bounds count when they leave.
class TRSpinEdit : public QLineEdit, public FittedControl {
public:
    explicit TRSpinEdit(QWidget *parent = nullptr);

    double Value() const; // the lower bound for a text that is no number
    void SetValue(double value);
    int AsInteger() const; // halves go to the even neighbour

    double MinValue = 0, MaxValue = 0; // no bounds while they are equal
    double Increment = 1;
    bool EditorEnabled = true; // else the arrows alone change the value
    bool AutoSelect = true;
    NotifyEvent OnClick, OnChange;

    virtual void StepUp() { step(Increment); }
    virtual void StepDown() { step(-Increment); }

protected:
    virtual bool AcceptsChar(QChar typed) const;

    void keyPressEvent(QKeyEvent *event) override;
    void focusInEvent(QFocusEvent *event) override;
    void focusOutEvent(QFocusEvent *event) override;
    void resizeEvent(QResizeEvent *event) override;
    void contextMenuEvent(QContextMenuEvent *event) override;
    QSize minimumSizeHint() const override;

private:
    double ClampValue(double value) const;
    void keepInBounds();
    void step(double by);
    bool canBeTypedInto() const { return EditorEnabled && !isReadOnly(); }

    QWidget *const arrows;
};
