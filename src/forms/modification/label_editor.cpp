#include "forms/modification/label_editor.h"

#include "forms/modification/stored_controls.h"

#include <QKeyEvent>

void LabelEditor::open(QLabel &label) {
    if (!edit)
        edit = new QLineEdit;
    edit->setParent(label.parentWidget());
    edit->installEventFilter(&form);
    edit->setFrame(false);
    edit->setFocusPolicy(Qt::ClickFocus);
    QPalette palette = label.palette();
    palette.setColor(QPalette::Base, palette.color(QPalette::Button));
    edit->setPalette(palette);
    edit->setGeometry(label.geometry());
    edit->setText(label.text());
    edit->show();
    edit->raise();
    edit->setFocus();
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
    if (edit)
        edit->hide();
}

void LabelEditor::keep() {
    const QString caption = edit->text();
    close();
    if (!EditedLabel || EditedLabel->text() == caption)
        return;
    EditedLabel->setTextFormat(Qt::PlainText);
    EditedLabel->setText(caption);
    storeCaption(form.objectName(), EditedLabel->objectName(), caption);
}
