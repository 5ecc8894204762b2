#pragma once

#include "forms/x_form.h"

#include <QLabel>
#include <QLineEdit>
#include <QPointer>

// A field over a label, in which a user types a caption of his own. Enter keeps it for everybody.
class LabelEditor {
public:
    explicit LabelEditor(TXForm &form) : form(form) {}

    void open(QLabel &label);
    bool isOpen() const { return EditLabel && EditLabel->isVisible(); }
    bool isPart(const QWidget &control) const { return &control == self; }
    // What happens to the field. True for a key that is used up.
    bool watch(const QEvent &event);

private:
    void close();
    void keep();

    TXForm &form;
    QPointer<QLineEdit> EditLabel;
    QPointer<QObject> self; // asked for while it is destroyed, when it is no QLineEdit any more
    QPointer<QLabel> EditedLabel;
};
