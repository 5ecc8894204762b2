#pragma once

#include "forms/control.h"

#include <QLineEdit>
#include <QToolButton>

// An edit with a small button at its right, which helps people to fill it. Alt+Down presses it too.
class TCustomComboEdit : public QLineEdit, public FittedControl {
public:
    virtual void EditButtonClick() = 0;

    QToolButton &Button() { return button; } // named after the control

protected:
    TCustomComboEdit(const QString &buttonHint, QWidget *parent);

    void keyPressEvent(QKeyEvent *event) override;
    void resizeEvent(QResizeEvent *event) override;

private:
    QToolButton button{this};
};
