#pragma once

class QAbstractItemView;
class QComboBox;
class QEvent;
class QMouseEvent;
class QWidget;

// Makes a list that has dropped down as high as its items need, as these change with what one types. Without
// items it stays as it is.
void fitOpenList(QAbstractItemView &list, int items, int mostVisible);

// The item that people see marked in the list; -1 for none. The toolkit's current one may be another.
int markedItem(const QComboBox &control);

// An open list has the keyboard too. Tab takes the marked item, as Enter does, and goes on from the control.
// False for any other event.
bool leaveByTab(QComboBox &control, const QEvent &event);

// How many items the window has room for between the control's top edge and its own bottom.
int rowsBelow(const QWidget &control);

// An open list has the mouse. What happens outside it, as the control there would see it.
QMouseEvent seenBy(const QWidget &control, const QMouseEvent &mouse);
