#pragma once

class RADOTable;

// Where some kind of piecework belongs to a kind of cost, each position is booked as a cost record of its
// own. Closed costs stay as they are.
void bookPieceworkCosts(const RADOTable &entry);
void removePieceworkCosts(const RADOTable &entry, int position); // 0: of all its positions
