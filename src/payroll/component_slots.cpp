#include "payroll/component_slots.h"

#include "foundation/connection_strings.h"
#include "foundation/messages.h"
#include "foundation/progress.h"
#include "main/data.h"
#include "platform/system/finally.h"
#include "tables/rows_by_sql.h"

using namespace Qt::StringLiterals;

namespace {

const QString section = u"LDM"_s, key = u"MaxSkladnik"_s;

constexpr int codesMovedBy = ComponentSlots::enhancedSlots - ComponentSlots::usualSlots;

QByteArray enhancedIndex(QByteArray index) {
    for (char &code : index)
        if (quint8(code) > ComponentSlots::usualSlots)
            code = char(quint8(code) + codesMovedBy);
    return index;
}

// Through the common connection, whatever company is connected. What was stored before a failure stays: the
// next enlargement goes on from there.
int enlargeIndexes(const QString &database, const QString &name) {
    const QString table = u"%1.dbo.%2"_s.arg(bracketed(database), name);
    if (selectValue(commonDatabase, u"SELECT OBJECT_ID(:Table)"_s, {{u"Table"_s, table}}).isNull())
        return 0; // a firm's own definitions are copied when they are first used
    int enlarged = 0;
    std::optional<int> current;
    inTransaction(commonDatabase, [&] {
        try {
            const auto rows =
                selectRows(commonDatabase,
                           u"SELECT [X_I],[X_Indeks] FROM %1 WHERE [X_EnhSkl]=0 ORDER BY [X_I]"_s.arg(table));
            for (const TDataSet &row : rows) {
                current = row[u"X_I"].AsInteger();
                changeRows(commonDatabase,
                           u"UPDATE %1 SET [X_Indeks]=:Index, [X_EnhSkl]=1 WHERE [X_I]=:Row"_s.arg(table),
                           {{u"Index"_s, enhancedIndex(row[u"X_Indeks"].AsBytes())}, {u"Row"_s, *current}});
                ++enlarged;
            }
        } catch (const Exception &) {
            const QString reason = current ? u"Ide:%1"_s.arg(*current) : u"jest nieaktualna"_s;
            ErrorMsg(u"Błąd przetwarzania indeksu (%1 %2)"_s.arg(name, reason));
        }
    });
    return enlarged;
}

void closeTablesWithIndexes() {
    for (RADOTable *table : tablesOfAllModules())
        if (table->Active() && table->FindField(u"X_EnhSkl"))
            table->Close();
}

int enlargeFirm(int firm, bool keepsOwnDefinitions) {
    const QString database = companyDatabaseName(firm);
    return (keepsOwnDefinitions ? enlargeIndexes(database, u"DEFLIST"_s) : 0) +
           enlargeIndexes(database, u"LISTA"_s) + enlargeIndexes(database, u"NPOZLIST"_s);
}

} // namespace

void ComponentSlots::CheckMaxPola() {
    MaxSkladnik =
        DM->ReadProgramIniInt(section, key, usualSlots) == enhancedSlots ? enhancedSlots : usualSlots;
    MaxPola = MaxSystemowe + MaxSkladnik;
}

// The first and the last row tell, as all are enlarged in their order: a search would pass through whatever
// was ever paid.
bool ComponentSlots::CheckMaxPolaLocal(const RADOTable &table) {
    const QString name = bracketed(table.TableName);
    for (const QStringView end : {u"MIN", u"MAX"})
        if (findValue(
                databaseOf(table),
                u"SELECT [X_EnhSkl] FROM %1 WHERE [X_EnhSkl]=:Other AND [X_I]=(SELECT %2([X_I]) FROM %1)"_s
                    .arg(name, end),
                {{u"Other"_s, !isEnhanced()}}))
            return true;
    return false;
}

void ComponentSlots::refuseOtherCodes(const RADOTable &table) {
    if (!table.PermissionDeny() && CheckMaxPolaLocal(table))
        throw Exception(u"Liczba składników w tabeli %1 nie zgadza się z zadeklarowaną ilością (%2)"_s.arg(
            table.TableName, QString::number(MaxSkladnik)));
}

void ComponentSlots::EnhanceMaxPola() {
    constexpr int fewestShown = 3;
    const auto firms = selectRows(commonDatabase, u"SELECT [X_I],[LocalDef] FROM FIRM ORDER BY [X_I]"_s);
    BeginStripe(fewestShown, firms->RecordCount(), u"Powiększanie"_s, false, false, prgBreakDisable,
                u"Powiększanie liczby dostępnych składników"_s);
    const Finally stripe([] { EndStripe(); });
    int enlarged = 0;
    const Finally report([&] {
        InfoMsg(enlarged == 0 ? u"Liczba składników została już wcześniej powiększona"_s
                              : u"Powiększono liczbę składników w %1 rekordach"_s.arg(enlarged));
    });
    closeTablesWithIndexes();
    enlarged += enlargeIndexes(commonDatabaseName(), u"DEFLIST"_s);
    for (const TDataSet &firm : firms) {
        GoStripe();
        enlarged += enlargeFirm(firm[u"X_I"].AsInteger(), firm[u"LocalDef"].AsBoolean());
    }
    GoStripe();
    DM->WriteProgramIniInt(section, key, enhancedSlots);
}
