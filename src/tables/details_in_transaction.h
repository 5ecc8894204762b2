#pragma once

#include <cstddef>

namespace rado {

// What was stored under new rows since then (DetailsOfEdit), and the steps that were left behind, go with a
// rollback. Their keys are given again, maybe to rows of another program.
struct DetailsSoFar {
    int noted = 0;
    size_t leftBehind = 0;
};
DetailsSoFar detailsSoFar();
void forgetDetailsSince(const DetailsSoFar &start);

} // namespace rado
