#pragma once

#include <QString>

// A component without a formula for its given value takes it from its main formula, when that calls for a
// seniority rate or for the piecework of one kind: the text of that call. Empty when there is none.
QString givenValueCall(const QString &mainFormula);
