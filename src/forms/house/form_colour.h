#pragma once

#include <QColor>

class QWidget;

// Databases and hosts give a colour as a number whose low byte is red. None, or one that the system chooses,
// is the face of buttons.
QColor colourOfForm(int FormColor);

void setBackground(QWidget &control, const QColor &colour);

// What lies on a window follows its colour. Panels whose name contains "HColor_" or whose tag is 99, and
// labels in the colour of hints, keep their own.
void SetFormColors(QWidget &AWinControl, const QColor &colour);
