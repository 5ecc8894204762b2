/*
 * Holds the version text and returns it as a QString.
 */
#include "foundation/version.h"

#include "platform/system/file_version.h"

CARRIED_FILE_VERSION version[] = "10.0.0.76";

QString libraryVersion() { return QString::fromLatin1(version); }
