#include "worktime/cards/stored_cards.h"

#include "platform/ado/ado_query.h"
#include "tables/kept_in_transaction.h"
#include "tables/rows_by_sql.h"
#include "worktime/work_context.h"

using namespace Qt::StringLiterals;

namespace {

// The years alone lead through the index.
const QString cardsInRange = u"K.[X_I_HISTORII]=:Employment AND K.[ROK] BETWEEN :FirstYear AND :LastYear "
                             u"AND K.[ROK]*12+K.[MIESIAC]-1 BETWEEN :First AND :Last"_s;

SqlParameters rangeOfCards(int employment, CardMonth first, CardMonth last) {
    return {{u"Employment"_s, employment},
            {u"FirstYear"_s, first.year},
            {u"LastYear"_s, last.year},
            {u"First"_s, first.serial()},
            {u"Last"_s, last.serial()}};
}

void takePosition(CardPositions &positions, const TDataSet &row) {
    positions.try_emplace(row[u"X_N"].AsInteger(), dayValuesFrom(row[u"X_G"].AsBytes()),
                          row[u"X_S"].AsInteger());
}

} // namespace

const TGlobalPozKPBuf &positionAt(const CardPositions &positions, int number) {
    static constexpr TGlobalPozKPBuf missing;
    const auto found = positions.find(number);
    return found == positions.end() ? missing : found->second;
}

CardPositions readCardPositions(int card) {
    CardPositions positions;
    const auto rows = selectRows(
        u"SELECT [X_N], [X_G], [X_S] FROM POZKART WITH (NOLOCK) WHERE [X_I_KARTY]=:Card ORDER BY [X_N], [X_I]"_s,
        {{u"Card"_s, card}});
    for (const TDataSet &row : rows)
        takePosition(positions, row);
    return positions;
}

TGlobalKPBuf TGlobalKPBuf::inRow(const TDataSet &row) {
    return {.card = row[u"X_I"].AsInteger(),
            .month = {row[u"ROK"].AsInteger(), row[u"MIESIAC"].AsInteger()},
            .KOREKTA = row[u"KOREKTA"].AsBoolean(),
            .NDP = dayValuesFrom(row[u"NDP"].AsBytes()),
            .NGPK = dayValuesFrom(row[u"NGPK"].AsBytes()),
            .NGP = dayValuesFrom(row[u"NGP"].AsBytes()),
            .DP = dayValuesFrom(row[u"DP"].AsBytes()),
            .ZAPL_50 = row[u"ZAPL_50"].AsInteger(),
            .ZAPL_100 = row[u"ZAPL_100"].AsInteger()};
}

namespace {

std::vector<TGlobalKPBuf> selectCardHeaders(int employment, CardMonth first, CardMonth last) {
    std::vector<TGlobalKPBuf> cards;
    const auto rows = selectRows(
        u"SELECT [X_I], [ROK], [MIESIAC], [KOREKTA], [NDP], [NGPK], [NGP], [DP], [ZAPL_50], [ZAPL_100] "
        u"FROM NKART_PR K WITH (NOLOCK) WHERE %1 ORDER BY [ROK], [MIESIAC], [X_I]"_s.arg(cardsInRange),
        rangeOfCards(employment, first, last));
    for (const TDataSet &row : rows)
        if (TGlobalKPBuf card = TGlobalKPBuf::inRow(row);
            card.month.exists() && (cards.empty() || cards.back().month != card.month))
            cards.push_back(std::move(card));
    return cards;
}

} // namespace

std::unique_ptr<TADOQuery> selectCard(const QString &columns, CardMonth month) {
    return selectRows(
        u"SELECT %1 FROM NKART_PR WITH (NOLOCK) "
        u"WHERE [X_I_HISTORII]=:Employment AND [ROK]=:Year AND [MIESIAC]=:Month ORDER BY [X_I]"_s.arg(
            columns),
        {{u"Employment"_s, worktime::employment()}, {u"Year"_s, month.year}, {u"Month"_s, month.month}});
}

// Whoever makes or posts a card asks several times whether its month has one.
std::vector<TGlobalKPBuf> readCardHeaders(int employment, CardMonth first, CardMonth last) {
    static KeptInTransaction<std::pair<int, int>, std::vector<TGlobalKPBuf>> ofMonth(false, {u"NKART_PR"_s});
    const auto select = [&] { return selectCardHeaders(employment, first, last); };
    return first == last ? ofMonth.get({employment, first.serial()}, select) : select();
}

std::vector<TGlobalKPBuf> readCards(int employment, CardMonth first, CardMonth last) {
    std::vector<TGlobalKPBuf> cards = readCardHeaders(employment, first, last);
    if (cards.empty())
        return cards;
    std::map<int, CardPositions> byCard;
    const auto rows =
        selectRows(u"SELECT P.[X_I_KARTY], P.[X_N], P.[X_G], P.[X_S] FROM NKART_PR K WITH (NOLOCK) "
                   u"JOIN POZKART P WITH (NOLOCK) ON P.[X_I_KARTY]=K.[X_I] WHERE "_s +
                       cardsInRange,
                   rangeOfCards(employment, first, last));
    for (const TDataSet &row : rows)
        takePosition(byCard[row[u"X_I_KARTY"].AsInteger()], row);
    for (TGlobalKPBuf &card : cards)
        card.POZ = std::move(byCard[card.card]);
    return cards;
}
