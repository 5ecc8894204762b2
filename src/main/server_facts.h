#pragma once

#include <QString>

// What is asked of a server right after connecting. The answers go to the globals of MainVar.

void CheckServerSettings(); // the order of dates and the version; never fails
void CheckDeniedSelect(bool Bin);
void ReadColumnLengths(bool Bin); // of all text columns: FLBin or FLDaneX

// Sets whether the server closes the database when nobody uses it, as the settings ask; never fails.
void MakeDatabaseAutoCloseOff(const QString &DBName);
