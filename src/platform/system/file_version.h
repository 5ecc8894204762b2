#pragma once

#include <QString>

// The version text that a program or library carries, such as "10.0.0.76"; empty for a file without one.
QString fileVersion(const QString &path);

// Makes the program or library that is built from this source carry a version. At most one source of each
// does so: CARRIED_FILE_VERSION version[] = "10.0.0.76";
#define CARRIED_FILE_VERSION [[gnu::section(".file_version"), gnu::used]] static constexpr char
