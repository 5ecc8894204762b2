#pragma once

#include "worktime/cards/contract_days.h"

#include <QString>

#include <optional>

// The name of a process that lists the employment and can't spare it on one of these days: fewer of its other
// people than it needs are free of leave, sickness and other absence. Planned leave counts as taken; leave by
// the hour takes nobody away.
std::optional<QString> understaffedProcess(int employment, WholeDays days);
