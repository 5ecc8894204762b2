/*
 * Decides where the program keeps its settings, backups and remote view files, and holds the path,
 * version and copy routines around that. PrepareApplicationDataDir starts from the path of the
 * executable, tries the user's own folders when mainAzure is set and otherwise, or when that
 * fails, takes the program's folder. Its results are the globals mainApplicationDataDir,
 * mainBackupDirectory and mainRCDir, so the flags and the session number must be set before it
 * runs. The globals hold paths with backslashes; systemPath is applied where Qt or the C library
 * touches the disk.
 */
#include "foundation/lib_files.h"

#include "foundation/lib_codes.h"
#include "foundation/lib_general.h"
#include "foundation/main_var.h"
#include "platform/system/file_version.h"
#include "platform/system/format_date.h"
#include "platform/system/system_path.h"

#include <QDateTime>
#include <QDir>
#include <QFileInfo>
#include <QRegularExpression>

#include <cstdio>

using namespace Qt::StringLiterals;
using namespace MainVar;

namespace {

// Missing parents are made too, and a folder that exists already counts as success.
bool makeFolder(const QString &path) { return QDir().mkpath(systemPath(path)); }

// Each session of the remote view has a folder of its own.
void useRemoteViewFolder(const QString &parent) {
    // The number goes straight behind, so parent must end with a separator: "RC\" and session 7
    // give "RC\7".
    mainRCDir = parent + QString::number(mainSessionNum);
    makeFolder(mainRCDir);
}

// Settings that came with the program are copied once into the user's own folder.
bool prepareUserFolder(const QString &programFolder) {
    // Asked before the folder is made, because afterwards no user would look new and none would
    // get the settings.
    const bool isNew = !QDir(systemPath(mainApplicationDataDir)).exists();
    if (isNew && !makeFolder(mainApplicationDataDir))
        return false;
    for (const QString &file : {mainPrtFile, mainMainIni}) {
        const QString source = programFolder + file;
        if (isNew && !file.isEmpty() && QFile::exists(systemPath(source)) &&
            !Lib::CopyFileTo(source, mainApplicationDataDir + file))
            return false;
    }
    return true;
}

// On false mainApplicationDataDir is already changed; the caller must go on to
// useFoldersOfProgram, which sets it again.
bool useFoldersOfUser(const QString &programFolder) {
    // Only the part before the first "." counts: "Abc.exe" gives "\Zaziro2\Abc\".
    const QString program = u"\\Zaziro2\\"_s + mainExeFile.section(u'.', 0, 0) + u'\\';
    mainApplicationDataDir = specialFolder(SpecialFolder::UserData) + program;
    if (!prepareUserFolder(programFolder))
        return false;
    mainBackupDirectory = specialFolder(SpecialFolder::CommonData) + program + u"BACKUP\\"_s + userName();
    if (!makeFolder(mainBackupDirectory)) { // few accounts may write to the folder that all share
        mainBackupDirectory = mainApplicationDataDir + u"BACKUP"_s;
        makeFolder(mainBackupDirectory);
    }
    if (mainRC)
        useRemoteViewFolder(mainApplicationDataDir + u"RC\\"_s);
    return true;
}

void useFoldersOfProgram(const QString &programFolder) {
    // The separator at the end survives: "C:\App\BIN\" becomes "C:\App\", so folder names can be
    // put straight behind.
    const QString above = withoutBinFolder(programFolder);
    mainApplicationDataDir = programFolder;
    mainBackupDirectory = above + u"BACKUP"_s;
    makeFolder(mainBackupDirectory);
    if (mainRC)
        useRemoteViewFolder(above + u"RC\\"_s);
}

} // namespace

// Without any separator both searches give -1, so the name starts at 0.
qsizetype nameStart(const QString &path) {
    return std::max(path.lastIndexOf(u'\\'), path.lastIndexOf(u'/')) + 1;
}

