// A host's walk over the rows. The rules move a table as it is sorted now.

#include "tables/rado_table.h"
#include "tables/walk_order.h"

#include <QScopedValueRollback>

WalkOrder *RADOTable::hostsWalk() {
    const ado::Recordset *rows = Recordset();
    if (!rows || !rows->canTakeRows() || rows->row() < 0)
        return nullptr;
    if (walk && (walk->leadsOn(*rows) || walk->returnsToDeleted(*rows) || walk->hasLostRow(*rows)))
        return walk.get();
    const int reached = int(Eof()) - int(Bof());
    WalkOrder::comeBack(walk, leftWalk, *rows);
    if (walk) {
        walk->reached = reached;
        return walk.get();
    }
    walk = std::make_unique<WalkOrder>(*this, *rows, reached,
                                       follower ? follower->marks() : RowFollower::Marks());
    walk->lieWithin(std::move(leftWalk));
    return walk.get();
}

void RADOTable::forgetWalk() {
    walk.reset();
    leftWalk.reset();
}

void RADOTable::BeginWalk() {
    WalkOrder::leave(walk, leftWalk);
    auto around = std::move(leftWalk);
    if (WalkOrder *begun = hostsWalk()) {
        begun->isBegun = true;
        begun->lieWithin(std::move(around));
    } else {
        leftWalk = std::move(around);
    }
}

void RADOTable::NoteWalk() {
    if (const ado::Recordset *rows = Recordset())
        WalkOrder::comeBack(walk, leftWalk, *rows);
    if (WalkOrder *hosts = hostsWalk())
        hosts->reached = 0; // though a loop may have ended here
    const Variant found = currentKey();
    for (WalkOrder *order : {walk.get(), leftWalk.get()})
        if (order && found.holds<qint64>())
            order->meetFound(found.toInt64());
}

void RADOTable::GoOnWalking(int Direction) {
    const QScopedValueRollback byHost(hostMovesAt, RulesAtWork);
    const bool moved = MoveBy(Direction) != 0;
    const ado::Recordset *rows = heldRows();
    if (!walk || !rows)
        return;
    if (moved) {
        walk->reached = 0;
        NoteChosenRow();
    } else {
        walk->endAt(*rows, Direction);
        chosenRow = {};
    }
}

bool RADOTable::hasBeenWalkedOver() const {
    const ado::Recordset *rows = heldRows();
    return walk && rows && walk->hasEndedOn(*rows) && chosenRow.isNull();
}

bool RADOTable::HasWalkEnded(int Direction) {
    if (const ado::Recordset *rows = Recordset(); rows && walk && walk->standsAsNoted(*rows))
        return walk->reached == Direction;
    const WalkOrder *hosts = IsEmpty() ? nullptr : hostsWalk();
    return hosts ? hosts->reached == Direction : Direction > 0 ? Eof() : Bof();
}

void RADOTable::NoteChosenRow() {
    constexpr int deepest = 10; // a table that users linked to itself has no end
    static int below = 0;
    const QScopedValueRollback further(below, below + 1);
    if (RADOTable *master = MasterTable(); master && below < deepest)
        master->NoteChosenRow(); // whoever goes on below a row means it, too

    if (IsOnChosenRow()) // so its details have not moved either
        return;
    if (!hasBeenWalkedOver()) // then it has not moved from there
        forgetChosenRowsBelow(deepest);
    chosenRow = currentKey();
}

void RADOTable::forgetChosenRowsBelow(int depth) {
    chosenRow = {};
    for (const TMasterDetail &entry : MasterDetail)
        if (depth > 0)
            entry.DTable->forgetChosenRowsBelow(depth - 1);
}

bool RADOTable::hasEnded(int direction) {
    const WalkOrder *hosts = hostMovesAt == RulesAtWork ? hostsWalk() : nullptr;
    return hosts ? hosts->reached == direction && hosts->standsAsNoted(*heldRows())
                 : TADOQuery::hasEnded(direction);
}

bool RADOTable::step(int direction) {
    WalkOrder *hosts = hostMovesAt == RulesAtWork ? hostsWalk() : nullptr;
    if (!hosts)
        return TADOQuery::step(direction);
    hosts->endWithin(leftWalk);
    return hosts->step(*heldRows(), direction,
                       [&](qint64 key) { return !follower || follower->wroteSince(hosts->since, key); });
}

void RADOTable::GoOnAfterDelete(const Variant &Key) {
    ado::Recordset &rows = *Recordset();
    if (walk && rows.row() < 0) // no row is left to go on to
        walk->reached = 1;
    if (!walk || !Key.holds<qint64>() || !walk->ledFrom(Key.toInt64(), rows) || rows.row() < 0)
        return;
    const auto now = rows.currentKey();
    walk->stepFromDeleted(rows, Key.toInt64());
    if (rows.currentKey() == now)
        return;
    Resync();
    DoAfterScroll();
}
