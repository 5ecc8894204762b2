/*
 * Reads the current employment and employee from the personnel module, throwing when there is
 * none, and re-reads tables, stops work and messages windows for the worktime rules.
 */
#include "worktime/work_context.h"

#include "foundation/messages.h"
#include "personnel/personnel_module.h"
#include "platform/system/window_messages.h"

using namespace Qt::StringLiterals;

namespace worktime {

namespace {

const TPDM &personnel() {
    if (!PDM)
        throw Exception(u"Brak modułu danych PData"_s);
    return *PDM;
}

} // namespace

int employment() { return personnel().ZatrT[u"X_I"].AsInteger(); }

int employmentCalendar() { return personnel().ZatrT[u"X_IKalendarz"].AsInteger(); }

// employment() runs first: it throws while PDM is null, so PDM can be used directly after it, and
// an employment of 0 gives false without asking for the option.
bool hasOption(QStringView name) { return employment() != 0 && PDM->GetZatrIndParams(name); }

QString employeeName() { return personnel().PracownikT[u"Nazwisko_Imie"].AsString(); }

void requeryWith(RADOTable &table, const SqlParameters &parameters) {
    table.Reopen();
    table.CheckBrowseMode(); // a row that is being entered belongs to the former values
    table.Parameters.SetValues(parameters);
    table.Requery();
    table.First();
}

void refuse(const QString &reason) {
    ErrorMsg(reason);
    throw AbortException();
}

qint64 tellWindow(const RADOTable &table, int message) {
    return sendWindowMessage(table._LFormHandle, message);
}

} // namespace worktime
