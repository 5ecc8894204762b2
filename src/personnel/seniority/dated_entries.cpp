/*
 * Checks whether a later start of a contract would leave dated entries outside it, going through
 * four registers and reporting all that are in the way at once.
 */
#include "personnel/seniority/dated_entries.h"

#include "benefits/benefits_module.h"
#include "foundation/dates/calendar_dates.h"
#include "foundation/messages.h"
#include "personnel/personnel_module.h"
#include "platform/system/format_date.h"
#include "tables/table_walk.h"
#include "worktime/worktime_module.h"

using namespace Qt::StringLiterals;

std::array<DatedRegister, 4> datedRegisters() {
    return {{{ZDM->KartZasT, u"Okres_od", u"Okres_do", u"-karcie zasiłkowej"},
             {dtmTabele->tblKartUrl, u"Od", u"Do", u"-karcie urlopowej"},
             {PDM->OkresZatrT, u"Od", u"Do", u"-ewidencji nieobecności"},
             {dtmTabele->tblKoszty, u"Od_daty", u"Do_daty", u"-ewidencji kosztów"}}};
}

// Mind the order of the arguments: the end of the range comes before its start, and FieldDo is
// last.
bool umpracabefpostCheck(RADOTable &Table, QStringView FieldOd, TDateTime UmDo, TDateTime UmOd,
                         QStringView FieldDo) {
    const TableWalk walk(Table);
    for (Table.First(); !Table.Eof(); Table.Next()) {
        const TDateTime from = Table.FieldByName(FieldOd).AsDateTime(),
                        to = Table.FieldByName(FieldDo).AsDateTime();
        // An empty date reads as 0, and such a row blocks nothing.
        if (from > 0 && to > 0 && CommonPeriods(from, to, UmOd, UmDo))
            return false;
    }
    return true;
}

void umpracabefpostCheckConnectedTables(TDateTime DataDo, TDateTime DataOd) {
    // A start moved from 1 March to 1 April gives 1 to 31 March to check. Moved to an earlier day,
    // or not at all, it gives an empty range.
    if (DataDo < DataOd)
        return;
    QStringList inTheWay;
    for (const DatedRegister &entries : datedRegisters())
        if (!umpracabefpostCheck(*entries.table, entries.from, DataDo, DataOd, entries.to))
            inTheWay += entries.line.toString();
    if (inTheWay.isEmpty())
        return;
    // DataDo + 1 is the new first day.
    DetailErrorMsg(u"Nie można zmodyfikować daty zawarcia umowy na %1."_s.arg(dateToStr(DataDo + 1)),
                   u"W okresie od %1 do %2 istnieją wpisy w:\r\n%3."_s.arg(
                       dateToStr(DataOd), dateToStr(DataDo), inTheWay.join(u"\r\n")));
    throw AbortException();
}
