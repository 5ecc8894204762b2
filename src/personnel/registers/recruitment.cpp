#include "personnel/registers/recruitment.h"

#include "foundation/lib_general.h"
#include "foundation/main_var.h"
#include "hr/administration_module.h"
#include "platform/system/finally.h"
#include "tables/description/upkeep.h"
#include "tables/rows_by_sql.h"

using namespace Qt::StringLiterals;

Recruitment::Recruitment() {
    RekrutT->BeforeOpen = [this](TDataSet &) { upkeep::addColumns(*RekrutT); };
    RekrutT->AfterOpen = [](TDataSet &) { BDM->RekrEtapyT->Reopen(); };
    RekrutT->OnNewRecord = handler(this, &Recruitment::RekrutTNewRecord);
    RekrutT->BeforePost = handler(this, &Recruitment::RekrutTBeforePost);
    RekrutT->AfterPost = handler(this, &Recruitment::RekrutTAfterPost);
    RekrutT->AfterCancel = [](TDataSet &) { BDM->candidateCancelled(); };
    RekrutT->BeforeDelete = handler(this, &Recruitment::RekrutTBeforeDelete);
}

void Recruitment::linkPersonalRowsToCandidates(bool candidates) {
    const QString link = candidates ? u"X_IRekrut"_s : u"X_IPracownik"_s;
    (candidates ? RekrutT : PracownikT)->Reopen();
    for (RADOTable *table : {PracDaneT, AdresT}) {
        table->Close();
        table->SetMasterSource(
            nullptr); // else the former master would go on posting and cancelling its edits
        table->ChangeMaster(link, link, candidates ? RekrutS : PracownikS);
    }
}

void Recruitment::RekrutTNewRecord() {
    RekrutT[u"Data_zgloszenia"].SetAsDateTime(MainVar::mainCurDate);
    RekrutT[u"Status"].SetAsInteger(0);
    RekrutT[u"Etap"].SetAsInteger(0);
    RekrutT[u"Zgoda_przetw_danych_rekr"].SetAsBoolean(false);
}

void Recruitment::RekrutTBeforePost() {
    if (RekrutT[u"X_IStanowisko"].AsInteger() == 0)
        Lib::RaiseException(u"Nieokreślone stanowisko"_s);
}

void Recruitment::RekrutTAfterPost() {
    RADOTable &stages = *BDM->RekrEtapyT;
    stages.Reopen();
    if (RekrutT->NoRecords() || stages.P_RecordCount() > 0)
        return;
    const Finally leaveNothingHalfDone([&] { stages.Cancel(); });
    stages.Insert();
    stages.Post();
}

// A personal row that has passed to an employee has that one's number, and stays.
void Recruitment::RekrutTBeforeDelete() {
    BDM->deleteStagesOfCandidate();
    for (RADOTable *table : {PracDaneT, AdresT}) {
        if ((*table)[u"X_IPracownik"].AsInteger() < 0)
            table->Delete();
        // The table may show an employee's rows now.
        changeRows(databaseOf(*table),
                   u"DELETE FROM %1 WHERE [X_IPracownik]=-:Candidate"_s.arg(table->TableName),
                   {{u"Candidate"_s, RekrutT[u"X_I"].AsInteger()}});
    }
}
