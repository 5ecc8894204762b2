#pragma once

#include "platform/dataset/component.h"
#include "platform/system/variant.h"

#include <functional>
#include <memory>
#include <vector>

class NotesOfEdit;
class RADOTable;

// Rows of other tables that are stored while a row is being edited, before its own post. Those that hosts add
// under a new row go with it when it is given up. What a table's rules write during an edit they take back in
// its cancel. But when a post is taken back after it has ended, no cancel follows: then the steps that the
// table has named here do it. Where the server refuses them, as it does while its disk is full, they are
// tried again at the host's next call on a table.
struct DetailsOfEdit {
    std::function<void(int key)> remove;                          // of a new row
    std::function<void(int key, NotesOfEdit &edit)> restore = {}; // of one that was stored before
};
void keepDetailsOfEdit(RADOTable &table, const DetailsOfEdit &details);

namespace rado {

// One that was stored under a new row, whose edit notes it.
struct DetailOfNewRow {
    ComponentPointer<RADOTable> table;
    int key = 0; // 0 for rows that are written in batches: they don't learn theirs
    QString link;
    Variant linkedTo;
};
using DetailsOfNewRow = std::vector<DetailOfNewRow>;

void noteDetailOfNewRow(RADOTable &detail); // it was just stored; nothing when its masters are stored too
void deleteDetailsOfNewRow(RADOTable &table);

struct EndedEdit {
    int key = 0;
    std::shared_ptr<NotesOfEdit> notes;
    bool isInsert = false;
};
void giveUpDetails(RADOTable &table, const EndedEdit &edit);
// For a step of a cancel that must not get lost.
void clearUpAfterEdit(const std::function<void()> &step);

void giveUpDetailsLeftBehind();
void forgetDetailsLeftBehind(); // after a last try: the firm or the user is about to change
// A rollback takes back what was to be cleared up since.
size_t countDetailsLeftBehind();
void forgetDetailsLeftBehindSince(size_t earlier);

} // namespace rado
