#pragma once

#include <QAbstractButton>

#include <functional>

void repeatWhileHeld(QAbstractButton &button); // it clicks again and again

// A small triangle that clicks again and again while it is held.
class ArrowButton : public QAbstractButton {
public:
    enum Direction { up, down };

    ArrowButton(Direction direction, QWidget *parent);

protected:
    void paintEvent(QPaintEvent *event) override;

private:
    const Direction direction;
};

// Two arrows above each other, which step by 1 and by -1.
class ArrowPair : public QWidget {
public:
    ArrowPair(QWidget *parent, const std::function<void(int)> &step);

protected:
    void resizeEvent(QResizeEvent *event) override;

private:
    ArrowButton upper{ArrowButton::up, this}, lower{ArrowButton::down, this};
};
