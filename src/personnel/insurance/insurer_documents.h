#pragma once

#include "personnel/insurance/registration_periods.h"

#include <vector>

// The current employee's registrations and deregistrations, in the order in which they took effect.
std::vector<ZusDocument> insurerDocuments();

inline const QString byOperationDate = QStringLiteral("DATA, RODZAJ, X_I");
