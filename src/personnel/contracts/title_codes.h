#pragma once

#include <QString>

// The code of a title of insurance has six digits: four of the title, one of the right to a pension and one
// of the degree of disability.

QString titleOfWorker(int workerKind); // the first four

// The last two, from the codes of our registers. The insurer counts both the other way round.
QString titleEnding(int pensionRight, int disabilityDegree);
