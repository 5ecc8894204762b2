#pragma once

#include <QStyleOptionButton>

// Face, caption and glyph of a push button, in the standard or the SAP look.
void paintPushButton(QPainter &FCanvas, const QStyleOptionButton &button, const QWidget *widget);
