#pragma once

#include <QRect>

// Where controls come to lie while a user moves and sizes them. Only values, no windows.

// The handles around a control: its corners and the middles of its sides.
enum class Handle { leftTop, top, rightTop, leftBottom, bottom, rightBottom, left, right };
inline constexpr int handleCount = 8;

QPoint SnapToGrid(QPoint place);

// The control had these bounds when the handle was grabbed; the mouse is there now.
QRect sizedBy(Handle handle, const QRect &grabbed, QPoint mouse);

QPoint placeOf(Handle handle, const QRect &bounds); // the point on the edge

// Sides by which controls can be aligned.
enum class Side { left, top, right, bottom };
inline constexpr int sideCount = 4;

bool areAligned(Side side, const QRect &one, const QRect &other);
// One pixel thin, on the common edge, from the first control's beginning to the last one's end.
QRect guideLine(Side side, const QRect &one, const QRect &other);
