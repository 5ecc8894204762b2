#pragma once

#include <QFont>

class QWidget;

// Controls are designed for 96 dots per inch and the zoom 1. When a form is shown for the first time, it and
// its controls take the size that the screen and the chosen zoom ask for, and the font of the interface.
void fitForm(QWidget &form);
// A form that is shown changes once more: by mainMagnifier, and its controls by that other factor.
void refitForm(QWidget &form, double Magnifier);

QFont interfaceFont(); // as controls have it with the chosen zoom
