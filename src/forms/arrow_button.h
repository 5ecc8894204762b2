#pragma once

#include <QAbstractButton>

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
