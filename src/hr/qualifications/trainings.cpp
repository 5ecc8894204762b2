#include "hr/qualifications/trainings.h"

Trainings::Trainings() {}
void Trainings::FillRodzajSzkolenia(QStringList &, bool) {}
