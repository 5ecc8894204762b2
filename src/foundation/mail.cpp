/*
 * Sends nothing: SendMail ignores its arguments and answers false.
 */
#include "foundation/mail.h"

// Not built yet.
bool Lib::SendMail(const QString &, const QString &, const QString &, const QString &, const QString &,
                   const QString &, int) {
    return false;
}
