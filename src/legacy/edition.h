#pragma once

#include "foundation/edition.h"

// The edition of the earlier product line, libDADEve.so. Its rules stand in this folder.
extern const Edition earlierEdition;
