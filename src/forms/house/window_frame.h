#pragma once

#include "forms/house/caption.h"
#include "forms/x_form.h"

#include <QPointer>

// The system's frame can't be painted over, so the earlier windows go without it and have this one: the house
// caption with its buttons, and edges by which people size the window. The controls lie within it, in a
// ClientArea, and keep their places; the form's contentsRect() tells their room.
class WindowFrame : public QWidget {
public:
    static void putAround(TXForm &form); // nothing where the system's frame stays

protected:
    void paintEvent(QPaintEvent *event) override;
    void mousePressEvent(QMouseEvent *event) override;
    void mouseMoveEvent(QMouseEvent *event) override;
    void mouseReleaseEvent(QMouseEvent *event) override;
    void leaveEvent(QEvent *event) override;
    bool eventFilter(QObject *watched, QEvent *event) override; // of the form

private:
    explicit WindowFrame(TXForm &form);

    TRamka Ramka() const;
    CaptionPlaces places() const;
    CaptionState state() const;
    bool isSizeable() const;
    bool isDialog() const; // people may only close it
    Qt::Edges edgesAt(QPoint mouse) const;

    void point(QPoint mouse, bool isPressed);
    void forget(); // where the mouse was
    void act(CaptionButton button);
    void minimise();
    void restoreOthers();

    TXForm &form;
    CaptionButton hot = noButton;
    bool isDown = false;
    std::optional<QPoint> grabbedAt; // the window is moved
    QList<QPointer<QWidget>> minimisedToo;
};

// Whoever has the keyboard gives it up, and with it what was typed.
void KillFocus(const QWidget &Control);
