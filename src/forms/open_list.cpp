#include "forms/open_list.h"

#include <QAbstractItemView>

#include <algorithm>

void fitOpenList(QAbstractItemView &list, int items, int mostVisible) {
    if (!list.isVisible() || items == 0)
        return;
    QWidget &frame = *list.parentWidget();
    const int border = frame.height() - list.viewport()->height();
    frame.resize(frame.width(), std::min(items, mostVisible) * list.sizeHintForRow(0) + border);
}
