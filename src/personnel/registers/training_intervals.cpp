/*
 * Looks up for how many months a safety training holds, by kind, and derives the kind from a
 * contract's flags.
 */
#include "personnel/registers/training_intervals.h"

#include <iterator>

namespace {

struct TrainingInterval {
    int afterInitial, afterLater; // months
};

// By kind, from 1.
constexpr TrainingInterval trainingIntervals[] = {{6, 60}, {12, 36}, {12, 12}, {12, 60}, {12, 60}, {12, 72}};

} // namespace

std::optional<int> monthsToNextTraining(int safetyKind, bool initialTraining) {
    // Kind 0, a position without one, ends here too.
    if (safetyKind < 1 || safetyKind > std::ssize(trainingIntervals))
        return std::nullopt;
    // Kind 3, first training: entry 2, 12 months.
    const TrainingInterval &interval = trainingIntervals[safetyKind - 1];
    return initialTraining ? interval.afterInitial : interval.afterLater;
}

// That somebody manages shortens only the first interval.
int safetyKindOf(const ContractedWork &work, bool initialTraining) {
    // An office worker who manages gets 6 months first, then 72 as an office worker.
    if (initialTraining && work.managing)
        return SafetyKind::manager;
    if (!work.manual)
        return SafetyKind::officeWorker;
    return work.inSpecialConditions ? SafetyKind::labourerAtRisk : SafetyKind::labourer;
}
