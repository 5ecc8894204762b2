#include "main/rights/applied_rights.h"

#include "foundation/lib_text.h"
#include "foundation/main_var.h"
#include "foundation/messages.h"
#include "foundation/sql_helpers.h"
#include "main/data.h"
#include "main/r_data.h"
#include "tables/hidden_rows.h"
#include "tables/rows_by_sql.h"
#include "tables/select/rado_sql.h"

#include <algorithm>
#include <iterator>

using namespace MainVar;
using namespace Qt::StringLiterals;

namespace {

constexpr int administratorIde = 1;

// The rows of TBRIGHTS are guarded by the right on the groups instead.
bool canBeRestricted(const RADOTable *table) {
    return (!table->_OutTableName.isEmpty() || decidesRights(table->TableName)) &&
           table->_OutTableName != u"PRAWA DOSTĘPU";
}

// What was mailed, such as payslips, is for whoever has sent it, and for ADMIN.
bool showsOnlyOwnRows(const RADOTable &table) {
    return table.TableName == u"MAILBOX" && mainUserIde > administratorIde;
}

// The user's own row and his group must always be found.
void setRFilter(RADOTable &table, const QString &filter) {
    if (showsOnlyOwnRows(table)) {
        table.RFilter = u"[X_F7]="_s + QString::number(mainUserIde);
        return;
    }
    const bool takesFilter = table.TableName != u"USERS" && table.TableName != u"RIGHTS";
    table.RFilter = takesFilter ? AppliedRights::ExpandRightsFilter(table, filter) : QString();
    if (table.RFilter == rights::noRowsCondition && !table.FindField(u"X_I"))
        table.RFilter = u"1=0"_s; // the stored text is the same for all tables
}

void setRightsToWrite(RADOTable &table, bool granted) {
    table.CanEdit = table.CanInsert = table.CanDelete = table.CanAlienEdit = table.CanAlienDelete = granted;
}

void setAllRights(RADOTable &table, bool granted) {
    setRightsToWrite(table, granted);
    setRFilter(table, granted ? QString() : rights::noRowsCondition.toString());
}

} // namespace

// --- Applying the rights

// The table replaces all these placeholders in one pass, but knows the firm by one name only and is sure to
// find only capitals.
QString AppliedRights::ExpandRightsFilter(RADOTable &Table, const QString &Filter) {
    QString text = Filter;
    if (text.contains(u'<')) {
        text.replace(u"<FIRMAIDE>"_s, u"<FIRMIDE>"_s, Qt::CaseInsensitive);
        for (const QString &mark : {u"<USERIDE>"_s, u"<USERSUPERIORIDE>"_s, u"<USERGROUPIDE>"_s,
                                    u"<USERNAME>"_s, u"<FIRMIDE>"_s, u"<FPRACIDE>"_s, u"<BIN>"_s, u"<DB>"_s})
            text.replace(mark, mark, Qt::CaseInsensitive);
    }
    return rado::withSystemNames(Table.ChangeUserConsts(text));
}

void AppliedRights::CheckRightsTable(RADOTable &Table) { checkRights({&Table}); }

void AppliedRights::CheckRightsOfOpenTable(RADOTable &Table) { checkRightsAtOnce({&Table}); }

void AppliedRights::AllCheckRights() {
    listTablesOfUsers();
    listTablesWithColumnRights();
    const std::vector<RADOTable *> tables = tablesOfAllModules();
    for (RADOTable *table : tables)
        if (table->Active())
            table->readColumnRights();
    checkRightsAtOnce(tables);
}

void AppliedRights::withholdRights(const std::vector<RADOTable *> &tables) {
    for (RADOTable *table : tables) {
        if (mainUserIde <= administratorIde || !canBeRestricted(table))
            continue;
        if (CheckPlaceRTb(table->_OutTableName))
            setAllRights(*table, false);
        else if (decidesRights(table->TableName))
            setRightsToWrite(*table, false);
    }
}

void AppliedRights::checkRightsAtOnce(const std::vector<RADOTable *> &tables) {
    QStringList before;
    for (const RADOTable *table : tables)
        before += table->RFilter;
    checkRights(tables);

    // The list of all employments takes both filters into its own when it opens.
    QStringList changed;
    for (size_t i = 0; i < tables.size(); ++i)
        if (tables[i]->RFilter != before[qsizetype(i)])
            changed += tables[i]->_OutTableName;
    if (changed.contains(u"PRACOWNICY") || changed.contains(u"AKTUALNE ZATRUDNIENIE"))
        changed += u"AKTUALNE ZATRUDNIENIA (WSZYSTKIE)"_s;

    std::vector<RADOTable *> narrowedOtherwise;
    std::ranges::copy_if(tables, std::back_inserter(narrowedOtherwise),
                         [&](const RADOTable *table) { return changed.contains(table->_OutTableName); });
    reopenUnderNewFilters(narrowedOtherwise);
}

