#include "hr/organisation/employers.h"

#include "foundation/main_var.h"
#include "foundation/messages.h"
#include "foundation/window_message_numbers.h"
#include "hr/transfers_module.h"
#include "payroll/pay_list_module.h"
#include "payroll/positions/position_values.h"
#include "personnel/personnel_module.h"
#include "platform/system/window_messages.h"
#include "tables/description/upkeep.h"
#include "tables/rows_by_sql.h"
#include "tables/transaction.h"

using namespace Qt::StringLiterals;

namespace {

void changeCompany(const QString &statement, int employer) {
    changeRows(statement, {{u"Employer"_s, employer}});
}

// Whoever works in the firm, and what was paid and transferred so far.
void employEverybody(int employer) {
    inTransaction(companyDatabase, [employer] {
        changeCompany(u"UPDATE HISTORIA SET [X_IPracodawcy]=:Employer WHERE [AzNazwa]<>''"_s, employer);
        changeCompany(u"UPDATE PRACOWNK SET [X_IPracodawcy]=:Employer"_s, employer);
        changeCompany(u"UPDATE NPOZLIST SET [X_IPracodawcy]=:Employer"_s, employer);
        changeCompany(u"UPDATE NPRZELEW SET [X_IPracodawca]=:Employer"_s, employer);
    });
    for (RADOTable *table : {PDM->ZatrT, PDM->PracownikT, LDM->PozListT, PrzDM->NPrzelewT})
        showChanges(*table);
}

// A component knows its employer column only once it was open, so the server is asked.
QStringList tablesWithEmployer() {
    QStringList names;
    for (const TDataSet &row :
         selectRows(u"SELECT [TABLE_NAME] FROM INFORMATION_SCHEMA.COLUMNS WHERE [COLUMN_NAME]='X_IPCD'"_s))
        names += row.Fields()[0]->AsString().toUpper();
    return names;
}

// Employers that count as firms own the rows of every table.
void giveAllRows(int employer) {
    QStringList names = tablesWithEmployer();
    for (RADOTable *table : tablesOfAllModules()) {
        if (table->_Bin || !names.removeOne(table->TableName.toUpper()))
            continue;
        try {
            changeCompany(u"UPDATE %1 SET [X_IPCD]=:Employer"_s.arg(table->TableName), employer);
            showChanges(*table);
        } catch (const DatabaseError &error) {
            ErrorMsg(table->TableName + u": "_s + error.message());
        }
    }
}

} // namespace

Employers::Employers() {
    for (RADOTable *employers : {PracodawcyT, LkPracodawcyT})
        employers->BeforeOpen = [employers](TDataSet &) {
            employers->CreateTable(false);
            upkeep::addColumns(*employers);
        };
    PracodawcyT->AroundWrite = [this](const auto &writeRow) {
        allOrNothing([&] {
            writeRow();
            if (PracodawcyT[u"FM"].AsBoolean()) // there is only one; another user may have made it a new one
                changeCompany(u"UPDATE PRACODAWCY SET [FM]=0 WHERE [X_I]<>:Employer AND EXISTS "
                              u"(SELECT 1 FROM PRACODAWCY M WHERE M.[X_I]=:Employer AND M.[FM]=1)"_s,
                              PracodawcyT[u"X_I"].AsInteger());
        });
    };
    PracodawcyT->AfterPost = [this](TDataSet &) {
        if (PracodawcyT[u"FM"].AsBoolean())
            makeMainEmployer(PracodawcyT[u"X_I"].AsInteger());
        LkPracodawcyT->Requery();
    };
    PracodawcyT->AfterDelete = [this](TDataSet &) { LkPracodawcyT->Requery(); };
}

void Employers::makeMainEmployer(int employer) {
    PracodawcyT->_Requery(true, true, true);
    if (!PracodawcyT[u"FM"].AsBoolean())
        return;
    if (Confirm(u"Czy ustawić wszystkim pracownikom tę firmę jako pracodawcę ?"_s,
                buttonsYesNo | defaultNo) != answerYes)
        return;
    employEverybody(employer);
    if (MainVar::mainPracAsFirm)
        giveAllRows(employer);
}

bool Employers::PracodawcaAPT(int IPrac) {
    return IPrac != 0 && LkPracodawcyT->Lookup(u"X_I"_s, IPrac, u"APT"_s, true).toBool();
}

void Employers::PracodawcaChanged() {
    // A host's query has no table's name; running it again might write again.
    for (RADOTable *table : tablesOfAllModules())
        if (table->Active() && !table->TableName.isEmpty() && table->FindField(u"X_IPCD"))
            table->ForceReopen();
    forgetPositionValues();
    sendWindowMessage(PDM->PracownikT->_LFormHandle, employerChangedMessage);
    sendWindowMessage(PrzDM->NPrzelewT->_LFormHandle, employerChangedMessage);
}
