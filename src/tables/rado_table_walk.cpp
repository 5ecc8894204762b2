// A host's walk over the rows. The rules move a table as it is sorted now.

#include "tables/rado_table.h"
#include "tables/walk_order.h"

#include <QScopedValueRollback>

void RADOTable::BeginWalk(void (RADOTable::*ToEnd)()) {
    (this->*ToEnd)();
    walkOrder.reset(); // not before: leaving the row may have posted it
}

void RADOTable::GoOnWalking(int Direction) {
    const QScopedValueRollback byHost(hostMovesAt, RulesAtWork);
    MoveBy(Direction);
}

bool RADOTable::step(int direction) {
    if (walkOrder && hostMovesAt == RulesAtWork) {
        ado::Recordset &rows = *heldRows();
        if (walkOrder->leadsOn(currentKeyOf(rows), rows, CFilter))
            return walkOrder->step(rows, direction);
        walkOrder.reset();
    }
    return TADOQuery::step(direction);
}

void RADOTable::GoOnAfterDelete(const Variant &Key) {
    ado::Recordset &rows = *Recordset();
    if (!walkOrder || !Key.holds<qint64>() || !walkOrder->leadsOn(Key.toInt64(), rows, CFilter))
        return;
    const auto now = currentKeyOf(rows);
    if ((!walkOrder->step(rows, 1) && !walkOrder->step(rows, -1)) || currentKeyOf(rows) == now)
        return;
    Resync();
    DoAfterScroll();
}

// Before a row is written. While the client filter is away the order is known from the post that failed.
void RADOTable::noteWalkOrder() {
    const ado::Recordset *rows = heldRows();
    if (State() != TDataSetState::Edit || ChangedByRule || ongoing.liftedFilter || !rows->canTakeRows() ||
        rows->sort().isEmpty())
        return;
    if (!walkOrder || !walkOrder->leadsOn(currentKeyOf(*rows), *rows, CFilter))
        walkOrder = std::make_unique<WalkOrder>(*rows, CFilter);
}
