/*
 * Gives the dialog its view and labels once, in the constructor, so that callers need only set the
 * mode and options of their own before they run it.
 */
#include "forms/controls/file_dialog.h"

using namespace Qt::StringLiterals;

FileDialog::FileDialog(QWidget *parent, const QString &title, const QString &folder, const QString &filter)
    : QFileDialog(parent, title, folder, filter) {
    setViewMode(QFileDialog::List); // without the heads of columns
    setLabelText(QFileDialog::LookIn, u"Szukaj w:"_s);
    setLabelText(QFileDialog::FileName, u"Nazwa:"_s);
    setLabelText(QFileDialog::FileType, u"Rodzaj:"_s);
    setLabelText(QFileDialog::Accept, u"Wybierz"_s);
    setLabelText(QFileDialog::Reject, u"Anuluj"_s);
}
