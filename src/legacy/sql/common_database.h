#pragma once

#include "legacy/sql/other_server.h"

// The statements that make the common database on another server as it stands in the connected one, which
// must be new. The library itself completes what is left out: versions, counters of changes and checksums.
QStringList copyOfCommonDatabase(const OtherServer &server);

// They as a file for the server's own command line. It is plain ASCII, whatever the texts hold.
QByteArray scriptOf(const QStringList &statements, const OtherServer &server);
