#pragma once

#include "forms/control.h"

#include <QPushButton>

// A button that tells its window of each click before it acts, and may carry an action that the host runs.
class TRButton : public QPushButton {
public:
    explicit TRButton(QWidget *parent = nullptr, const QString &caption = {});

    QString SQL; // the action's text
    NotifyEvent OnClick;
    bool RCMouseOver = false; // in the remote view

protected:
    virtual void Click();
    void tellOwner() const;
    void act();
    void keyPressEvent(QKeyEvent *event) override;
};
