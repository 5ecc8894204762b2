#pragma once

#include "foundation/messages.h"
#include "platform/system/exception.h"

// A question without whose "yes" the work stops silently.
inline void confirmOrAbort(const QString &question) {
    if (Confirm(question, buttonsYesNo) != answerYes)
        throw AbortException();
}
