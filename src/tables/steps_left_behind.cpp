#include "tables/steps_left_behind.h"

#include "foundation/main_var.h"
#include "foundation/sql_helpers.h"
#include "platform/ado/ado_connection.h"
#include "platform/system/exception.h"

#include <QScopedValueRollback>

#include <algorithm>
#include <array>

namespace {

bool isInTransaction() {
    return std::ranges::any_of(std::array{false, true}, [](bool Bin) {
        const TADOConnection *connection = sqlConnection(Bin);
        return connection && connection->InTransaction();
    });
}

} // namespace

bool rado::succeeds(const std::function<void()> &step) {
    const QScopedValueRollback reason(MainVar::mainLastError);
    try {
        step();
        return true;
    } catch (const Exception &) {
        return false;
    }
}

void StepsLeftBehind::run(const std::function<void()> &step) {
    if (!rado::succeeds(step))
        steps.push_back(step);
}

// Not in a transaction, whose rollback would undo them.
void StepsLeftBehind::tryAgain() {
    if (steps.empty() || !MainVar::mainBinConnection || isInTransaction())
        return;
    auto due = std::exchange(steps, {}); // one may change rows itself, and come here again
    while (!due.empty() && rado::succeeds(due.back()))
        due.pop_back();
    steps.insert(steps.begin(), due.begin(), due.end());
}

void StepsLeftBehind::forget() {
    tryAgain();
    steps.clear();
}

void StepsLeftBehind::forgetSince(size_t earlier) { steps.resize(std::min(earlier, steps.size())); }
