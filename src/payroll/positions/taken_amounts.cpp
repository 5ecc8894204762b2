#include "payroll/positions/taken_amounts.h"

#include "payroll/lists/list_corrections.h"
#include "platform/ado/ado_query.h"
#include "tables/kept_in_transaction.h"
#include "tables/rows_by_sql.h"

using namespace Qt::StringLiterals;

namespace {

std::vector<PositionThatTook> readPositions(int employment) {
    const auto rows = selectRows(
        u"SELECT P.[X_I],P.[X_ILista],P.[X_NZatr],P.[X_Rozliczone],P.[X_Urlopy],L.[X_Data_kartoteki],"
        u"L.[X_IKorLista],%1 AS [Corrected] FROM NPOZLIST P WITH (NOLOCK) JOIN Lista L WITH (NOLOCK) "
        u"ON L.[X_I]=P.[X_ILista] WHERE P.[X_IZatrudnienie]=:Employment AND (P.[X_Rozliczone]<>'' "
        u"OR P.[X_Urlopy]<>'' OR L.[Korekta]=1 OR L.[Korekta2]=1) ORDER BY P.[X_I]"_s.arg(correctedListInSql),
        {{u"Employment"_s, employment}});
    std::vector<PositionThatTook> all;
    for (const TDataSet &row : rows) {
        const int number = row[u"X_NZatr"].AsInteger();
        for (const int corrected :
             {row[u"X_IKorLista"].AsInteger(), row.FieldByName(u"Corrected").AsInteger()})
            for (PositionThatTook &earlier : all)
                if (earlier.list == corrected && earlier.number == number)
                    earlier.taken = earlier.leave = {};
        all.push_back({.position = row[u"X_I"].AsInteger(),
                       .list = row[u"X_ILista"].AsInteger(),
                       .number = number,
                       .card = row[u"X_Data_kartoteki"].AsDateTime(),
                       .taken = amountsIn(row[u"X_Rozliczone"].AsString()),
                       .leave = amountsIn(row[u"X_Urlopy"].AsString())});
    }
    return all;
}

} // namespace

// Month, component and hundredths.

AmountsByMonth amountsIn(const QString &text) {
    AmountsByMonth amounts;
    for (const QStringView entry : QStringView(text).split(u';', Qt::SkipEmptyParts)) {
        const auto parts = entry.split(u':');
        amounts[{parts.at(0).toInt(), parts.at(1).toInt()}] += parts.at(2).toLongLong() / 100.;
    }
    return amounts;
}

QString textOf(const AmountsByMonth &amounts) {
    QStringList entries;
    for (const auto &[what, amount] : amounts)
        if (const qint64 hundredths = qRound64(amount * 100); hundredths != 0)
            entries += u"%1:%2:%3"_s.arg(int(what.first)).arg(what.second).arg(hundredths);
    return entries.join(u';');
}

std::vector<PositionThatTook> positionsThatTook(int employment) {
    static KeptInTransaction<int, std::vector<PositionThatTook>> stored(false, {u"NPOZLIST"_s});
    return stored.get(employment, [employment] { return readPositions(employment); });
}
