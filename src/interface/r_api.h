#pragma once

#include <QString>

// The life of the library from loading to unloading, and its last texts.
namespace RApi {

// The names under which an edition of the library works.
struct Edition {
    QStringView programName, settingsFile, programFile, programVersion;
};

void libraryLoaded(const Edition &edition);
// Ends what the host left running. Only the first call does anything, and only that one needs the globals.
void libraryUnloading();

void ApiInitialize();
void ApiFinalize(); // takes every step; the last error tells of the first that failed
bool FreePolaSys();
void SetDebug();

bool GetLastError(QString &Value);
bool GetLastInfo(QString &Value);

} // namespace RApi
