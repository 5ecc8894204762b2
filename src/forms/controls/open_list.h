#pragma once

class QAbstractItemView;
class QMouseEvent;
class QWidget;

// Makes a list that has dropped down as high as its items need, as these change with what one types. Without
// items it stays as it is.
void fitOpenList(QAbstractItemView &list, int items, int mostVisible);

// How many items the window has room for between the control's top edge and its own bottom.
int rowsBelow(const QWidget &control);

// An open list has the mouse. What happens outside it, as the control there would see it.
QMouseEvent seenBy(const QWidget &control, const QMouseEvent &mouse);
