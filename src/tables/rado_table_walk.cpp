// A host's walk over the rows. The rules move a table as it is sorted now.

#include "tables/rado_table.h"
#include "tables/walk_order.h"

#include <QScopedValueRollback>

// Null without rows that can be walked or without a current row. The current walk is kept while it
// leads on from the present rows or has lost its row there. Otherwise an earlier walk is looked
// for, unless beginsAnew, and only without a current one is a walk added, starting from the rows
// as they stand.
WalkOrder *RADOTable::hostsWalk(bool beginsAnew) {
    const ado::Recordset *rows = Recordset();
    if (!rows || !rows->canTakeRows() || rows->row() < 0)
        return nullptr;
    if (WalkOrder *walk = walks->current;
        walk && (walk->leadsOn(*rows) || walk->hasLostRow(*rows)))
        return walk;
    // 1 at the end, -1 at the beginning, 0 between them, the same signs as a direction, so that
    // the two can be compared.
    const int reached = int(Eof()) - int(Bof());
    if (!beginsAnew)
        walks->comeBack(*rows);
    if (walks->current)
        walks->current->reached = reached;
    else
        walks->current = &walks->all.emplace_back(*this, *rows, reached,
                                                  follower ? follower->marks() : RowFollower::Marks());
    return walks->current;
}

void RADOTable::BeginWalk() {
    walks->leave();
    if (WalkOrder *begun = hostsWalk(true))
        begun->isBegun = true;
}

void RADOTable::NoteWalk() {
    if (const ado::Recordset *rows = Recordset())
        walks->comeBack(*rows);
    if (WalkOrder *hosts = hostsWalk())
        hosts->reached = 0; // though a loop may have ended here
    if (const Variant found = currentKey(); found.holds<qint64>())
        for (WalkOrder &walk : walks->all)
            walk.meetFound(found.toInt64());
}

// While hostMovesAt equals RulesAtWork, step and hasEnded go by the host's walk, else by the
// query's own order. The rollback restores the former value however MoveBy ends.
void RADOTable::GoOnWalking(int Direction) {
    const QScopedValueRollback byHost(hostMovesAt, RulesAtWork);
    const bool moved = MoveBy(Direction) != 0;
    const ado::Recordset *rows = heldRows();
    // Asked for only after the move, as step may have made another walk the current one.
    WalkOrder *walk = walks->current;
    if (!walk || !rows)
        return;
    if (moved) {
        walk->reached = 0;
        NoteChosenRow();
    } else {
        walk->endAt(*rows, Direction);
        // With no chosen row, hasBeenWalkedOver can tell that this row was left behind by a
        // finished loop.
        chosenRow = {};
    }
}

bool RADOTable::hasBeenWalkedOver() const {
    const ado::Recordset *rows = heldRows();
    return walks->current && rows && walks->current->hasEndedOn(*rows) && chosenRow.isNull();
}

// Direction is 1 or -1, like the noted end: a walk that reached 1 has ended forwards, not
// backwards. A walk that stands as noted answers at once. Otherwise hostsWalk finds one, and
// without that Eof or Bof decides.
bool RADOTable::HasWalkEnded(int Direction) {
    if (const ado::Recordset *rows = Recordset();
        rows && walks->current && walks->current->standsAsNoted(*rows))
        return walks->current->reached == Direction;
    const WalkOrder *hosts = IsEmpty() ? nullptr : hostsWalk();
    return hosts ? hosts->reached == Direction : Direction > 0 ? Eof() : Bof();
}

void RADOTable::NoteChosenRow() {
    if (RADOTable *master = MasterTable())
        master->NoteChosenRow(); // whoever goes on below a row means it, too

    if (IsOnChosenRow()) // so its details have not moved either
        return;
    if (!hasBeenWalkedOver()) // then it has not moved from there
        forgetChosenRows();
    chosenRow = currentKey();
}

void RADOTable::forgetChosenRows() {
    chosenRow = {};
    for (const TMasterDetail &entry : MasterDetail)
        entry.DTable->forgetChosenRows();
}

bool RADOTable::hasEnded(int direction) {
    const WalkOrder *hosts = hostMovesAt == RulesAtWork ? hostsWalk() : nullptr;
    // A noted end counts only while the rows still stand where it was noted.
    return hosts ? hosts->reached == direction && hosts->standsAsNoted(*heldRows())
                 : TADOQuery::hasEnded(direction);
}

bool RADOTable::step(int direction) {
    WalkOrder *hosts = hostMovesAt == RulesAtWork ? hostsWalk() : nullptr;
    if (!hosts)
        return TADOQuery::step(direction);
    // Without a follower nothing is known of the writes, so every row counts as written since the
    // walk began.
    return hosts->step(*heldRows(), direction,
                       [&](qint64 key) { return !follower || follower->wroteSince(hosts->since, key); });
}

void RADOTable::GoOnAfterDelete(const Variant &Key) {
    ado::Recordset &rows = *Recordset();
    WalkOrder *walk = walks->current;
    if (walk && rows.row() < 0) // no row is left to go on to
        walk->reached = 1;
    if (!walk || !Key.holds<qint64>() || !walk->ledFrom(Key.toInt64(), rows) || rows.row() < 0)
        return;
    // The key before the step shows whether it led elsewhere. If not, there is no move to report,
    // and Resync and DoAfterScroll are left out.
    const auto now = rows.currentKey();
    walk->stepFromDeleted(rows, Key.toInt64());
    if (rows.currentKey() == now)
        return;
    Resync();
    DoAfterScroll();
}
