/*
 * Computes where controls, handles and guide lines lie, from rectangles and points alone. Right
 * and bottom edges are counted as left + width and top + height throughout, so that sizes come out
 * of plain subtraction and edges of different controls can be compared. Handles are split into
 * horizontal and vertical parts, each treated by itself.
 */
#include "forms/modification/placement.h"

#include "forms/control.h"

namespace {

constexpr int gridStep = 5;

// 12 gives 10 and 13 gives 15. A whole number divided by 5 never ends in a half, so rounding has
// no ties here.
int snapped(int place) { return nearestInt(double(place) / gridStep) * gridStep; }
int middle(int one, int other) { return nearestInt((one + other) / 2.0); } // halves to even

bool isAtLeft(Handle handle) {
    return handle == Handle::leftTop || handle == Handle::left || handle == Handle::leftBottom;
}
bool isAtRight(Handle handle) {
    return handle == Handle::rightTop || handle == Handle::right || handle == Handle::rightBottom;
}
bool isAtTop(Handle handle) {
    return handle == Handle::leftTop || handle == Handle::top || handle == Handle::rightTop;
}
bool isAtBottom(Handle handle) {
    return handle == Handle::leftBottom || handle == Handle::bottom || handle == Handle::rightBottom;
}

// The toolkit's own right() and bottom() lie a pixel further in.
int rightOf(const QRect &bounds) { return bounds.left() + bounds.width(); }
int bottomOf(const QRect &bounds) { return bounds.top() + bounds.height(); }

int edge(Side side, const QRect &bounds) {
    switch (side) {
    case Side::left:
        return bounds.left();
    case Side::top:
        return bounds.top();
    case Side::right:
        return rightOf(bounds);
    case Side::bottom:
        return bottomOf(bounds);
    }
    // Reached only by a value outside the enumeration.
    return 0;
}

} // namespace

QPoint SnapToGrid(QPoint place) { return {snapped(place.x()), snapped(place.y())}; }

// Only the edges that the handle touches follow the mouse; the opposite ones stay. Bounds of 100 x
// 20 at (10, 10), with the right handle at x = 150, become 140 wide. A mouse beyond the opposite
// edge gives a negative size.
QRect sizedBy(Handle handle, const QRect &grabbed, QPoint mouse) {
    int left = grabbed.left(), top = grabbed.top(), right = rightOf(grabbed), bottom = bottomOf(grabbed);
    if (isAtLeft(handle))
        left = mouse.x();
    if (isAtRight(handle))
        right = mouse.x();
    if (isAtTop(handle))
        top = mouse.y();
    if (isAtBottom(handle))
        bottom = mouse.y();
    return {left, top, right - left, bottom - top};
}

// A handle at neither side lies in the middle: left 10 and width 25 give right 35 and middle 22,
// from 22.5.
QPoint placeOf(Handle handle, const QRect &bounds) {
    const int right = rightOf(bounds), bottom = bottomOf(bounds);
    return {isAtLeft(handle)    ? bounds.left()
            : isAtRight(handle) ? right
                                : middle(bounds.left(), right),
            isAtTop(handle)      ? bounds.top()
            : isAtBottom(handle) ? bottom
                                 : middle(bounds.top(), bottom)};
}

// Exact to the pixel; there is no tolerance.
bool areAligned(Side side, const QRect &one, const QRect &other) {
    return edge(side, one) == edge(side, other);
}

// For left edges at 10, with one control from 20 to 40 and the other from 60 to 80, the line is
// {10, 20, 1, 60}.
QRect guideLine(Side side, const QRect &one, const QRect &other) {
    const int at = edge(side, one);
    if (side == Side::left || side == Side::right) {
        const int from = std::min(one.top(), other.top());
        return {at, from, 1, std::max(bottomOf(one), bottomOf(other)) - from};
    }
    const int from = std::min(one.left(), other.left());
    return {from, at, std::max(rightOf(one), rightOf(other)) - from, 1};
}
