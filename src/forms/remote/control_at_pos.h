#pragma once

#include <QPoint>

class QWidget;

// What people point at on a window: the innermost enabled control with a window of its own, in mouse mode
// also a label or the like. The point, in the given control's coordinates, ends in those of the answer (for a
// label in its parent's).
QWidget &GetControlAtPos(QWidget &control, QPoint &point, bool mouseMode);

bool IsControlAtPos(const QWidget &control, const QPoint &point); // in its parent's coordinates
