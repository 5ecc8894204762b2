#pragma once

#include <any>
#include <map>
#include <memory>
#include <typeindex>

class RADOTable;

// What rules note about one insert or edit of a table: a value of each type, made when it is first asked for.
//
//     struct TypedTerms { std::map<QString, Variant> values; };
//     noteOfEdit<TypedTerms>(card).values[term.FieldName] = term.Value();
//
// Each insert and edit has its own, a quiet one too, until its after-post or after-cancel steps have run. One
// that a rule begins within these steps leaves those of the outer edit alone. What is noted while none runs
// holds until the next one begins.
//
// Whoever must know later which edit it was keeps `notesOfEdit(table)`. `isInEdit(table, notes)` tells
// whether that one still goes on, and what was noted can be read from there also when it has ended.
class NotesOfEdit {
public:
    explicit NotesOfEdit(std::shared_ptr<NotesOfEdit> outer = {}) : outer(std::move(outer)) {}

    template <typename Note>
    Note &of() {
        std::any &note = notes[typeid(Note)];
        return note.has_value() ? *std::any_cast<Note>(&note) : note.emplace<Note>();
    }

    // For the steps of the table itself.
    static void begin(RADOTable &table);
    // The edit that has just begun stands for one that a rollback has ended.
    static void resume(RADOTable &table, const std::shared_ptr<NotesOfEdit> &edit);
    class End {
    public:
        explicit End(RADOTable &table);
        ~End();
        End(const End &) = delete;

    private:
        RADOTable &table;
        std::shared_ptr<NotesOfEdit> ended;
    };

private:
    std::map<std::type_index, std::any> notes;
    std::shared_ptr<NotesOfEdit> outer; // whose last steps have begun this edit; none: no edit runs
};

std::shared_ptr<NotesOfEdit> notesOfEdit(const RADOTable &table);
bool isInEdit(const RADOTable &table, const std::shared_ptr<NotesOfEdit> &edit);

template <typename Note>
Note &noteOfEdit(const RADOTable &table) {
    return notesOfEdit(table)->of<Note>();
}
