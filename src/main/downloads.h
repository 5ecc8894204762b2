#pragma once

#include <QString>

// Saves what a page holds as FileName, which it replaces, through the proxy of the program's settings if they
// name one. A failure gives false, and is reported unless Silent.
bool IdHTTPDownLoad(const QString &NazwaUrl, const QString &FileName, bool Silent);
