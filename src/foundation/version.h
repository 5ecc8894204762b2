#pragma once

#include <QString>

// The running version in the form in which databases record it.
QString libraryVersion();
