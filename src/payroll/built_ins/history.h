#pragma once

#include "payroll/sums/position_sums.h"

#include <optional>

struct BuiltInCall;

// What a call of dskl or one of its kin asks for; nothing when its range ends before January.
std::optional<StoredSum> storedSumOf(const BuiltInCall &call);
