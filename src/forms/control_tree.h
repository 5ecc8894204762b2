#pragma once

#include <QWidget>

class QTabWidget;

// The controls of a window as people and databases know them: by name, and without the parts of which the
// toolkit or the product builds one.

bool isBevel(const QWidget &control); // a frame around nothing
// Labels, bevels and speed buttons are not.
bool isWindowed(const QWidget &control);

// False for a part of a control: what has no name, or what the toolkit or the product named.
bool isControl(const QWidget &widget);
// The control to which a widget belongs, for instance the arrows of a spin edit; a widget without a name
// belongs to what it lies on. Null for the window.
QWidget *controlOf(QWidget &part);
// The same at a place of that widget: what a bevel frames gets the mouse in its stead.
QWidget *controlAt(QWidget &part, QPoint place);
// The control that holds this one, at last the window.
QWidget *parentControl(const QWidget &control);

// People type or choose in it. Where such controls overlap, the one that is used comes to the front.
bool isInput(const QWidget &control);

// Where a control keeps those that are put on it: in one that scrolls, what moves; in a window that paints
// its own frame, what lies within that.
QWidget &insideOf(QWidget &parent);
class ClientArea : public QWidget {
public:
    using QWidget::QWidget;
};

// The control of which this one is a page; null for any other.
QTabWidget *pagesOf(const QWidget &page);

// By exact name, each control before its next sibling and what it holds before that.
QWidget *findControl(const QWidget &parent, const QString &name, bool onlyWindowed = false);

// Puts the control into another one, at the same place there. None can lie within itself, and pages only lie
// in a control for pages. When that one is deleted, the control goes back to the window.
void moveInto(QWidget &control, QWidget &parent);
