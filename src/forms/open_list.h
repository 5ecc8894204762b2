#pragma once

class QAbstractItemView;

// Makes a list that has dropped down as high as its items need, as these change with what one types. Without
// items it stays as it is.
void fitOpenList(QAbstractItemView &list, int items, int mostVisible);
