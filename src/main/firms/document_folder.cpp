#include "main/firms/document_folder.h"

#include "main/data.h"
#include "platform/system/system_path.h"

#include <QDir>

using namespace Qt::StringLiterals;

QString documentFolder(int firm) {
    const QString root = DM->ReadProgramIniString(u"Dirs"_s, u"DZDir"_s, {});
    const QString folder = u"%1\\%2"_s.arg(root).arg(firm);
    return !root.isEmpty() && QDir(systemPath(folder)).exists() ? folder : QString();
}

void deleteDocumentFiles(int firm) {
    const QString folder = documentFolder(firm);
    if (folder.isEmpty())
        return;
    QDir files(systemPath(folder));
    for (const QString &file : files.entryList({documentFileName(u"[0-9]*"_s, {})}, QDir::Files))
        files.remove(file);
}
