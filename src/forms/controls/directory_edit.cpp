/*
 * Fills an edit with folders, from a dialog or from what is dropped on it. Both ways end in take,
 * which replaces the text or, with MultipleDirs, adds to it behind a semicolon. While
 * MainVar::mainRC is set, the button only sends its owner a message and shows no dialog.
 */
#include "forms/controls/directory_edit.h"

#include "forms/controls/file_dialog.h"
#include "foundation/main_var.h"
#include "platform/system/system_path.h"

#include <QDropEvent>
#include <QFileInfo>
#include <QMimeData>

using namespace Qt::StringLiterals;

TDirectoryEdit::TDirectoryEdit(QWidget *parent) : TCustomComboEdit(u"Wybierz katalog"_s, parent) {}

void TDirectoryEdit::EditButtonClick() {
    if (MainVar::mainRC) {
        sendToOwner(*this, publishFolderMessage, asParameter(*this));
        return;
    }
    // With "C:\a;D:\b" the dialog starts in D:\b. A text that ends in ";" has an empty last part,
    // so InitialDir counts.
    const QString last = text().section(u';', -1);
    FileDialog dialog(this, DialogText.isEmpty() ? u"Wybierz katalog"_s : DialogText,
                      systemPath(last.isEmpty() ? InitialDir : last));
    dialog.setFileMode(QFileDialog::Directory);
    dialog.setOption(QFileDialog::ShowDirsOnly);
    if (dialog.exec() == QDialog::Accepted && !dialog.selectedFiles().isEmpty())
        take(dialog.selectedFiles().front());
}

void TDirectoryEdit::take(const QString &folder) {
    setText(MultipleDirs && !text().isEmpty() ? text() + u';' + folder : folder);
}

void TDirectoryEdit::dragEnterEvent(QDragEnterEvent *event) {
    if (event->mimeData()->hasUrls() && !isReadOnly())
        event->acceptProposedAction();
    else
        TCustomComboEdit::dragEnterEvent(event);
}

// A file stands for the folder that it is in.
void TDirectoryEdit::dropEvent(QDropEvent *event) {
    if (!event->mimeData()->hasUrls() || isReadOnly())
        return TCustomComboEdit::dropEvent(event);
    const QList<QUrl> dropped = event->mimeData()->urls();
    // Without MultipleDirs each folder would replace the one before, so only the first is looked
    // at.
    for (const QUrl &url : MultipleDirs ? dropped : dropped.mid(0, 1))
        if (const QFileInfo entry(url.toLocalFile()); url.isLocalFile() && entry.exists())
            take(entry.isDir() ? entry.filePath() : entry.path());
    event->acceptProposedAction();
}
