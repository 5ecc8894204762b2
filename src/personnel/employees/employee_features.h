#pragma once

#include "personnel/personnel_components.h"

// The features that a firm has defined for its employees. The personal data hold them in twenty slots, each a
// feature and the value chosen for it.
class EmployeeFeatures : public virtual PersonnelComponents {
public:
    int OdczytajWarCechy(int I_Cechy) const; // 0 for a feature that is in no slot

    // Lays the slots out by today's definitions and keeps the values. Of more than twenty features the first
    // twenty are stored, and then it fails.
    void SetCechyItems();

private:
    TField &featureIn(int slot) const;
    TField &valueIn(int slot) const;
    int slotsInUse() const;
    void layOutSlots(const std::vector<int> &features);
};
