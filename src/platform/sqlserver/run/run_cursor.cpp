/*
 * Runs the cursor statements: DECLARE files a Cursor under its upper-case name, OPEN reads all
 * rows of its query into memory, and FETCH moves a position over them. CLOSE gives up the rows but
 * keeps the declaration, so that the cursor can be opened again, and DEALLOCATE removes it.
 * Position 0 is before the first row, 1 to n are the rows, and n + 1 is behind the last.
 */
#include "platform/sqlserver/run/interpreter.h"

#include "platform/sqlserver/run/results.h"

#include <algorithm>

namespace sqlserver {

using syntax::FetchDirection;

// A function has only cursors of its own: it may be running several times at once, or be started again.
Cursors &Interpreter::globalCursors() {
    return routine->kind == Routine::Kind::Function ? localCursors : session.cursors;
}

void Interpreter::perform(const syntax::DeclareCursor &declare) {
    Cursors &cursors = declare.local ? localCursors : globalCursors();
    // emplace() leaves an existing cursor of that name untouched and reports it. The routine and
    // frame are kept because OPEN may come from another routine.
    if (!cursors.emplace(declare.name.toUpper(), Cursor{routine, &declare, frame}).second)
        fail(Error::CursorExists, {declare.name});
    finished(0);
}

Cursor &Interpreter::cursorNamed(const QString &name) {
    const QString key = name.toUpper();
    // A local cursor hides a global one of the same name.
    for (Cursors *cursors : {&localCursors, &globalCursors()})
        if (const auto found = cursors->find(key); found != cursors->end())
            return found->second;
    fail(Error::CursorUnknown, {name});
}

Cursor &Interpreter::openCursorNamed(const QString &name) {
    Cursor &cursor = cursorNamed(name);
    if (!cursor.open)
        fail(Error::CursorNotOpen);
    return cursor;
}

void Interpreter::perform(const syntax::OpenCursor &open) {
    Cursor &cursor = cursorNamed(open.name);
    if (cursor.open)
        fail(Error::CursorAlreadyOpen);
    // The query's variables are slots of the routine that declared the cursor, so it is compiled
    // and run with that routine and frame, not with those of the OPEN.
    Interpreter declarer(session, cursor.routine);
    declarer.frame = cursor.frame;
    reading([&] {
        const PlanPtr plan = declarer.queryPlan(*cursor.declaration->query);
        cursor.columns = plan->columns;
        cursor.types = plan->types;
        // The work may be run again, and rows of an earlier attempt must not stay.
        cursor.rows.clear();
        for (Statement statement = declarer.start(*plan); statement.step();)
            cursor.rows.push_back(currentRow(statement));
    });
    // Set after the reading, so a query that fails leaves the cursor closed.
    cursor.open = true;
    cursor.position = 0;
    session.last.cursorRows = std::ssize(cursor.rows);
    finished(0);
}

qint64 Interpreter::positionAfter(const syntax::FetchCursor &fetch, const Cursor &cursor) {
    if (fetch.direction != FetchDirection::Next && !cursor.declaration->scroll)
        fail(Error::CursorForwardOnly);
    const qint64 offset = fetch.offset ? integerOf(*fetch.offset) : 0;
    switch (fetch.direction) {
    case FetchDirection::Prior:
        return cursor.position - 1;
    case FetchDirection::First:
        return 1;
    case FetchDirection::Last:
        return std::ssize(cursor.rows);
    case FetchDirection::Absolute:
        // A negative offset counts from the end: with 5 rows, -1 gives 5 + 1 - 1 = 5, the last
        // row.
        return offset < 0 ? std::ssize(cursor.rows) + 1 + offset : offset;
    case FetchDirection::Relative:
        return cursor.position + offset;
    default:
        return cursor.position + 1;
    }
}

void Interpreter::perform(const syntax::FetchCursor &fetch) {
    session.last.fetchStatus = -1; // after an error too, or the usual loop would never end
    Cursor &cursor = openCursorNamed(fetch.name);
    if (!fetch.into.empty() && fetch.into.size() != cursor.types.size())
        fail(Error::FetchCountDiffers);
    const qint64 behindLast = std::ssize(cursor.rows) + 1;
    // Clamping keeps repeated fetches from running away: with 3 rows the position stops at 4, and
    // PRIOR then gives row 3.
    cursor.position = std::clamp<qint64>(positionAfter(fetch, cursor), 0, behindLast);

    std::span<const std::vector<Value>> fetched;
    if (cursor.position > 0 && cursor.position < behindLast) {
        fetched = std::span(cursor.rows).subspan(size_t(cursor.position - 1), 1);
        for (size_t i = 0; i < fetch.into.size(); ++i)
            assign(fetch.into[i], Typed{fetched.front()[i], cursor.types[i]});
        // Reached after all assignments, so one that fails leaves the status at -1, though the
        // position has moved.
        session.last.fetchStatus = 0;
    }
    // Without INTO the client gets a result even when no row was hit, with the columns and no
    // rows.
    if (fetch.into.empty())
        giveRows(resultOf(cursor.columns, fetched));
    finished(std::ssize(fetched));
}

void Interpreter::perform(const syntax::CloseCursor &close) {
    Cursor &cursor = openCursorNamed(close.name);
    cursor.open = false;
    cursor.rows.clear();
    finished(0);
}

void Interpreter::perform(const syntax::DeallocateCursor &deallocate) {
    const QString key = deallocate.name.toUpper();
    if (localCursors.erase(key) == 0 && globalCursors().erase(key) == 0)
        fail(Error::CursorUnknown, {deallocate.name});
    finished(0);
}

} // namespace sqlserver
