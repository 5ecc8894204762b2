#pragma once

#include "payroll/lists/definition_layout.h"
#include "platform/system/exception.h"

inline Exception tooManyOf(rpOps kind) {
    return Exception((kind == rpSkladnik ? QStringLiteral("Za dużo składników wynagrodzeń (max=%1)")
                                         : QStringLiteral("Za dużo pól systemowych (max=%1)"))
                         .arg(mostSlotsOf(kind)));
}
