#include "forms/controls/arrow_button.h"

#include <QPainter>
#include <QStyleOptionToolButton>

void repeatWhileHeld(QAbstractButton &button) {
    constexpr int untilRepeated = 400, betweenRepeats = 100; // milliseconds
    button.setAutoRepeat(true);
    button.setAutoRepeatDelay(untilRepeated);
    button.setAutoRepeatInterval(betweenRepeats);
}

ArrowButton::ArrowButton(Direction direction, QWidget *parent)
    : QAbstractButton(parent), direction(direction) {
    setFocusPolicy(Qt::NoFocus);
    setCursor(Qt::ArrowCursor);
}

void ArrowButton::paintEvent(QPaintEvent *) {
    QPainter painter(this);
    QStyleOptionToolButton face;
    face.initFrom(this);
    face.state |= isDown() ? QStyle::State_Sunken : QStyle::State_Raised;
    style()->drawPrimitive(QStyle::PE_PanelButtonTool, &face, &painter, this);

    constexpr int rows = 3;
    painter.setPen(palette().color(isEnabled() ? QPalette::Active : QPalette::Disabled, QPalette::Text));
    const int middle = width() / 2, top = (height() - rows) / 2;
    for (int row = 0; row < rows; ++row) {
        const int reach = direction == up ? row : rows - 1 - row;
        painter.drawLine(middle - reach, top + row, middle + reach, top + row);
    }
}

ArrowPair::ArrowPair(QWidget *parent, const std::function<void(int)> &step) : QWidget(parent) {
    repeatWhileHeld(upper);
    repeatWhileHeld(lower);
    setCursor(Qt::ArrowCursor);
    connect(&upper, &ArrowButton::clicked, this, [step] { step(1); });
    connect(&lower, &ArrowButton::clicked, this, [step] { step(-1); });
}

void ArrowPair::resizeEvent(QResizeEvent *) {
    const int half = height() / 2;
    upper.setGeometry(0, 0, width(), half);
    lower.setGeometry(0, half, width(), height() - half);
}
