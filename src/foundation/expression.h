#pragma once

#include <QString>

#include <functional>

// Short formulas that users write: "[1] * [2] > 100 ? 10 : 20 {a note}". The caller answers the references
// "[n]" and the functions ("staz(3)"). Nothing is ever reported: whatever can't be evaluated gives 0.
using ReferenceCallback = std::function<double(int reference)>;
using FunctionCallback = std::function<double(int kind, int argument)>;

// The whole formula: drops one comment, resolves up to two conditions, computes the rest.
double Analyze(QString text, const ReferenceCallback &reference, const FunctionCallback &function);

// One expression without comment and conditions.
double Compile(const QString &expression, const ReferenceCallback &reference,
               const FunctionCallback &function);

// While a function callback runs: the name behind "sf_" in the formula; empty for every other function.
extern QString calledSqlFunction;
