#include "payroll/positions/claimed_details.h"

#include "payroll/interpreter/compiler.h"
#include "payroll/pay_list_module.h"
#include "tables/description/field_rules.h"
#include "tables/row_by_key.h"
#include "worktime/work_context.h"

using namespace Qt::StringLiterals;

namespace claims {

namespace {

const Detail *detailWithKey(const std::vector<Detail> &details, int key) {
    const auto found = std::ranges::find(details, key, &Detail::X_I);
    return found == details.end() ? nullptr : &*found;
}

} // namespace

std::unique_ptr<TADOQuery> storedEntry(const RADOTable &entries, int key) {
    return rowByKey(u"SELECT * FROM %1"_s.arg(entries.TableName), key);
}

bool storeClaim(const RADOTable &entries, int key, SqlParameters columns) {
    const auto stored = storedEntry(entries, key);
    const auto isStored = [&](const auto &column) {
        const TField &field = stored->FieldByName(column.first);
        return column.second == field.Value() ||
               column.second == Variant(field.AsString()); // no text is null
    };
    return !stored->IsEmpty() && !std::ranges::all_of(columns, isStored) &&
           updateRow(entries, key, std::move(columns)) > 0;
}

std::unique_ptr<TADOQuery> entriesOf(const RADOTable &entries, int master, const QString &order) {
    return selectRows(u"SELECT * FROM %1 WITH (NOLOCK) WHERE [%2]=:Master ORDER BY %3"_s.arg(
                          entries.TableName, entries.DetailFields, order),
                      {{u"Master"_s, master}});
}

std::unique_ptr<TADOQuery> detailsOfEntries(const RADOTable &entries, const RADOTable &details, int master,
                                            const QString &order) {
    return selectRows(
        u"SELECT * FROM %1 WITH (NOLOCK) WHERE [%2] IN "
        u"(SELECT [X_I] FROM %3 WITH (NOLOCK) WHERE [%4]=:Master) ORDER BY %5"_s.arg(
            details.TableName, details.DetailFields, entries.TableName, entries.DetailFields, order),
        {{u"Master"_s, master}});
}

bool isOffList(int kind, std::span<const int> fieldsByKind) {
    return kind >= 0 && kind < std::ssize(fieldsByKind) && !Compiler.IstniejePole(fieldsByKind[size_t(kind)]);
}

void keepKeys(const std::vector<Detail> &before, std::vector<Detail> &now) {
    auto entry = now.begin();
    for (const Detail &old : before) {
        if (detailWithKey(now, old.X_I))
            continue;
        entry = std::ranges::find(entry, now.end(), 0, &Detail::X_I);
        if (entry == now.end())
            return;
        entry->X_I = old.X_I;
    }
}

void storeDetails(const RADOTable &table, int master, const std::vector<Detail> &before,
                  const std::vector<Detail> &now) {
    for (const Detail &old : before)
        if (!detailWithKey(now, old.X_I))
            changeRows(u"DELETE FROM %1 WHERE [X_I]=:Detail"_s.arg(table.TableName),
                       {{u"Detail"_s, old.X_I}});
    for (const Detail &detail : now) {
        const Detail *old = detail.X_I == 0 ? nullptr : detailWithKey(before, detail.X_I);
        if (!old) {
            SqlParameters columns = detail.columns;
            columns.emplace_back(table.DetailFields, master);
            insertRow(table, std::move(columns));
        } else if (*old != detail) {
            updateRow(table, detail.X_I, detail.columns);
        }
    }
}

void storeBalance(RADOTable &entries, int entry, const QString &column, Money balance) {
    updateRow(entries, entry, {{column, balance}});
    if (entries.State() != TDataSetState::Edit || entries[u"X_I"].AsInteger() != entry)
        return;
    const auto stored = storedEntry(entries, entry);
    ado::Recordset &rows = *entries.Recordset();
    for (const QString &written : {column, u"X_F6"_s, u"X_F6DataCzas"_s})
        rows.noteOwnWrite(rows.bookmark(), rows.findColumn(written), stored->FieldByName(written).Value());
    if (const TField *total = entries.FindField(u"KWOTA")) // somebody may be changing it
        balance += total->AsCurrency() - (*stored)[u"KWOTA"].AsCurrency();
    setWhenOther(entries.FieldByName(column), balance);
}

void refuseOutdated() { throw Exception(mustBeComputedAgain.toString()); }

ReleasedPosition ReleasedPosition::of(int position) {
    const auto stored =
        selectRows(u"SELECT A.[X_ILista], A.[X_IPracownik], A.[X_IZatrudnienie], B.[Od], B.[Do], "
                   u"B.[Data_wyplaty] FROM NPOZLIST A LEFT JOIN LISTA B ON B.[X_I]=A.[X_ILista] "
                   u"WHERE A.[X_I]=:Position"_s,
                   {{u"Position"_s, position}});
    if (stored->IsEmpty())
        return {};
    const TDataSet &row = *stored;
    return {.X_I = position,
            .X_ILista = row[u"X_ILista"].AsInteger(),
            .employee = row[u"X_IPracownik"].AsInteger(),
            .employment = row[u"X_IZatrudnienie"].AsInteger(),
            .from = row[u"Od"].AsDateTime(),
            .to = row[u"Do"].AsDateTime(),
            .paid = row[u"Data_wyplaty"].AsDateTime(),
            .corrected = TLDM::correctedBy(position)};
}

Money ReleasedPosition::takenBefore(int field) const {
    Money sum;
    for (const CorrectedPosition &position : corrected)
        sum += TLDM::GetSysSQL(position.X_I, field);
    return sum;
}

QString claimedBy(QStringView positionColumn, QStringView listColumn) {
    return u"([%1]=:Position OR ([%1]=:Original AND [%2]=:OwnList))"_s.arg(positionColumn, listColumn);
}

SqlParameters claimant(int position) {
    const ReleasedPosition released = ReleasedPosition::of(position);
    return {{u"Position"_s, position},
            {u"Original"_s, released.isCorrection() ? released.original().X_I : position},
            {u"OwnList"_s, released.X_ILista}};
}

} // namespace claims
