/*
 * Lets a label's caption be changed in place: open() lays one reused line edit over the label,
 * watch() takes Enter as yes and Escape or a loss of focus as no, and keep() sets and stores the
 * new caption.
 */
#include "forms/modification/label_editor.h"

#include "forms/addons/control_values.h"
#include "forms/modification/stored_controls.h"

#include <QKeyEvent>

void LabelEditor::open(QLabel &label) {
    if (!EditLabel)
        self = EditLabel = new QLineEdit;
    // setParent() hides the widget, so show() must follow even if the editor was open on another
    // label.
    EditLabel->setParent(label.parentWidget());
    EditLabel->installEventFilter(&form);
    EditLabel->setFrame(false);
    EditLabel->setFocusPolicy(Qt::ClickFocus);
    QPalette palette = label.palette();
    palette.setColor(QPalette::Base, palette.color(QPalette::Button));
    EditLabel->setPalette(palette);
    EditLabel->setGeometry(label.geometry());
    EditLabel->setText(label.text());
    EditLabel->show();
    EditLabel->raise();
    EditLabel->setFocus();
    EditedLabel = &label;
}

bool LabelEditor::watch(const QEvent &event) {
    if (event.type() == QEvent::FocusOut)
        close();
    if (event.type() != QEvent::KeyPress)
        return false;
    const int key = static_cast<const QKeyEvent &>(event).key();
    if (key == Qt::Key_Return || key == Qt::Key_Enter)
        keep();
    else if (key == Qt::Key_Escape)
        close();
    else
        return false;
    return true;
}

void LabelEditor::close() {
    if (EditLabel)
        EditLabel->hide();
}

void LabelEditor::keep() {
    const QString caption = EditLabel->text();
    // Hiding the editor makes it lose the focus, which brings watch() to close() again; that
    // changes nothing.
    close();
    if (!EditedLabel || EditedLabel->text() == caption)
        return;
    setCaptionOfControl(*EditedLabel, caption);
    storeCaption(form.objectName(), EditedLabel->objectName(), caption);
}
