/*
 * Helpers for controls whose list drops down: they fit its height, find the marked item, and pass
 * on keys and mouse events that the open list receives in place of the control.
 */
#include "forms/controls/open_list.h"

#include "foundation/lib_screen.h"

#include <QAbstractItemView>
#include <QApplication>
#include <QComboBox>
#include <QKeyEvent>
#include <QMouseEvent>

#include <algorithm>

void fitOpenList(QAbstractItemView &list, int items, int mostVisible) {
    if (!list.isVisible() || items == 0)
        return;
    QWidget &frame = *list.parentWidget();
    // What the frame needs besides its rows. With 40 items, at most 8 visible and rows of 17, it
    // becomes 136 higher than this.
    const int border = frame.height() - list.viewport()->height();
    frame.resize(frame.width(), std::min(items, mostVisible) * list.sizeHintForRow(0) + border);
}

int markedItem(const QComboBox &control) {
    const QModelIndexList marked = control.view()->selectionModel()->selectedIndexes();
    return marked.isEmpty() ? -1 : marked.front().row();
}

bool leaveByTab(QComboBox &control, const QEvent &event) {
    if (event.type() != QEvent::KeyPress)
        return false;
    const auto &key = static_cast<const QKeyEvent &>(event);
    if (key.key() != Qt::Key_Tab && key.key() != Qt::Key_Backtab)
        return false;
    // Read before the list closes, while its mark is surely the one people see.
    const int marked = markedItem(control);
    control.hidePopup();
    if (marked >= 0) {
        control.setCurrentIndex(marked);
        control.setEditText(control.itemText(marked)); // somebody may have typed before he opened the list
        // setCurrentIndex doesn't emit this; Qt does so only when people choose.
        Q_EMIT control.activated(marked);
    }
    // The control gets a Tab of its own, so that the focus moves on from there and not from the
    // list.
    QKeyEvent further(key.type(), key.key(), key.modifiers());
    QApplication::sendEvent(&control, &further);
    return true;
}

int rowsBelow(const QWidget &control) {
    constexpr int itemHeight = 17;
    const QWidget &window = *control.window();
    return (window.height() - control.mapTo(&window, QPoint()).y()) / Lib::Spp(itemHeight);
}

QMouseEvent seenBy(const QWidget &control, const QMouseEvent &mouse) {
    return {mouse.type(),           control.mapFromGlobal(mouse.globalPosition()),
            mouse.globalPosition(), mouse.button(),
            mouse.buttons(),        mouse.modifiers()};
}
