/*
 * Splits the amounts of a position over cost places, each by the method of its kind, into one line
 * per kind and place. splitCosts runs an AmountSplitter for each amount on the same array. Most
 * methods turn the records into weights and spread the value by them, with add merging the shares.
 * Proportional amounts enlarge the lines already there instead, so they depend on the order of
 * work. A method that finds nothing to go by leaves no line.
 */
#include "worktime/costs/cost_split.h"

#include <algorithm>

namespace {

// Points into the vector that records() returned, so that vector must stay unchanged while the
// weights are in use.
struct CostWeight {
    const CostRecord *record;
    long double weight;
};
using CostWeights = std::vector<CostWeight>;

long double totalOf(const CostWeights &weights) {
    long double total = 0;
    for (const CostWeight &each : weights)
        total += each.weight;
    return total;
}

// Adds one amount to the lines.
class AmountSplitter {
public:
    AmountSplitter(TKosztArray &lines, CostSources &sources, const AmountOfKind &amount)
        : lines(lines), sources(sources), kind(*amount.kind),
          value(static_cast<long double>(amount.value.tenThousandths()) / Money::scale) {}

    void split() {
        switch (kind.method) {
        case CostMethod::fixedKey:
            return add(sources.fixedPlace(kind.NR), value);
        case CostMethod::byMinutes:
            return byMinutes();
        case CostMethod::byAmounts:
            return byAmounts();
        case CostMethod::byPercent:
            return byPercent();
        case CostMethod::proportional:
            return proportionally();
        case CostMethod::byOrderDays:
            return byOrderDays();
        case CostMethod::byPeriodHours:
            return byPeriodHours();
        }
    }

private:
    // Lines are told apart by X_I of the kind, while the records' arrays are indexed by its NR.
    // Repeated shares for one kind and place add up in one line.
    void add(const CostPlace &place, long double share) {
        const auto line = std::ranges::find_if(
            lines, [&](const TKoszt &each) { return each.RODZAJ == kind.X_I && each.place == place; });
        if (line == lines.end())
            lines.push_back({place, kind.X_I, double(share)});
        else
            line->KWOTA = double(line->KWOTA + share);
    }

    void spread(const CostWeights &weights, long double total) {
        for (const auto &[record, weight] : weights)
            add(record->place, weight * value / total);
    }

    void spreadOrEvenlyOverCardDays(CostWeights weights) {
        // Minutes and days are whole numbers, so a sum below 1 leaves nothing to weigh by. Each
        // card day left then weighs 1: 90 over three of them gives 30 each. Without card days
        // nothing is booked.
        if (totalOf(weights) < 1) {
            std::erase_if(weights, [](const CostWeight &each) { return each.record->X_I_KARTY == 0; });
            for (CostWeight &each : weights)
                each.weight = 1;
        }
        spread(weights, totalOf(weights));
    }

    void byMinutes() {
        CostWeights weights;
        for (const CostRecord &record : sources.records())
            if (record.X_I_KARTY == 0 || sources.isCountedCardDay(record))
                weights.push_back({&record, double(record.GP[kind.NR])});
        spreadOrEvenlyOverCardDays(weights);
    }

    // Books the records' own amounts as entered; the value of the split amount plays no part, so
    // the lines need not add up to it.
    void byAmounts() {
        for (const CostRecord &record : sources.records())
            if (sources.isPaidHere(record))
                add(record.place, record.KWOTA[kind.NR].toDouble());
    }

    // The percentages count against their own sum: 30 and 30 are a half each.
    void byPercent() {
        CostWeights weights;
        for (const CostRecord &record : sources.records())
            weights.push_back({&record, record.PROCENT[kind.NR]});
        const long double total = totalOf(weights);
        // The 100 keeps the division defined when all percentages are 0; the records then get
        // lines of 0.
        spread(weights, total != 0 ? total : 100);
    }

    void proportionally() {
        // The sum covers lines of all kinds and is taken before any grows: 60 and 40 with a value
        // of 10 become 66 and 44. A second proportional amount starts from the enlarged lines.
        double sum = 0;
        for (const TKoszt &line : lines)
            sum += line.KWOTA;
        if (sum <= 0)
            return;
        for (TKoszt &line : lines)
            line.KWOTA = double(line.KWOTA + value * (line.KWOTA / sum));
    }

    void byOrderDays() {
        CostWeights weights;
        for (const CostRecord &record : sources.records())
            if (sources.isCountedCardDay(record))
                weights.push_back({&record, double(sources.daysOfType(kind.TYP_DNI, record.days))});
        spreadOrEvenlyOverCardDays(weights);
    }

    // By the card rows that are bound to the kind; without any, by nominal time.
    void byPeriodHours() {
        const std::vector<int> cardRows = sources.cardRowsOfKind(kind.NR);
        CostWeights weights;
        // A record gets one weight per card row; add brings its shares together again.
        for (const int row : cardRows)
            for (const CostRecord &record : sources.records())
                weights.push_back({&record, sources.hoursOfCardRow(row, record.days)});
        // Only the lack of bound rows leads to nominal time. Bound rows whose hours are all 0
        // leave the amount without a line.
        if (cardRows.empty())
            for (const CostRecord &record : sources.records())
                weights.push_back({&record, sources.nominalHours(record.days)});
        const long double total = totalOf(weights);
        std::erase_if(weights, [](const CostWeight &each) { return each.weight <= 0; });
        if (total > 0)
            spread(weights, total);
    }

    TKosztArray &lines;
    CostSources &sources;
    const CostKind &kind;
    const long double value;
};

} // namespace

TKosztArray splitCosts(const std::vector<AmountOfKind> &amounts, CostSources &sources) {
    TKosztArray arrKoszty;
    // Proportional amounts come last, as they follow what all the others gave.
    for (const bool proportional : {false, true})
        for (const AmountOfKind &amount : amounts)
            if ((amount.kind->method == CostMethod::proportional) == proportional)
                AmountSplitter(arrKoszty, sources, amount).split();
    return arrKoszty;
}
