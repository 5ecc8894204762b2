/*
 * Lets people choose a file for an edit, and turns a filter of texts and patterns between bars
 * into the form that Qt's dialog reads. OnBeforeDialog can stop the dialog, and OnAfterDialog can
 * refuse its result.
 */
#include "forms/controls/file_name_edit.h"

#include "forms/controls/file_dialog.h"
#include "foundation/lib_files.h"
#include "foundation/main_var.h"
#include "platform/system/system_path.h"

using namespace Qt::StringLiterals;

QString filterOfDialog(const QString &filter) {
    const QStringList parts = filter.split(u'|', Qt::SkipEmptyParts);
    QStringList kinds;
    // Texts and patterns come in pairs: "Teksty|*.txt;*.log" becomes "Teksty (*.txt *.log)". A
    // last text without patterns is left out.
    for (qsizetype part = 0; part + 1 < parts.size(); part += 2) {
        QStringList patterns = parts[part + 1].split(u';');
        patterns.replaceInStrings(u"*.*"_s, u"*"_s); // here it would leave out names without a dot
        kinds += u"%1 (%2)"_s.arg(parts[part], patterns.join(u' '));
    }
    return kinds.join(u";;"_s);
}

TFileNameEdit::TFileNameEdit(QWidget *parent) : TCustomComboEdit(u"Wybierz plik"_s, parent) {}

void TFileNameEdit::EditButtonClick() {
    if (MainVar::mainRC) {
        sendToOwner(*this, publishFileNameMessage, asParameter(*this));
        return;
    }
    // A copy: what OnBeforeDialog makes of it decides only in which folder the dialog starts.
    QString name = text();
    if (OnBeforeDialog && !OnBeforeDialog(name))
        return;
    FileDialog dialog(this, u"Wybierz plik"_s,
                      systemPath(name.isEmpty() ? InitialDir : name.left(nameStart(name))),
                      filterOfDialog(Filter));
    dialog.setDefaultSuffix(DefaultExt);
    dialog.setOption(QFileDialog::HideNameFilterDetails); // the texts name the patterns where they want to
    if (dialog.exec() != QDialog::Accepted || dialog.selectedFiles().isEmpty())
        return;
    name = dialog.selectedFiles().front();
    if (!OnAfterDialog || OnAfterDialog(name))
        setText(name);
}
