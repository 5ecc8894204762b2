#pragma once

#include "foundation/main_var.h"
#include "platform/system/exception.h"

// Leaves the speaking to the window that shows the table. A host without windows asks for the last error, and
// finds the reason there.
[[noreturn]] inline void abortSilently(const QString &reason) {
    if (MainVar::mainDLL)
        MainVar::mainLastError = reason;
    throw AbortException();
}