void AppliedRights::checkRights(const std::vector<RADOTable *> &tables) {
    RightsT->Reopen();
    std::vector<RADOTable *> restricted;
    for (RADOTable *table : tables) {
        if (mainUserIde > administratorIde && canBeRestricted(table))
            restricted.push_back(table);
        else
            setAllRights(*table, true);
    }
    if (restricted.empty())
        return;
    // No table is in use any more when the connections go.
    if (const QString damage = takeRightsOfUser(restricted); !damage.isEmpty()) {
        ErrorMsg(damage);
        DM->EndProgram(damage);
        throw AbortException();
    }
}

QString AppliedRights::takeRightsOfUser(const std::vector<RADOTable *> &tables) {
    DM->UserT->Locate(u"X_I"_s, mainUserIde); // first: its opening may move the groups to another database
    const auto everyGroup = RDM->withoutFilters(*RightsT);
    // As stored: a row that is being edited shows whatever the user has typed into it.
    const Variant group = DM->UserT->GetLookup(u"X_I"_s, mainUserIde, u"X_IRights"_s);
    const bool known = !group.isNull() && RightsT->Locate(u"X_I"_s, group, {}, !RightsT->Editing());
    const QString name = known ? RightsT->GetLookup(u"X_I"_s, group, u"NAZWA"_s).toString() : QString();
    const auto withholdThose = [&] {
        for (RADOTable *table : tables)
            if (decidesRights(table->TableName))
                setRightsToWrite(*table, false);
    };
    if (!known || name == rights::administrators || name == rights::servers) {
        for (RADOTable *table : tables)
            setAllRights(*table, known || !CheckPlaceRTb(table->_OutTableName));
        if (!known)
            withholdThose();
        return {};
    }
    QString firstDamage;
    RDM->withRowsOfGroup([&] {
        for (RADOTable *table : tables)
            if (const QString damage = takeRightsOfGroup(*table); firstDamage.isEmpty())
                firstDamage = damage;
        if (RDM->locateTableRight(RightsT->_OutTableName) && !TbRightsT[u"F6"].AsBoolean())
            withholdThose();
    });
    return firstDamage;
}

QString AppliedRights::takeRightsOfGroup(RADOTable &table) {
    if (!RDM->locateTableRight(table._OutTableName)) { // a table that is younger than the group's last edit
        setAllRights(table, true);
        return {};
    }
    TbRightsT->CRCFieldError.clear();
    if (!TbRightsT->CheckCRCRecord()) {
        setAllRights(table, false);
        return u"Błędny CRC dla tabeli %1 (%2). Aplikacja zostanie zamknięta"_s.arg(table._OutTableName,
                                                                                    TbRightsT->CRCFieldError);
    }
    table.CanEdit = TbRightsT[u"F6"].AsBoolean();
    table.CanInsert = TbRightsT[u"F7"].AsBoolean();
    table.CanDelete = TbRightsT[u"F8"].AsBoolean();
    table.CanAlienEdit = TbRightsT[u"F6A"].AsBoolean();
    table.CanAlienDelete = TbRightsT[u"F8A"].AsBoolean();
    setRFilter(table, TbRightsT[u"FILTR"].AsString());
    return {};
}

// It spares all other tables the question at each open.
void AppliedRights::listTablesWithColumnRights() {
    mainRightsInDaneX = !RightsT->_Bin;
    mainFdRightsTables.clear();
    if (!TableExists(u"FDRIGHTS"_s, RightsT->_Bin))
        return;
    const auto names = selectRows(
        databaseOf(*RightsT),
        u"SELECT DISTINCT A.[TABLENAME] FROM FDRIGHTS F, TBRIGHTS A WHERE F.[X_I_TABLE]=A.[X_I]"_s);
    for (const TDataSet &row : names)
        mainFdRightsTables += Lib::PLUpperCase(row.FieldByName(u"TABLENAME").AsString());
}

void AppliedRights::VerifyLogRecord() {
    for (RADOTable *table : tablesOfAllModules())
        if (table->Active() && (table->Owner() == DM || table->Owner() == this))
            table->SetLogRecord();
}

// --- Reports

void AppliedRights::AllSetRFilter() {
    QStringList narrowed;
    std::vector<RADOTable *> lifted;
    try {
        for (RADOTable *table : tablesOfAllModules()) {
            if (CheckPlaceRTb(table->_OutTableName)) {
                if (!table->RFilter.isEmpty())
                    narrowed += table->_OutTableName;
                table->SetFilter({}, {});
                lifted.push_back(table);
            }
            if (table->Active())
                table->_Requery(false, false, true);
        }
    } catch (const Exception &) { // the caller restores only what has succeeded
        for (RADOTable *table : lifted)
            table->RestoreFilter();
        throw;
    }
    if (!narrowed.isEmpty())
        DetailErrorMsg(u"Zestawienie może być niekompletne."_s,
                       u"Zestawienie może być niekompletne, ponieważ nie masz pełnych praw do przeglądania "
                       u"następujących tabel:\r\n%1."_s.arg(narrowed.join(u", ")),
                       true);
}

void AppliedRights::AllRestoreFilter() {
    for (RADOTable *table : tablesOfAllModules()) {
        if (!CheckPlaceRTb(table->_OutTableName))
            continue;
        table->RestoreFilter();
        if (RADOTable *master = table->MasterTable())
            master->DoMasterDetail(false, true);
    }
}
