#include "worktime/cards/card_rows.h"

#include "tables/rows_by_sql.h"
#include "worktime/cards/hidden_days.h"
#include "worktime/work_context.h"
#include "worktime/worktime_module.h"

#include <limits>
#include <numeric>
#include <set>

using namespace Qt::StringLiterals;

TGlobalPozKPBuf positionOfCardRow(int row, CardMonth month) {
    return {dayValues(month.days(), [&](int day) { return minutesToStore(day, row); }),
            totalToStore(row, month)};
}

TGlobalPozKPBuf positionOfActualTime(int kind, CardMonth month) {
    const TMs minutes = dayValues(month.days(), [&](int day) { return actualTimeToStore(day, kind); });
    return {minutes, std::accumulate(minutes.items.begin(), minutes.items.end(), 0)};
}

void storeCardPositions(const RADOTable &table, int card, const CardPositions &positions) {
    const CardPositions stored = readCardPositions(card);
    const QString ofPosition = u" WHERE [X_I_KARTY]=:X_I_KARTY AND [X_N]=:X_N"_s;
    for (const auto &[number, position] : positions) {
        SqlParameters columns = {{u"X_I_KARTY"_s, card}, {u"X_N"_s, number}};
        if (position == TGlobalPozKPBuf()) {
            if (stored.contains(number))
                changeRows(u"DELETE FROM POZKART"_s + ofPosition, columns);
            continue;
        }
        columns.insert(columns.end(), {{u"X_G"_s, storedDayValues(position.G)}, {u"X_S"_s, position.S}});
        if (!stored.contains(number))
            insertRow(table, columns);
        else if (stored.at(number) != position)
            changeRows(u"UPDATE POZKART SET [X_G]=:X_G, [X_S]=:X_S"_s + ofPosition, columns);
    }
}

void markImportedDays(const RADOTable &table, int card) {
    std::set<int> marked;
    for (const TDataSet &row : selectRows(
             u"SELECT [DZIEN] FROM KPNRIMP WITH (NOLOCK) WHERE [X_I_KARTY]=:Card"_s, {{u"Card"_s, card}}))
        marked.insert(row[u"DZIEN"].AsInteger());
    for (int day = 1; day <= mostDaysOfMonth; ++day) {
        const bool hasCode = arrKartaPracy[day].code() != kpNominalne;
        if (hasCode && !marked.contains(day))
            insertRow(
                table,
                {{u"X_I_KARTY"_s, card}, {u"DZIEN"_s, day}, {u"NR"_s, std::numeric_limits<qint32>::max()}});
        else if (!hasCode && marked.contains(day))
            changeRows(u"DELETE FROM KPNRIMP WHERE [X_I_KARTY]=:Card AND [DZIEN]=:Day"_s,
                       {{u"Card"_s, card}, {u"Day"_s, day}});
    }
}

void deleteRowsOfCard(int employment, int card, bool wasNeverStored) {
    if (card == 0) // costs that belong to no card have this key
        return;
    std::vector<RADOTable *> tables = {dtmTabele->tblPozKP,  dtmTabele->tblHCP,   dtmTabele->tblECP,
                                       dtmTabele->tblKPInfo, dtmTabele->tblKPOdd, dtmTabele->tblKPNrImp};
    if (wasNeverStored)
        tables.insert(tables.end(), {dtmTabele->tblKPWnioski, dtmTabele->tblOriginECP});
    inTransaction(companyDatabase, [&] {
        for (const RADOTable *table : tables)
            changeRows(u"DELETE FROM %1 WHERE [X_I_KARTY]=:Card"_s.arg(table->TableName),
                       {{u"Card"_s, card}});
        changeRows(u"DELETE FROM KOSZTY WHERE [X_I_HISTORII]=:Employment AND [X_I_KARTY]=:Card"_s,
                   {{u"Employment"_s, employment}, {u"Card"_s, card}});
    });
    tables.insert(tables.end(), {dtmTabele->tblKoszty, dtmTabele->tblKosztyKP});
    for (RADOTable *table : tables)
        showChanges(*table);
}
