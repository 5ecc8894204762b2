#include "tables/notes_of_edit.h"

#include "tables/rado_table.h"

std::shared_ptr<NotesOfEdit> notesOfEdit(const RADOTable &table) { return table.NotesOfLatestEdit; }

bool isInEdit(const RADOTable &table, const std::shared_ptr<NotesOfEdit> &edit) {
    return table.Editing() && table.NotesOfLatestEdit == edit;
}

void NotesOfEdit::begin(RADOTable &table) {
    std::shared_ptr<NotesOfEdit> &notes = table.NotesOfLatestEdit;
    notes = std::make_shared<NotesOfEdit>(notes->outer ? notes : std::make_shared<NotesOfEdit>());
}

void NotesOfEdit::resume(RADOTable &table, const std::shared_ptr<NotesOfEdit> &edit) {
    edit->outer = table.NotesOfLatestEdit->outer;
    table.NotesOfLatestEdit = edit;
}

NotesOfEdit::End::End(RADOTable &table) : table(table), ended(table.NotesOfLatestEdit) {}

// A rule may have begun a further edit, which goes on.
NotesOfEdit::End::~End() {
    for (auto *each = &table.NotesOfLatestEdit; (*each)->outer; each = &(*each)->outer)
        if (*each == ended) {
            *each = ended->outer;
            return;
        }
}
