#include "forms/controls/open_list.h"

#include "foundation/lib_screen.h"

#include <QAbstractItemView>
#include <QMouseEvent>

#include <algorithm>

void fitOpenList(QAbstractItemView &list, int items, int mostVisible) {
    if (!list.isVisible() || items == 0)
        return;
    QWidget &frame = *list.parentWidget();
    const int border = frame.height() - list.viewport()->height();
    frame.resize(frame.width(), std::min(items, mostVisible) * list.sizeHintForRow(0) + border);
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
