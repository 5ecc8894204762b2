#pragma once

#include <QString>

// Saves what a page holds as FileName, which it replaces. The program's settings may name a proxy. A failure
// gives false, and is reported unless Silent.
bool IdHTTPDownLoad(const QString &NazwaUrl, const QString &FileName, bool Silent);
