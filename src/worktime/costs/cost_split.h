#pragma once

#include "foundation/dates/calendar_dates.h"
#include "platform/system/money.h"
#include "worktime/cards/day_values.h"
#include "worktime/costs/cost_codes.h"

#include <vector>

// The split of a position's amounts over cost places. Nothing is rounded and no remainder is moved.

// Where a cost is booked. Members that the firm's settings leave out of the key are 0.
struct CostPlace {
    int I_DZIALU = 0, I_ZLEC = 0;
    int I_ODDZIALU = 0, I_ZESPOLU = 0, I_JEDNOSTKI = 0;
    int I_PROJ_1 = 0, I_PROJ_2 = 0, I_PROJ_3 = 0;
    int I_PRACODAWCY = 0;

    friend bool operator==(const CostPlace &, const CostPlace &) = default;
};

// A line of the split.
struct TKoszt {
    CostPlace place;
    int RODZAJ = 0; // X_I of the kind
    double KWOTA = 0;
};
using TKosztArray = std::vector<TKoszt>;

// A row of KOSZTY that meets the period of the list.
struct CostRecord {
    CostPlace place;
    DateRange days; // that it has in common with the list
    int X_I_KARTY = 0, X_I_AKORDU = 0, X_I_UZ = 0, X_I_UD = 0;
    NumberedFromOne<int, mostCostKinds> GP;
    NumberedFromOne<Money, mostCostKinds> KWOTA;
    NumberedFromOne<double, mostCostKinds> PROCENT;
};

// What a split asks about its position; each only when a method needs it.
class CostSources {
public:
    virtual const std::vector<CostRecord> &records() = 0;
    virtual CostPlace fixedPlace(int kindNumber) = 0;
    virtual bool isPaidHere(const CostRecord &record) = 0; // and not on another position
    virtual bool isCountedCardDay(const CostRecord &record) = 0;
    virtual int daysOfType(int type, const DateRange &days) = 0;
    virtual std::vector<int> cardRowsOfKind(int kindNumber) = 0;
    virtual double hoursOfCardRow(int row, const DateRange &days) = 0;
    virtual double nominalHours(const DateRange &days) = 0; // inside the employment

protected:
    ~CostSources() = default;
};

struct AmountOfKind {
    const CostKind *kind;
    Money value;
};

// The lines, in the order in which they first got something.
TKosztArray splitCosts(const std::vector<AmountOfKind> &amounts, CostSources &sources);
