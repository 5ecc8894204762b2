#pragma once

#include <QAbstractButton>

#include <functional>

void repeatWhileHeld(QAbstractButton &button); // it clicks again and again

// A small triangle to click on.
class ArrowButton : public QAbstractButton {
public:
    enum Direction { up, down };

    ArrowButton(Direction direction, QWidget *parent);

protected:
    void paintEvent(QPaintEvent *event) override;

private:
    const Direction direction;
};

// Two arrows above each other, which step by 1 and by -1, again and again while they are held.
class ArrowPair : public QWidget {
public:
    ArrowPair(QWidget *parent, const std::function<void(int)> &step);

protected:
    void resizeEvent(QResizeEvent *event) override;

private:
    ArrowButton upper{ArrowButton::up, this}, lower{ArrowButton::down, this};
};
