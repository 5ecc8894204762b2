#pragma once

#include "payroll/positions/components_beside.h"

#include <span>
#include <vector>

struct ComponentDefinition;
struct ListDefinition;

// Days of an absence that lower pay: of a benefit card, or of a leave.
struct LoweringDays {
    int key = 0, kind = 0; // in their register
    TDateTime last = 0;
    int days = 0;
    int settledBy = 0; // the position after which no pay is left to lower; 0: none
    int paidBy = 0;    // a leave is counted by whoever pays it
    bool neverWait = false;
};

struct AbsenceRegister {
    std::optional<std::vector<int>> AbsencesOfPosition::*counted;
    bool daysAreStored;           // how many of them a position has counted
    const bool *areOfEngagements; // the firm's setting
    bool (*lowers)(const ComponentDefinition &component, int kind);
    // Such lists alone lower their pay by those days.
    bool (*isCountedOn)(const ListDefinition &definition, int kind);

    static const AbsenceRegister benefits, leave;
};

// Which pay the days of absences have lowered already. They lower each component once, on whatever lists it
// stands: the pay of their month, and when they are entered too late for some of that, the same pay of a
// later month.
//
// An absence names only the position that settled it. The others store whose days they have counted.
class LoweredPay {
public:
    // The position for which all this is asked. The others are those beside it.
    struct Asking {
        int position = 0, definition = 0; // of its list
        TDateTime from = 0, to = 0;       // the wage period
        // Whose days it had counted when it was last computed; none when it didn't store them.
        std::optional<std::vector<int>> countedBefore;

        bool hasCounted(int absence) const;
    };
    LoweredPay(const AbsenceRegister &absences, std::span<const LoweringDays> all,
               std::vector<PositionBeside> others, Asking asking);
    // Of a position that is being computed. What became of the days that concern it may stand with positions
    // of other months: they came late, or were caught up before this position was made.
    static LoweredPay before(const TSourceData &computed, int definition, const AbsenceRegister &absences,
                             std::span<const LoweringDays> all, std::span<const LoweringDays> concerning,
                             int corrected = 0);

    // What has settled the days leaves none of them to this position.
    bool isSettled(const LoweringDays &days) const;
    bool isToLower(const LoweringDays &days, int component) const;
    // Another position of the period counts these days as the month's.
    bool isCountedBeside(const LoweringDays &days) const;
    // Some pay has still to be lowered by them, also when this position lowers those components: nobody may
    // settle them yet.
    bool isAwaited(const LoweringDays &days, std::span<const int> loweredNow) const;
    // Who settles them when the position that did is gone; 0: nobody.
    int heirOf(const LoweringDays &days) const;
    // When this position was last computed; also when it didn't store that.
    bool hadCounted(const LoweringDays &days) const {
        return !asking.countedBefore || asking.hasCounted(days.key);
    }

private:
    struct Other {
        PositionBeside paid;
        std::vector<int> counted; // whose days

        bool hasCounted(const LoweringDays &days) const;
        bool hasLowered(const LoweringDays &days, int component) const;
        bool hasPaidWithout(const LoweringDays &days) const; // their month
    };
    std::vector<int> countedBy(const PositionBeside &position, std::span<const LoweringDays> all) const;
    bool hasPerhapsCounted(const PositionBeside &position, const LoweringDays &days) const;
    bool isLoweredBy(int component, const LoweringDays &days) const;
    bool isCountedOn(int definition, const LoweringDays &days) const;
    bool isOfPeriod(const LoweringDays &days) const { return days.last >= asking.from; }
    bool isOfPeriod(const Other &other) const;
    bool hasLowered(const LoweringDays &days, int component) const;
    const Other *positionWith(int key) const;

    const AbsenceRegister &absences;
    Asking asking;
    std::vector<Other> others;
};
