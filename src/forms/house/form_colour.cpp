#include "forms/house/form_colour.h"

#include "forms/control.h"
#include "forms/control_tree.h"
#include "forms/house/surface.h"
#include "forms/stored_colour.h"

#include <QApplication>
#include <QCheckBox>
#include <QGroupBox>
#include <QLabel>
#include <QStatusBar>
#include <QTabWidget>
#include <QToolBar>
#include <QToolButton>

namespace {

constexpr int ownColour = 99; // the tag of a panel

bool isPanel(const QWidget &control) {
    const char *const kind = control.metaObject()->className();
    return isControl(control) &&
           (!qstrcmp(kind, "QWidget") || (!qstrcmp(kind, "QFrame") && !isBevel(control)));
}

bool hasOwnColour(const QWidget &control) {
    return isPanel(control) &&
           (control.objectName().contains(u"HColor_") || (tagOf(control) & ~beingModified) == ownColour);
}

bool isHint(const QWidget &control) {
    return (qobject_cast<const QLabel *>(&control) || qobject_cast<const QCheckBox *>(&control)) &&
           control.palette().color(QPalette::Window) == QApplication::palette().color(QPalette::ToolTipBase);
}

bool followsForm(const QWidget &control) {
    return isPanel(control) || qobject_cast<const QLabel *>(&control) ||
           qobject_cast<const QCheckBox *>(&control) || qobject_cast<const QGroupBox *>(&control) ||
           qobject_cast<const QToolBar *>(&control) || qobject_cast<const QToolButton *>(&control) ||
           qobject_cast<const QStatusBar *>(&control) || qobject_cast<const QTabWidget *>(&control) ||
           pagesOf(control);
}

void colourControls(QWidget &parent, const QColor &colour) {
    for (QWidget *const control : parent.findChildren<QWidget *>(Qt::FindDirectChildrenOnly)) {
        if (control->isWindow())
            continue;
        if (followsForm(*control) && !hasOwnColour(*control) && !isHint(*control))
            setBackground(*control, colour);
        colourControls(*control, colour);
    }
}

} // namespace

QColor colourOfForm(int FormColor) {
    return FormColor > 0 ? storedColour(FormColor) : clBtnFace(QApplication::palette());
}

void setBackground(QWidget &control, const QColor &colour) {
    QPalette palette = control.palette();
    palette.setColor(QPalette::Window, colour);
    control.setPalette(palette);
}

void SetFormColors(QWidget &AWinControl, const QColor &colour) {
    // Before anything changes: later they would have the new colour from what they lie on.
    for (QWidget *const control : AWinControl.findChildren<QWidget *>())
        if (hasOwnColour(*control))
            setBackground(*control, control->palette().color(QPalette::Window));
    colourControls(AWinControl, colour);
}
