#pragma once

#include "worktime/cards/absence_overlay.h"
#include "worktime/cards/stored_cards.h"

// Writes one employment into the buffers of the previous months, step by step in this order.
class MonthReader final : public AbsenceOverlay {
public:
    MonthReader(int employment, const OverlayRules &rules, bool keepsOvertime100);

    static CardMonth oldestMonth();
    static WholeDays bufferedDays();

    static void markEmployment(std::span<const ContractTerms> contracts, WholeDays employed);
    // A month that two employments share has a card of each: each gives only the days that are its own.
    void takeCards(std::span<const TGlobalKPBuf> cards, WholeDays own = {});
    // Here come the absences.
    void finish(WholeDays own = {}); // takes the work off absent days and computes the rows with formulas

private:
    Day dayAt(const DateParts &date) override;
    void clearWork(const DateParts &date) override;
    void takePartOfDay(const DateParts &date, const TGlobalKUBuf &leave) override;
    void noteSickness(const DateParts &date, const TGlobalKZBuf &sickness) override;

    void clearDay(int day, int N) const;

    int employment;
    bool keepsOvertime100;
    std::map<int, int> cardKeys; // by N
};
