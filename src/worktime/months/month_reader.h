#pragma once

#include "worktime/cards/absence_overlay.h"
#include "worktime/cards/stored_cards.h"

// Writes one employment into the buffers of the previous months, step by step in this order.
class MonthReader final : public AbsenceOverlay {
public:
    // Writes only the days in own. A month that two employments share has a card of each.
    MonthReader(int employment, const OverlayRules &rules, bool keepsOvertime100, WholeDays own = {});

    static CardMonth oldestMonth();
    static WholeDays bufferedDays();

    static void markEmployment(std::span<const ContractTerms> contracts, WholeDays employed);
    void takeCards(std::span<const TGlobalKPBuf> cards);
    // Here come the absences.
    std::vector<int> monthsWithBlankDays() const; // the N of cards that lack some
    // The blank days of a month as the calendar planned them, but for those with planned absences.
    void workAsPlanned(int N);
    void finish(); // takes the work off absent days and computes the rows with formulas

private:
    Day dayAt(const DateParts &date) override;
    void clearWork(const DateParts &date) override;
    void takePartOfDay(const DateParts &date, const TGlobalKUBuf &leave) override;
    void leaveBlank(const DateParts &date) override;
    void noteSickness(const DateParts &date, const TGlobalKZBuf &sickness) override;

    void clearDay(int day, int N) const;
    bool isBlank(int day, int N) const; // employed, and nothing recorded

    int employment;
    bool keepsOvertime100;
    WholeDays own;
    std::map<int, int> cardKeys; // by N
    std::vector<int> dailyCards; // the N of those that have more than totals
};
