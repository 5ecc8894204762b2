#pragma once

#include "platform/system/date_time.h"
#include "platform/system/machine.h"

#include <QString>

#include <array>

class QFile;

// The program's files and folders. Paths keep their backslashes (systemPath).

qsizetype nameStart(const QString &path); // of the file's name: behind the last separator of either kind
QString ExtractFileNameWithoutExt(const QString &path); // the part from the last "." on is gone
// Programs stand in a folder BIN of their installation: the path without that level.
QString withoutBinFolder(const QString &path);
// The file's name in at most that many characters. It is shortened before its extension, by which programs
// know how to open it.
QString fittingFileName(const QString &path, int size);

// Opens the file for reading and writing; one that is missing is created. False when that fails.
bool _OpenFile(QFile &file, const QString &path);

QString GetEnvironmentVar(const QString &name); // empty when it is not set
inline QString GetSpecialFolderPath(SpecialFolder folder) { return specialFolder(folder); }
inline QString _GetComputerName() { return computerName(); }
inline QString WUserName() { return userName(); }

// "COMPUTER->server": names the settings of this computer with the session's server.
QString GetServerAndMachineName();

// The version as databases record it: one separator is gone, so that 10.0.0.76 reads 10.00.76. Empty for a
// file that carries none.
QString GetFileVersion(const QString &path);
std::array<int, 3> versionNumbers(const QString &path); // of that text: major, minor, compile
TDateTime GetFileDateTime(const QString &path);         // of its last change
QString GetFileVersionDateTime(const QString &path);    // with the file's date and time

namespace Lib {
// Takes the place of an existing file only once the copy is complete.
bool CopyFileTo(const QString &source, const QString &destination);
} // namespace Lib

// Finds or makes the folders of the program's settings and backups, for the remote view too, and sets their
// globals.
void PrepareApplicationDataDir();
