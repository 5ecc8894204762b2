#pragma once

#include <optional>

// For how long the statutory safety training holds.

// RodzajBHP of a position, 0 for none. Kinds 4 and 5 have no counterpart in a contract.
namespace SafetyKind {
constexpr int manager = 1, labourer = 2, labourerAtRisk = 3, officeWorker = 6;
}

// None for an unknown kind.
std::optional<int> monthsToNextTraining(int safetyKind, bool initialTraining);

// What a contract says, where its position says nothing.
struct ContractedWork {
    bool managing = false, manual = false, inSpecialConditions = false;
};
int safetyKindOf(const ContractedWork &work, bool initialTraining);
