#pragma once

#include "platform/system/exception.h"
#include "tables/rado_types.h"

#include <functional>

class RADOTable;

// Runs posts, deletes and statements in one transaction of both databases: all of them are stored or none,
// and they cost one commit of each instead of four for every row.
//
//     allOrNothing([&] {
//         for (const Entry &entry : entries) { table.Insert(); ...; table.Post(); }
//     });
//
// Each post and delete of a table is such work, with all that its handlers write.
//
// - Other programs learn of the changes after the commit; the components of this one at once, as always.
// - When the work throws, the edits that it left open are cancelled, those that it has ended begin again as
//   they were, and the tables that it wrote are read again.
// - An error by which the server ends the transaction, or refuses a row, takes everything back, also when the
//   work keeps it to itself.
// - It joins a transaction that is open, and leaves the end to its owner. Work that fails within another such
//   one after it has written can't be taken back alone: then the outer one fails too, at its end.
// - Nobody else can write, or begin an edit, until it ends: don't wait for a user in it.
void allOrNothing(const std::function<void()> &work);

// Ends a change that a rule has made in another way, such as marking a row in place of deleting it: for
// whoever asked for it an abort, but what was written stays.
class MadeOtherwise : public AbortException {};

// For what can't be taken back, such as a mail about a row of the database that Bin chooses: runs the step
// now, or once the open transaction is committed. Then its errors are dropped.
void afterCommit(bool Bin, const std::function<void()> &step);

// For what must outlast the work that fails, such as giving up an edit together with the rows that it has
// changed: runs the step now, or once the open allOrNothing has ended, however it ends. Then its errors are
// dropped.
void afterAllOrNothing(const std::function<void()> &step);
// The same for a step of that table, unless it has gone by then.
void afterAllOrNothing(RADOTable &table, const std::function<void(RADOTable &table)> &step);

// The same transaction for a host, who begins and ends it by SQL: runs his batch, and makes the other
// database follow when that began or ended a transaction.
void followingTransactionOf(bool Bin, const QString &batch, const std::function<void()> &run);
// Before the user or the firm changes: what a host has not committed by then is taken back.
void abandonHostTransaction();

namespace rado {

// For SetTrans. True when the transaction of both databases is open there, which no single table may end.
bool joinsTransaction(bool Bin, tsOps step);
bool inTransactionOfBoth();
// The server has refused the row of the post or delete that runs, for this reason.
void spoilTransaction(const QString &reason);
// Some errors make the server roll back by itself. What is written from then on would be stored alone.
void refuseInLostTransaction();

} // namespace rado
