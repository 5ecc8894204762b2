#include "foundation/file_removal.h"

#include "foundation/lib_files.h"
#include "platform/system/exception.h"
#include "platform/system/system_path.h"

#include <QDir>

using namespace Qt::StringLiterals;

namespace {

[[noreturn]] void failToDelete(const QString &name) {
    throw Exception(u"Nie można skasować zbioru "_s + name);
}

// With it a link would already be followed.
QString withoutLastSlash(const QString &folder) { return QDir::cleanPath(systemPath(folder)); }

// Names found in a folder are used as they stand: a backslash in one is a letter there.
void deleteFound(const QFileInfo &entry) {
    const QString path = entry.filePath();
    const bool isFolder = entry.isDir() && !entry.isSymLink();
    if (!(isFolder ? QDir(path).removeRecursively() : QFile::remove(path)))
        failToDelete(path);
}

} // namespace

void FDelete(const QString &FileName) {
    if (!QFile::remove(systemPath(FileName)))
        failToDelete(FileName);
}

void AllFMaskDelete(const QString &path, const QString &ExcludeFile, const QString &ExcludeFiles) {
    const QFileInfo folderAndMask(systemPath(path));
    QString mask = folderAndMask.fileName().replace(u'[', u"[[]"_s); // no wildcard here
    if (mask == u"*.*")
        mask = u"*"_s;
    for (const QFileInfo &file : folderAndMask.dir().entryInfoList({mask}, QDir::Files)) {
        const QString name = file.fileName();
        const QString listed = u';' + ExtractFileNameWithoutExt(name) + u'.';
        if (name.compare(ExcludeFile, Qt::CaseInsensitive) != 0 &&
            !ExcludeFiles.contains(listed, Qt::CaseInsensitive))
            deleteFound(file);
    }
}

QString reasonNotToEmpty(const QString &SourceDir) {
    const QString path = withoutLastSlash(SourceDir);
    if (path == u"/" || (path.size() == 2 && path[1] == u':'))
        return u"Nie można usunąć katalogu głównego na dysku "_s + path.toUpper();
    const QString folder = QFileInfo(path).canonicalFilePath();
    const bool isBelowRoot = folder.lastIndexOf(u'/') == 0;
    return isBelowRoot || folder == QFileInfo(QDir::homePath()).canonicalFilePath() ? u"Are you crazy?!"_s
                                                                                    : QString();
}

void EmptyDirectory(const QString &SourceDir) {
    const QString path = withoutLastSlash(SourceDir);
    if (path.isEmpty() || QFileInfo(path).isSymLink())
        return;
    if (const QString reason = reasonNotToEmpty(SourceDir); !reason.isEmpty())
        throw Exception(reason);
    constexpr auto everything = QDir::AllEntries | QDir::Hidden | QDir::System | QDir::NoDotAndDotDot;
    for (const QFileInfo &entry : QDir(path).entryInfoList(everything))
        deleteFound(entry);
}
