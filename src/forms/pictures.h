#pragma once

class QPainter;
class QWidget;

// Draws a visible form's client area as it stands, whatever covers it on the screen. False: nothing was
// drawn.
bool PaintFormToDC(QWidget *form, QPainter &canvas);
