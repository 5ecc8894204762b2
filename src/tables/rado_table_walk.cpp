// A host's walk over the rows. The rules move a table as it is sorted now.

#include "tables/rado_table.h"
#include "tables/walk_order.h"

#include <QScopedValueRollback>

WalkOrder *RADOTable::hostsWalk() {
    const ado::Recordset *rows = Recordset();
    if (!rows || !rows->canTakeRows() || rows->row() < 0)
        return nullptr;
    if (walk && (walk->leadsOn(*rows) || walk->returnsToDeleted(*rows)))
        return walk.get();
    const int reached = int(Eof()) - int(Bof());
    if (leftWalk && !leftWalk->isInterrupted && leftWalk->leadsOn(*rows)) {
        walk = std::move(leftWalk);
        walk->reached = reached;
        return walk.get();
    }
    if (walk && walk->isBegun && (!leftWalk || leftWalk->isInterrupted))
        leftWalk = std::move(walk);
    walk = std::make_unique<WalkOrder>(*this, *rows, reached,
                                       follower ? follower->marks() : RowFollower::Marks());
    return walk.get();
}

void RADOTable::forgetWalk() {
    walk.reset();
    leftWalk.reset();
}

void RADOTable::BeginWalk() {
    if (walk && walk->isUnderWay()) {
        leftWalk = std::move(walk);
        leftWalk->isInterrupted = true;
    } else if (leftWalk && !leftWalk->isInterrupted) {
        leftWalk.reset();
    }
    walk.reset();
    if (WalkOrder *begun = hostsWalk())
        begun->isBegun = true;
}

void RADOTable::NoteWalk() {
    const ado::Recordset *rows = Recordset();
    if (rows && walk && leftWalk && leftWalk->goesOnAfterAnother(*walk, *rows)) {
        walk = std::move(leftWalk);
        walk->isInterrupted = false;
    }
    hostsWalk();
}

void RADOTable::GoOnWalking(int Direction) {
    const QScopedValueRollback byHost(hostMovesAt, RulesAtWork);
    const bool moved = MoveBy(Direction) != 0;
    const ado::Recordset *rows = heldRows();
    if (!walk || !rows)
        return;
    walk->isBegun = true;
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
    if (IsOnChosenRow()) // so its details have not moved either
        return;
    constexpr int deepest = 10; // a table that users linked to itself has no end
    if (!hasBeenWalkedOver())   // then it has not moved from there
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
    if (leftWalk && !leftWalk->isInterrupted)
        leftWalk.reset();
    return hosts->step(*heldRows(), direction,
                       [&](qint64 key) { return !follower || follower->wroteSince(hosts->since, key); });
}

void RADOTable::GoOnAfterDelete(const Variant &Key) {
    if (leftWalk && leftWalk->isInterrupted)
        leftWalk.reset();
    ado::Recordset &rows = *Recordset();
    if (!walk || !Key.holds<qint64>() || !walk->ledFrom(Key.toInt64(), rows) || rows.row() < 0)
        return;
    const auto now = rows.currentKey();
    walk->stepFromDeleted(rows, Key.toInt64());
    if (rows.currentKey() == now)
        return;
    Resync();
    DoAfterScroll();
}