QString ExtractFileNameWithoutExt(const QString &path) {
    const QString name = path.mid(nameStart(path));
    // For a name without "." the search gives -1, and left(-1) returns the whole name.
    return name.left(name.lastIndexOf(u'.'));
}

QString withoutBinFolder(const QString &path) {
    // The look-ahead leaves the separator behind BIN in the path and keeps "\BINARY" from
    // matching.
    static const QRegularExpression binLevel(uR"([\\/]BIN(?=[\\/]|$))"_s);
    const QRegularExpressionMatch found = binLevel.match(path);
    return found.hasMatch() ? path.left(found.capturedStart()) + path.mid(found.capturedEnd()) : path;
}

QString fittingFileName(const QString &path, int size) {
    const QString name = path.mid(nameStart(path));
    const qsizetype point = name.lastIndexOf(u'.');
    if (name.size() <= size || point < 0 || name.size() - point > size)
        return name.left(size);
    // With size 10, "quarterly.pdf" keeps 10 - 4 = 6 letters and becomes "quarte.pdf". An
    // extension that is itself longer than size was already cut like plain text above.
    const QString extension = name.mid(point);
    return name.left(name.indexOf(extension)).left(size - extension.size()) + extension;
}

bool _OpenFile(QFile &file, const QString &path) {
    // QFile must not be given another name while it is open.
    file.close();
    file.setFileName(systemPath(path));
    return file.open(QFile::ReadWrite);
}

QString GetEnvironmentVar(const QString &name) { return qEnvironmentVariable(qPrintable(name)); }

QString GetServerAndMachineName() { return computerName() + u"->"_s + mainSQLServer; }

QString GetFileVersion(const QString &path) {
    QString version = fileVersion(path);
    return version.remove(version.indexOf(u'.') == 2 ? 4 : 3, 1);
}

std::array<int, 3> versionNumbers(const QString &path) {
    const QString version = GetFileVersion(path);
    return {version.section(u'.', 0, 0).toInt(), version.section(u'.', 1, 1).toInt(),
            version.section(u'.', 2).toInt()};
}

TDateTime GetFileDateTime(const QString &path) {
    const QDateTime changed = QFileInfo(systemPath(path)).lastModified();
    // Whole days plus the fraction of the day: noon is 43,200,000 ms, so 0.5. A missing file has
    // no valid time and gives 0.
    return changed.isValid()
               ? fromQDate(changed.date()) + changed.time().msecsSinceStartOfDay() / 86'400'000.0
               : 0;
}

QString GetFileVersionDateTime(const QString &path) {
    const TDateTime changed = GetFileDateTime(path);
    return GetFileVersion(path) + u' ' + dateToStr(changed) + u' ' + timeToStr(changed);
}

bool Lib::CopyFileTo(const QString &source, const QString &destination) {
    const QString from = systemPath(source), to = systemPath(destination);
    if (!QFile::exists(from))
        return false;
    // A file that is its own destination needs no copy and counts as done.
    if (QFileInfo(from) == QFileInfo(to))
        return true;
    // The copy is made in the destination's folder, so that the rename stays within one file
    // system and needn't move any data.
    const QString beside = to + u'.' + RandomString();
    if (!QFile::copy(from, beside))
        return false;
    // QFile::rename refuses when the destination exists; the rename of POSIX systems replaces it
    // in one step, so readers find either the old file or the complete new one.
    const bool replaced = std::rename(QFile::encodeName(beside), QFile::encodeName(to)) == 0;
    if (!replaced)
        QFile::remove(beside);
    return replaced;
}

void PrepareApplicationDataDir() {
    const QString programFolder = mainApplicationExeName.left(nameStart(mainApplicationExeName));
    if (!mainAzure || !useFoldersOfUser(programFolder))
        useFoldersOfProgram(programFolder);
    // Must come last, since it replaces the mainRCDir that the folders above have just set.
    if (mainDebug && mainRC)
        useRemoteViewFolder(QDir::tempPath() + u"\\rc\\"_s);
}
