/*
 * Swaps the message of a silent abort for the last error, if one is set; other texts pass
 * unchanged.
 */
#include "foundation/reported_reason.h"

#include "foundation/main_var.h"
#include "platform/system/exception.h"

QString reasonLeftByRule(const QString &text) {
    const bool reported = text == AbortException().message() && !MainVar::mainLastError.isEmpty();
    return reported ? MainVar::mainLastError : text;
}
