#include "tables/notes_of_edit.h"

#include "tables/rado_table.h"

#include <unordered_map>

namespace {

std::shared_ptr<NotesOfEdit> &notesIn(const RADOTable &table) {
    static std::unordered_map<const RADOTable *, std::shared_ptr<NotesOfEdit>> notes;
    std::shared_ptr<NotesOfEdit> &found = notes[&table];
    if (!found)
        found = std::make_shared<NotesOfEdit>();
    return found;
}

} // namespace

std::shared_ptr<NotesOfEdit> notesOfEdit(const RADOTable &table) { return notesIn(table); }

bool isInEdit(const RADOTable &table, const std::shared_ptr<NotesOfEdit> &edit) {
    return table.Editing() && notesIn(table) == edit;
}

void NotesOfEdit::begin(const RADOTable &table) {
    std::shared_ptr<NotesOfEdit> &notes = notesIn(table);
    notes = std::make_shared<NotesOfEdit>(notes->outer ? notes : std::make_shared<NotesOfEdit>());
}

NotesOfEdit::End::End(const RADOTable &table) : table(table), ended(notesIn(table)) {}

// A rule may have begun a further edit, which goes on.
NotesOfEdit::End::~End() {
    for (auto *each = &notesIn(table); (*each)->outer; each = &(*each)->outer)
        if (*each == ended) {
            *each = ended->outer;
            return;
        }
}
