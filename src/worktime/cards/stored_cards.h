#pragma once

#include "worktime/cards/card_month.h"
#include "worktime/cards/day_values.h"

#include <map>
#include <memory>
#include <vector>

class TADOQuery;
class TDataSet;

// Work cards as they lie in the database.

// A row of a card, or a kind of its actual time.
struct TGlobalPozKPBuf {
    TMs G;
    qint32 S = 0; // the month's total; it need not be the sum of the days
    friend bool operator==(const TGlobalPozKPBuf &, const TGlobalPozKPBuf &) = default;
};
using CardPositions = std::map<int, TGlobalPozKPBuf>; // by X_N; one that is empty is not stored

const TGlobalPozKPBuf &positionAt(const CardPositions &positions, int number); // zeros when it is missing
CardPositions readCardPositions(int card);

struct TGlobalKPBuf {
    int card = 0;
    CardMonth month;
    bool KOREKTA = false; // a correction card: its positions have totals only
    TMs NDP, NGPK, NGP, DP;
    CardPositions POZ;
    qint32 ZAPL_50 = 0, ZAPL_100 = 0;

    static TGlobalKPBuf inRow(const TDataSet &row); // of NKART_PR, without the positions
};

// Such columns of the month's card of the current employment.
std::unique_ptr<TADOQuery> selectCard(const QString &columns, CardMonth month);

// Of an employment, in the order of their months; of two for one month the older.
std::vector<TGlobalKPBuf> readCardHeaders(int employment, CardMonth first = {1, 1},
                                          CardMonth last = {9999, 12});
std::vector<TGlobalKPBuf> readCards(int employment, CardMonth first = {1, 1}, CardMonth last = {9999, 12});
