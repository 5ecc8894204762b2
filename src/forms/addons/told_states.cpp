/*
 * Remembers, by control name, what an entry held before a window wrote its answer into it, and
 * puts that back later. The entry is compared with what was told: a part that still reads the same
 * gets its earlier value, and one that differs was written since and stays.
 */
#include "forms/addons/told_states.h"

ToldStates::State::State(const TControlInfo &entry)
    : parent(entry[TControlInfo::Parent]), place{entry[TControlInfo::L], entry[TControlInfo::T],
                                                 entry[TControlInfo::W], entry[TControlInfo::H]},
      enabled(entry[TControlInfo::Enabled]), visible(entry[TControlInfo::Visible]) {}

void ToldStates::keepPlace(const TControlInfo &entry) {
    // Changes what would come back, so that a place the add-on wants survives even if it equals
    // the one told.
    if (const auto change = told.find(entry[TControlInfo::Name]); change != told.end())
        change->second.first.place = State(entry).place;
}

void ToldStates::keepState(const TControlInfo &entry) {
    if (const auto change = told.find(entry[TControlInfo::Name]); change != told.end()) {
        const State now(entry);
        change->second.first.enabled = now.enabled;
        change->second.first.visible = now.visible;
    }
}

void ToldStates::takeBack(const ControlTable &table) {
    while (!told.empty()) {
        // A copy, because takeBack removes the node that holds the key. The erase below is for
        // names that the table no longer has; without it the loop wouldn't end.
        const QString name = told.begin()->first;
        if (const auto entry = table.find(name))
            takeBack(*entry);
        told.erase(name);
    }
}

void ToldStates::takeBack(const TControlInfo &entry) {
    const auto change = told.extract(entry[TControlInfo::Name]);
    if (!change)
        return;
    const auto &[before, after] = change.mapped();
    const State now(entry);
    if (now.parent == after.parent)
        entry.set(TControlInfo::Parent, before.parent);
    // The four numbers count as one: if one of them was changed, all stay.
    if (now.place == after.place) {
        entry.set(TControlInfo::L, before.place[0]);
        entry.set(TControlInfo::T, before.place[1]);
        entry.set(TControlInfo::W, before.place[2]);
        entry.set(TControlInfo::H, before.place[3]);
    }
    if (now.enabled == after.enabled)
        entry.set(TControlInfo::Enabled, before.enabled);
    if (now.visible == after.visible)
        entry.set(TControlInfo::Visible, before.visible);
}
