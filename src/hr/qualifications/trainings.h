#pragma once

#include "hr/administration_components.h"

// Trainings, who attends them, and which of them and of the health-and-safety courses a position requires.
class Trainings : public virtual AdministrationComponents {
public:
    Trainings();

    void FillRodzajSzkolenia(QStringList &R1, bool AddEmpty); // the names of all kinds, in the table's order
};
