#pragma once

#include <QString>

// A file beside the host program that tells what the library did, for finding faults where they happen. Off
// until a host asks for it, then on for good. A file that can't be written throws.
void SetDebug(); // begins with an empty file
bool isTracing();
void WriteDebugLine(const QString &line);
