#pragma once

#include "platform/dataset/entered_values.h"
#include "tables/details_of_edit.h"
#include "tables/notes_of_edit.h"
#include "tables/rado_table.h"

namespace rado {

// The inserts and edits that are under way when a transaction begins. A post in it ends those of further
// tables, too, as of the row's details. When the transaction is taken back they begin again as they were, and
// those that it has begun are given up.
class EditsUnderWay {
public:
    EditsUnderWay();

    // The table whose post has begun the transaction. An edit that has got as far as its last steps is over:
    // its rules have used up what they had noted about it.
    static inline const RADOTable *posted = nullptr;

    void clearUpAfterRollback();
    // Those that had ended by then. A host whose entry can't be brought back hears of it at his next post.
    void beginAgain() const;
    void giveUpEnded() const; // for whoever wants none of them back

private:
    struct Edit {
        ComponentPointer<RADOTable> table;
        int key = 0;
        std::shared_ptr<NotesOfEdit> notes;
        DetailsOfNewRow details;
        std::vector<std::pair<ComponentPointer<RADOTable>, int>> locks;
        bool isCopy = false; // of another row
        bool isNew = false, isModified = false, isOfHost = false;
        bool canBeginAgain = false, hasEnded = false;
        EnteredValues values;

        explicit Edit(RADOTable &table);
        bool goesOn() const { return table && isInEdit(*table, notes); }
        bool beginAgain() const;
        void giveUp() const;
    };

    std::vector<Edit> edits; // masters before their details
    const size_t leftBehind = countDetailsLeftBehind();
};

} // namespace rado
