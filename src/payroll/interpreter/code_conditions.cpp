#include "payroll/interpreter/code_conditions.h"

#include "platform/system/exception.h"

using namespace Qt::StringLiterals;

void refuseCondition(kodOps kod, warOps warunek, bool codeIsKnown) {
    const QString condition = codeIsKnown ? u" i warunku %1"_s.arg(warunek) : QString();
    throw Exception(u"Obsługa kodu %1%2 niezaimplementowana"_s.arg(kod).arg(condition));
}
