#pragma once

#include "payroll/sums/position_sums.h"

class ChosenComponents;

// Leave pay counts some components of earlier months as they would be paid today: by today's formulas, from
// today's data of the employee, for the days of then.
class CurrentRates : public virtual PositionSums {
public:
    // Adjustment lists add nothing: what they adjust is computed anew on its own list.
    Money pzlstSumaSklWgKoduIKartotekiIAktStawek(Condition, int ILista, int IZatrudnienie, Days months,
                                                 ssklOps mode);

    void forgetStoredPositions() override;

private:
    // None when the list has no such component.
    std::optional<Money> sumAtCurrentRates(const StoredPosition &position, const ChosenComponents &chosen);

    // By position, and by the days whose rates count.
    std::map<std::tuple<int, TDateTime, TDateTime>, std::vector<StoredValues::Component>> recomputed;
};
