#include "payroll/interpreter/employee_warnings.h"

#include "foundation/main_var.h"
#include "foundation/messages.h"
#include "payroll/interpreter/compiler.h"
#include "payroll/pay_list_module.h"
#include "personnel/personnel_module.h"

#include <QScopedValueRollback>

#include <utility>

using namespace Qt::StringLiterals;

namespace {

QString requestForWork;

} // namespace

QString aboutEmployee(const QString &text) {
    return u"Pracownik %1: %2"_s.arg(PDM->PracownikT[u"Nazwisko_Imie"].AsString(), text);
}

void warnInLastLap(const TCompiler &compiler, const QString &text) {
    if (compiler.LastLoop && !compiler.CG.Enabled)
        WarningMsg(text, LDM->PozListT[u"Nazwisko_Imie"].AsString());
}

void askForWork(const QString &text) {
    const QScopedValueRollback others(MainVar::mainLastError, {});
    WarningMsg(text, LDM->PozListT[u"Nazwisko_Imie"].AsString());
    requestForWork += (requestForWork.isEmpty() ? u""_s : u"\r\n"_s) + MainVar::mainLastError;
}

void askForWorkInLastLap(const TCompiler &compiler, const QString &text) {
    if (compiler.LastLoop && !compiler.CG.Enabled)
        askForWork(text);
}

QString takeRequestForWork() { return std::exchange(requestForWork, {}); }
