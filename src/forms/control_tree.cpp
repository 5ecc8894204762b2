#include "forms/control_tree.h"

#include "forms/control.h"

#include <QComboBox>
#include <QDialog>
#include <QLabel>
#include <QLineEdit>
#include <QPlainTextEdit>
#include <QScrollArea>
#include <QTabWidget>
#include <QTextEdit>
#include <QToolButton>

bool isBevel(const QWidget &control) {
    return qstrcmp(control.metaObject()->className(), "QFrame") == 0 && !control.findChild<QWidget *>();
}

bool isWindowed(const QWidget &control) {
    return !qobject_cast<const QLabel *>(&control) && !qobject_cast<const QToolButton *>(&control) &&
           !isBevel(control);
}

bool isControl(const QWidget &widget) {
    return !widget.isWindow() && !widget.objectName().isEmpty() && !widget.objectName().startsWith(u"qt_") &&
           !dynamic_cast<const FittedControl *>(widget.parentWidget());
}

QWidget *controlOf(QWidget &part) {
    QWidget *control = &part;
    while (!control->isWindow() && !isControl(*control))
        control = control->parentWidget();
    return control->isWindow() ? nullptr : control;
}

QWidget *controlAt(QWidget &part, QPoint place) {
    const auto onIt = part.findChildren<QWidget *>(Qt::FindDirectChildrenOnly);
    const auto bevel = std::find_if(onIt.rbegin(), onIt.rend(), [&](const QWidget *control) {
        return isControl(*control) && isBevel(*control) && !control->isHidden() &&
               control->geometry().contains(place);
    });
    return bevel == onIt.rend() ? controlOf(part) : *bevel;
}

QWidget *parentControl(const QWidget &control) {
    QWidget *const parent = control.parentWidget();
    QWidget *const holder = parent ? controlOf(*parent) : nullptr;
    return holder ? holder : control.window();
}

QWidget *findControl(const QWidget &parent, const QString &name, bool onlyWindowed) {
    for (QObject *child : parent.children()) {
        auto *const control = qobject_cast<QWidget *>(child);
        if (!control || control->isWindow())
            continue;
        if (control->objectName() == name && (!onlyWindowed || isWindowed(*control)))
            return control;
        if (QWidget *found = findControl(*control, name, onlyWindowed))
            return found;
    }
    return nullptr;
}

bool isInput(const QWidget &control) {
    return qobject_cast<const QLineEdit *>(&control) || qobject_cast<const QTextEdit *>(&control) ||
           qobject_cast<const QPlainTextEdit *>(&control) || qobject_cast<const QComboBox *>(&control);
}

QWidget &insideOf(QWidget &parent) {
    if (parent.isWindow())
        for (QObject *part : parent.children())
            if (auto *const room = dynamic_cast<ClientArea *>(part))
                return *room;
    if (auto *const box = qobject_cast<QScrollArea *>(&parent); box && box->widget())
        return *box->widget();
    const auto *const scrolls = qobject_cast<QAbstractScrollArea *>(&parent);
    return scrolls ? *scrolls->viewport() : parent;
}

QTabWidget *pagesOf(const QWidget &page) {
    QWidget *const stack = page.parentWidget();
    auto *const pages = stack ? qobject_cast<QTabWidget *>(stack->parentWidget()) : nullptr;
    return pages && pages->indexOf(&page) >= 0 ? pages : nullptr;
}

namespace {

void put(QWidget &control, QWidget &parent) {
    const bool wasHidden = control.isHidden();
    const QPoint place = control.pos();
    control.setParent(&parent);
    control.move(place);
    control.setVisible(!wasHidden);
}

// A window's own controls are often members of it, which nobody else may delete: they outlive what they were
// moved into. While the window itself is deleted, it is no dialog any more and has no members left.
void returnFrom(const QWidget &parent, QWidget &control) {
    auto *const window = dynamic_cast<QDialog *>(control.window());
    if (window && parent.isAncestorOf(&control))
        put(control, *window);
}

} // namespace

void moveInto(QWidget &control, QWidget &parent) {
    if (parentControl(control) == &parent || &control == &parent || control.isAncestorOf(&parent))
        return;
    const QTabWidget *const pages = pagesOf(control);
    auto *const others = qobject_cast<QTabWidget *>(&parent);
    if (pages && !others)
        return;
    pages ? void(others->addTab(&control, pages->tabText(pages->indexOf(&control))))
          : put(control, insideOf(parent));
    QObject::connect(&parent, &QObject::destroyed, &control, [&] { returnFrom(parent, control); });
}
