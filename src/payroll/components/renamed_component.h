#pragma once

#include <QString>

// Formulas know a component by its number, but the templates of papers by its name. To be called in
// allOrNothing.
void followNewComponentName(const QString &former, const QString &name, bool common);
