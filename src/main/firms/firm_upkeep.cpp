#include "main/firms/firm_upkeep.h"

#include "foundation/main_var.h"
#include "foundation/trace.h"
#include "main/data.h"
#include "tables/description/upkeep.h"
#include "tables/rows_by_sql.h"

using namespace Qt::StringLiterals;

namespace {

// It was one setting for all firms before each had a column for it.
void takeOverMonthOfPpk() {
    const auto setting =
        findValue(commonDatabase,
                  u"SELECT [VALUE] FROM DBASEINIT WHERE [SECTION]='Zaawansowane' and [KEY]='PPKPoprzMies'"_s);
    if (setting && setting->toString() == u"Tak")
        changeRows(commonDatabase, u"update FIRM set [PPKPM]=1"_s);
}

void keepHistory(RADOTable &firms) {
    firms.DoHistory = true;
    for (const QString &rate : {u"PPK_Dod"_s, u"Skladka_wypadkowa"_s, u"PPK"_s})
        firms.AddHistoryField(rate, 0, 0, u"null"_s);
    firms.AddHistoryField(u"NieNalFGSP"_s, 0, 0, u"nie"_s);
    if (!isTracing())
        return;
    firms.AddHistoryField(u"NazwaPelna"_s, 1);
    firms.AddFieldGroup(u"Nagłówek dokumentów"_s);
}

} // namespace

void prepareFirmTable(RADOTable &firms) {
    if (upkeep::addColumn(firms, u"PPKPM"))
        takeOverMonthOfPpk();
    upkeep::addColumns(firms);
    if (firms.FieldLength(u"FP2"_s) != 3)
        upkeep::retype(firms, u"FP2");
    upkeep::widen(firms, u"Email");
    upkeep::widen(firms, u"Kod_pocztowy");
    keepHistory(firms);
}

// The mark lies in the section of whichever firm was current. It counts for all of them, as the statement
// changes all: run again, it would overwrite what users have entered since.
void CheckFirm_ST_3_18_6() {
    const QString mark = u"CheckFirm_ST_3_18_6"_s;
    if (findValue(commonDatabase,
                  u"SELECT [KEY] FROM DBASEINIT WITH (NOLOCK) "
                  u"WHERE [X_IUSER]=0 AND [KEY]=:Mark AND [VALUE]=:Yes"_s,
                  {{u"Mark"_s, mark}, {u"Yes"_s, settingText(true, itBoolean)}}))
        return;
    changeRows(
        commonDatabase,
        u"UPDATE FIRM SET [srWNIPNW]=[srONW], [srNWNIP]=[srNKUP], [srNONW]=[srNKUP], [srNWNIPNW]=[srNKUP]"_s);
    const QString &section = MainVar::mainFirmIdSection;
    DM->WriteProgramIniBool(section.isEmpty() ? u"Firma_0"_s : section, mark, true);
    DM->FirmT->_Refresh(false, true);
}
