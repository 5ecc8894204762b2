#pragma once

class RADOTable;

// A register opens on a row of its own accord. Where that matters, only a row counts on which the host has
// put it himself: by a move, a search or a post, and not if he has moved its master since. Rules may lead the
// tables elsewhere and back meanwhile.
void noteChosenRow(RADOTable &table);
bool isOnChosenRow(const RADOTable &table);
