#pragma once

#include "foundation/edition.h"

// The life of the library from loading to unloading, and its last texts.
namespace RApi {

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
