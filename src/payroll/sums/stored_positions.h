#pragma once

#include "payroll/pay_list_components.h"
#include "payroll/sums/position_selection.h"
#include "payroll/sums/stored_position.h"

#include <map>
#include <memory>
#include <span>
#include <unordered_map>

// The values that a position has stored.
struct StoredValues {
    struct Component {
        int id = 0;
        bool isColumn = false; // of the list: what was removed from it stays stored
        Money WZ, WW, NOM;     // given, computed, nominal
    };
    std::vector<Component> components;         // in the order of their slots
    std::vector<std::pair<int, Money>> fields; // by id

    const Component *column(int id) const; // the first of them; none when the list lacks the component
    Money field(int id) const;             // 0 when the position lacks it
};

// Reads positions of other lists past the table components, with one statement for the employee's positions
// in a span of time. What was read is kept while a position is being computed.
class StoredPositions : public virtual PayListComponents {
public:
    // To be called when a computation begins, and after each post or delete of a position.
    virtual void forgetStoredPositions();

    // For a rule outside a computation that takes many sums: while it holds what this gives, the employments'
    // positions of those days are read once.
    [[nodiscard]] std::shared_ptr<void> keepPositions(std::span<const int> employments, const DayRange &days);

protected:
    void beginSum(); // outside a computation, each sum reads afresh

    // Rows stay as they are for as long as somebody holds them: a sum may set off others.
    using Rows = std::vector<std::shared_ptr<const StoredPosition>>;
    Rows storedPositions(const PositionSelection &selection);
    void readAhead(int employee, const DayRange &days) { rowsOf({true, employee}, days); }
    std::shared_ptr<const StoredValues> valuesOf(const StoredPosition &position);
    std::unordered_map<int, std::shared_ptr<const StoredValues>> keptValues; // by position

private:
    struct Owner {
        bool isEmployee = false; // else an employment
        int id = 0;
        friend auto operator<=>(const Owner &, const Owner &) = default;
    };
    struct Read {
        DayRange days; // all positions are here whose list has one of its dates, or its wage period, in them
        Rows rows;
    };
    Rows read(Owner owner, const DayRange &days);
    const Rows &rowsOf(Owner owner, const DayRange &days);

    std::weak_ptr<void> keeping;
    std::map<Owner, Read> keptPositions;
};
