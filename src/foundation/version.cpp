#include "foundation/version.h"

QString libraryVersion() { return QStringLiteral("10.0.0.76"); }
