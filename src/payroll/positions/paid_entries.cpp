#include "payroll/positions/paid_entries.h"

#include "foundation/main_var.h"
#include "tables/rows_by_sql.h"

using namespace Qt::StringLiterals;

namespace claims {

PaidEntry PaidEntry::of(const TDataSet &row, QStringView date, QStringView kind) {
    return {.I = row[u"X_I"].AsInteger(),
            .DATA = row.FieldByName(date).AsDateTime(),
            .KWOTA = row[u"KWOTA"].AsCurrency(),
            .RODZAJ = row.FieldByName(kind).AsInteger(),
            .I_POZLISTY = row[u"X_I_POZ_LISTY"].AsInteger(),
            .I_LISTY = row[u"X_I_LISTY"].AsInteger(),
            .WKL = row[u"WYPL_NA_KOL_L"].AsBoolean()};
}

void PaidEntry::claim(int position, int list) {
    if (I_POZLISTY != 0)
        return;
    CHANGED = true;
    I_POZLISTY = position;
    I_LISTY = list;
}

// Years of entries that were paid long ago are not read. Hardly anybody has others, so their many columns are
// asked for only where there are some.
std::unique_ptr<TADOQuery> PaidEntries::free(int master, int position) const {
    const auto select = [&](QStringView columns) {
        return selectRows(
            u"SELECT %1 FROM %2 WITH (NOLOCK) WHERE [%3]=:Master AND ISNULL([%4],0) IN (0,:Position%5) "
            u"ORDER BY %6"_s.arg(columns, table.TableName, table.DetailFields, payer, furtherPayers(position),
                                 order),
            {{u"Master"_s, master}, {u"Position"_s, position}});
    };
    auto keys = select(u"[X_I]");
    return keys->IsEmpty() ? std::move(keys) : select(u"*");
}

std::unique_ptr<TADOQuery> PaidEntries::paidBy(int position) const {
    return selectRows(
        u"SELECT * FROM %1 WITH (NOLOCK) WHERE [%2]=(SELECT [%3] FROM NPOZLIST WHERE [X_I]=:Position) AND "
        u"[%4]=:Position ORDER BY %5"_s.arg(table.TableName, table.DetailFields, owner, payer, order),
        {{u"Position"_s, position}});
}

// The condition is the server's to check: two programs may be storing positions that took the same entry.
bool PaidEntries::store(const PaidEntry &entry) const {
    const int written =
        changeRows(u"UPDATE %1 SET [%2]=:Position, [X_I_LISTY]=:List, [X_F6]=:User, "
                   u"[X_F6DataCzas]=:Now WHERE [X_I]=:Entry AND ISNULL([%2],0) IN (0,:Position) "
                   u"AND ISNULL([%3],0)=:Amount AND %4"_s.arg(table.TableName, payer, amount, payable),
                   {{u"Position"_s, entry.I_POZLISTY},
                    {u"List"_s, entry.I_LISTY},
                    {u"User"_s, MainVar::mainUserIde},
                    {u"Now"_s, Variant::dateTime(now())},
                    {u"Entry"_s, entry.I},
                    {u"Amount"_s, entry.KWOTA}});
    if (written == 0 && !storedEntry(table, entry.I)->IsEmpty())
        refuseOutdated();
    return written > 0;
}

void PaidEntries::release(int position) const {
    if (position == 0)
        return;
    const QString moment = released.isEmpty() ? QString() : u", [%1]=:Now"_s.arg(released);
    SqlParameters parameters = claimant(position);
    if (!released.isEmpty())
        parameters.emplace_back(u"Now"_s, Variant::dateTime(now()));
    changeRows(table,
               u"UPDATE %1 SET [%2]=0, [X_I_LISTY]=0%3 WHERE "
               u"[%4]=(SELECT [%5] FROM NPOZLIST WHERE [X_I]=:Position) AND %6"_s.arg(
                   table.TableName, payer, moment, table.DetailFields, owner, claimedBy(payer, u"X_I_LISTY")),
               parameters);
}

void PaidEntries::giveBack(int entry, int position) const {
    changeRows(table,
               u"UPDATE %1 SET [%2]=0, [X_I_LISTY]=0 WHERE [X_I]=:Entry AND [%2]=:Position"_s.arg(
                   table.TableName, payer),
               {{u"Entry"_s, entry}, {u"Position"_s, position}});
}

} // namespace claims
