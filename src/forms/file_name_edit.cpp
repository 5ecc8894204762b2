/*
 * A line edit for a file name, with a button inside its right edge that opens a file dialog. With
 * MainVar::mainRC set, the click only sends a message to the owner. Otherwise a false answer from
 * either hook, before or after the dialog, leaves the text as it was.
 */
#include "forms/file_name_edit.h"

#include "foundation/lib_files.h"
#include "foundation/lib_screen.h"
#include "foundation/main_var.h"
#include "platform/system/system_path.h"

#include <QFileDialog>
#include <QKeyEvent>

using namespace Qt::StringLiterals;

// "Text|*.txt;*.log|All|*.*" becomes "Text (*.txt *.log);;All (*.*)"; a last part without a
// partner is dropped.
QString filterOfDialog(const QString &filter) {
    const QStringList parts = filter.split(u'|', Qt::SkipEmptyParts);
    QStringList kinds;
    for (qsizetype part = 0; part + 1 < parts.size(); part += 2)
        kinds += u"%1 (%2)"_s.arg(parts[part], QString(parts[part + 1]).replace(u';', u' '));
    return kinds.join(u";;"_s);
}

TFileNameEdit::TFileNameEdit(QWidget *parent) : QLineEdit(parent) {
    button.setText(u"..."_s);
    button.setToolTip(u"Wybierz plik"_s);
    button.setCursor(Qt::ArrowCursor);
    // The keyboard stays with the text when the button is pressed.
    button.setFocusPolicy(Qt::NoFocus);
    connect(&button, &QToolButton::clicked, this, [this] {
        if (!isBeingModified(*this) && !isReadOnly())
            shielded([this] { EditButtonClick(); });
    });
}

void TFileNameEdit::EditButtonClick() {
    if (MainVar::mainRC) {
        sendToOwner(*this, publishFileNameMessage, asParameter(*this));
        return;
    }
    QString name = text();
    if (OnBeforeDialog && !OnBeforeDialog(name))
        return;
    QFileDialog dialog(this, {}, systemPath(name.isEmpty() ? InitialDir : name.left(nameStart(name))),
                       filterOfDialog(Filter));
    dialog.setDefaultSuffix(DefaultExt);
    if (dialog.exec() != QDialog::Accepted || dialog.selectedFiles().isEmpty())
        return;
    name = dialog.selectedFiles().front();
    if (!OnAfterDialog || OnAfterDialog(name))
        setText(name);
}

void TFileNameEdit::keyPressEvent(QKeyEvent *event) {
    // Going through the button keeps its check for read-only edits.
    if (event->key() == Qt::Key_Down && event->modifiers() & Qt::AltModifier)
        button.click();
    else
        QLineEdit::keyPressEvent(event);
}

void TFileNameEdit::resizeEvent(QResizeEvent *event) {
    QLineEdit::resizeEvent(event);
    const int side = Lib::Spp(17);
    button.setGeometry(width() - side - 2, (height() - side) / 2, side, side);
    // The margin keeps text from running beneath the button: in an edit of 200 by 23, a side of 17
    // puts it at 181, 3 and reserves 19.
    setTextMargins(0, 0, side + 2, 0);
}
