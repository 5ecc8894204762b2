#pragma once

#include <QString>

// The life of the library from loading to unloading, and its last texts.
namespace RApi {

bool GetLastError(QString &Value);
bool GetLastInfo(QString &Value);

} // namespace RApi
