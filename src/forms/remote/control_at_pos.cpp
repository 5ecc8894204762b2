#include "forms/remote/control_at_pos.h"

#include "forms/x_form.h"

#include <QAbstractScrollArea>
#include <QAbstractSpinBox>
#include <QComboBox>
#include <QScrollArea>
#include <QTabBar>

#include <ranges>

namespace {

// Nobody knows their parts.
bool isMadeOfParts(const QWidget &control) {
    return dynamic_cast<const FittedControl *>(&control) || qobject_cast<const QComboBox *>(&control) ||
           qobject_cast<const QAbstractSpinBox *>(&control) || qobject_cast<const QTabBar *>(&control) ||
           (qobject_cast<const QAbstractScrollArea *>(&control) &&
            !qobject_cast<const QScrollArea *>(&control));
}

QWidget *childAt(const QWidget &parent, const QPoint &point) {
    for (QObject *child : parent.children() | std::views::reverse) // the last one lies above the others
        if (auto *control = qobject_cast<QWidget *>(child);
            control && !control->isWindow() && IsControlAtPos(*control, point))
            return control;
    return nullptr;
}

} // namespace

bool IsControlAtPos(const QWidget &control, const QPoint &point) {
    return control.isVisible() && control.isEnabled() && control.geometry().contains(point);
}

QWidget &GetControlAtPos(QWidget &control, QPoint &point, bool mouseMode) {
    if (isMadeOfParts(control))
        return control;
    QWidget *const child = childAt(control, point);
    if (!child)
        return control;
    if (!isWindowed(*child))
        return mouseMode ? *child : control;
    point -= child->pos();
    return GetControlAtPos(*child, point, mouseMode);
}
