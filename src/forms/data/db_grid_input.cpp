// Mouse and keyboard on a data grid.

#include "forms/data/cell_editor.h"
#include "forms/data/db_grid.h"

#include <QApplication>
#include <QMouseEvent>

namespace {

constexpr int grabRange = 4;        // pixels beside the line between two titles, by which it can be dragged
constexpr int narrowestColumn = 10; // that a dragged column keeps
constexpr int filterRange = 20;     // pixels at the right of a title
constexpr int mouseActivate = 33;   // the message that a window gets before a click on it counts

} // namespace

// --- Mouse

void TRDBGrid::tell(const MouseEvent &handler, const QMouseEvent &event) {
    if (handler)
        shielded([&] { handler(*this, event); });
}

// What was clicked may be stored, sorted or read anew when the row before it is left.
void TRDBGrid::goTo(const ShownRow &row) {
    // Needs an open table, since the pointer from OpenTable is used unchecked; clickCell looks for
    // one first.
    TDataSet &table = *OpenTable();
    if (row.isCurrent && row.number == table.RecNo()) // it may have been left since it was drawn
        return;
    table.CheckBrowseMode();
    const int key = table.Recordset()->keyColumn();
    const QString keyName = key < 0 ? QString() : table.Recordset()->columns()[size_t(key)].name;
    // The bookmark is tried first. Where it no longer leads to the row, the row is looked up by
    // the key it was drawn with; a record set without a key column has no such second way.
    if (!table.GotoBookmark(row.bookmark) && !keyName.isEmpty())
        table.Locate(keyName, row.key);
}

// Gives an index into Columns, without the indicator, or -1. A title at left 100 with width 50 has
// its line at 150, so x from 146 to 154 takes hold of it.
int TRDBGrid::titleEdgeAt(QPoint mouse) const {
    if (mouse.y() >= topOf(1))
        return -1;
    for (const ShownColumn &shown : shownColumns())
        if (shown.column >= IndicatorOffset && std::abs(mouse.x() - shown.left - shown.width) <= grabRange)
            return shown.column - IndicatorOffset;
    return -1;
}

void TRDBGrid::mousePressEvent(QMouseEvent *event) {
    // The editor is closed before the cell is worked out, as storing its text may change the rows.
    // When the field refuses the text, the editor is still there and the click ends here: no drag,
    // no new cell, no OnMouseDown.
    if (!shielded([this] { closeEditor(true); }) && editor)
        return editor->takeFocus(); // to mend what was refused
    const QPoint mouse = event->position().toPoint();
    const Cell cell = MouseToCell(mouse);
    if (event->button() == Qt::LeftButton) {
        dragStart = mouse;
        // Asked before the title itself, because the pixels beside the line belong to a title too
        // and would begin a column move.
        if (const int edge = titleEdgeAt(mouse); edge >= 0) {
            drag = Drag::width;
            draggedColumn = edge;
        } else if (cell.ARow == 0 && cell.ACol >= fixedColumns && !DisableColMoving) {
            // Fixed columns can't be picked up, and mouseReleaseEvent doesn't let another column
            // be dropped among them.
            drag = Drag::column;
            draggedColumn = cell.ACol - IndicatorOffset;
        } else if (cell.ARow > 0) {
            shielded([&] { clickCell(cell, event->modifiers()); });
        }
    }
    Down = true;
    MouseOverTitle = cell.ARow <= 0 ? cell.ACol : -1;
    viewport()->update();
    tell(OnMouseDown, *event);
}

void TRDBGrid::clickCell(Cell cell, Qt::KeyboardModifiers held) {
    if (!OpenTable())
        return;
    // Grid row 0 holds the titles, so row 1 is rows[0]. MouseToCell gives no row beyond
    // rows.size(), which keeps the index in range. The row is copied so that its bookmark and key
    // outlast a refill of rows during goTo.
    const ShownRow row = rows[size_t(cell.ARow - 1)];
    // Settled before goTo and SetSelectedIndex move the selection. Thus a first click only selects
    // the cell, and the next one on the same cell opens the editor.
    const bool wasThere = row.isCurrent && cell.ACol == Col();
    goTo(row);
    if (cell.ACol >= IndicatorOffset)
        SetSelectedIndex(cell.ACol - IndicatorOffset);
    if (held & Qt::ControlModifier)
        ToggleRowSelection();
    else if (wasThere)
        showEditor();
}

void TRDBGrid::mouseMoveEvent(QMouseEvent *event) {
    const QPoint mouse = event->position().toPoint();
    const Cell cell = MouseToCell(mouse);
    if (drag == Drag::width) {
        Columns[size_t(draggedColumn)].Width =
            std::max(narrowestColumn, Columns[size_t(draggedColumn)].Width + mouse.x() - dragStart.x());
        // The start moves along with the mouse, so each event adds just the step since the one
        // before: a width of 60 dragged from x 200 to 205 and on to 207 becomes 65, then 67.
        dragStart = mouse;
        outdated();
    }
    // While a width is dragged the cursor stays, even when the mouse strays from the line or from
    // the titles.
    const bool isOverEdge = drag == Drag::width || titleEdgeAt(mouse) >= 0;
    viewport()->setCursor(isOverEdge ? Qt::SplitHCursor : Qt::ArrowCursor);
    lookAtTitle(mouse, cell.ARow == 0 ? cell.ACol : -1);
    tell(OnMouseMove, *event);
}

void TRDBGrid::mouseReleaseEvent(QMouseEvent *event) {
    const QPoint mouse = event->position().toPoint();
    const Cell cell = MouseToCell(mouse);
    const bool wasDragged = (mouse - dragStart).manhattanLength() >= QApplication::startDragDistance();
    // The exchange ends any drag whatever the other conditions say. A column moves only if the
    // mouse went far enough from where it was pressed, so a plain click on a title leaves the
    // order alone.
    if (std::exchange(drag, Drag::none) == Drag::column && wasDragged && cell.ACol >= fixedColumns &&
        !DisableColMoving)
        moveColumn(draggedColumn, cell.ACol - IndicatorOffset);
    lookAtTitle(mouse, cell.ARow <= 0 ? cell.ACol : -1);
    tell(OnMouseUp, *event);
    // Cleared after OnMouseUp, whose handler still finds it true.
    Down = false;
    viewport()->update();
}

void TRDBGrid::lookAtTitle(QPoint mouse, int column) {
    if (std::exchange(MouseOverTitle, column) != column)
        viewport()->update();
    // This is left + width of the title, as QRect::right() is one pixel less. With left 100 and
    // width 80 the filter takes x from 161 to 179. For column -1 the rectangle is empty and the
    // edge 0, so no x from 0 upwards counts.
    const int edge = CellRect(column, 0).right() + 1;
    TitleFilter =
        isWiderThanFilter(column - IndicatorOffset) && mouse.x() > edge - filterRange && mouse.x() < edge;
}

// Its filter mark goes with it.
void TRDBGrid::moveColumn(int from, int to) {
    // Neighbours are swapped step by step, so the columns in between keep their order: moving 1 to
    // 3 turns A B C D into A C B D, then A C D B.
    for (const int step = to > from ? 1 : -1; from != to; from += step) {
        const size_t column = size_t(from), next = size_t(from + step);
        std::swap(Columns[column], Columns[next]);
        // ColFilters can be shorter than Columns, and must not be read past its end.
        if (std::max(column, next) >= ColFilters.size())
            continue;
        const bool isFiltered = ColFilters[column];
        ColFilters[column] = ColFilters[next];
        ColFilters[next] = isFiltered;
    }
    outdated();
}

void TRDBGrid::enterEvent(QEnterEvent *event) {
    QAbstractScrollArea::enterEvent(event);
    // Sent as soon as the mouse comes over the grid, without waiting for a click.
    sendToOwner(*this, mouseActivate, asParameter(*this), 1);
}

void TRDBGrid::leaveEvent(QEvent *event) {
    QAbstractScrollArea::leaveEvent(event);
    // Column -1 takes the highlight off the title before the handlers of OnMouseLeave run.
    lookAtTitle({}, -1);
    OnMouseLeave.happen(*this);
}

// --- Keyboard

void TRDBGrid::keyPressEvent(QKeyEvent *event) {
    // Stays false when the action throws. A key that isn't accepted goes on to the parent widget,
    // and FOnKeyDown2 hears of every key afterwards, used or not.
    bool isUsed = false;
    shielded([&] { isUsed = OpenTable() && actOnKey(*event); });
    event->setAccepted(isUsed);
    if (FOnKeyDown2)
        shielded([&] { FOnKeyDown2(*this, *event); });
}

// Tells whether the grid used the key. Needs an open table, which keyPressEvent checks first.
bool TRDBGrid::actOnKey(const QKeyEvent &event) {
    TDataSet &table = *OpenTable();
    const bool isCtrlHeld = event.modifiers() & Qt::ControlModifier,
               isShortcut = isCtrlHeld || event.modifiers() & Qt::AltModifier;
    const int lastColumn = int(Columns.size()) - 1;
    switch (event.key()) {
    case Qt::Key_Up:
        table.Prior();
        break;
    case Qt::Key_Down:
        table.Next();
        break;
    case Qt::Key_PageUp:
        table.MoveBy(-VisibleRowCount());
        break;
    case Qt::Key_PageDown:
        table.MoveBy(VisibleRowCount());
        break;
    case Qt::Key_Home:
        isCtrlHeld ? table.First() : SetSelectedIndex(0);
        break;
    case Qt::Key_End:
        isCtrlHeld ? table.Last() : SetSelectedIndex(lastColumn);
        break;
    case Qt::Key_Left:
        // SetSelectedIndex ignores a column past either end, yet the key counts as used.
        SetSelectedIndex(selectedColumn - 1);
        break;
    case Qt::Key_Right:
        SetSelectedIndex(selectedColumn + 1);
        break;
    case Qt::Key_Escape:
        // With no edit to cancel, Escape is left to the parent.
        if (!table.Editing())
            return false;
        table.Cancel();
        break;
    case Qt::Key_F2:
        showEditor();
        break;
    case Qt::Key_Insert:
        if (ReadOnly)
            return false;
        table.Insert();
        break;
    case Qt::Key_Delete:
        // The owner is asked last, so no question appears when nothing could be deleted anyway.
        if (ReadOnly || !isCtrlHeld || table.IsEmpty() || sendToOwner(*this, confirmDeleteMessage) != 1)
            return false;
        table.Delete();
        break;
    case Qt::Key_Space:
        if (MultiSelect && isCtrlHeld) {
            ToggleRowSelection();
            break;
        }
        // A plain space is typed like any other character; with Ctrl held it is turned away below
        // as a shortcut.
        [[fallthrough]];
    default:
        const QString typed = event.text();
        if (!typesCharacter(event) || isShortcut)
            return false;
        // Typing opens the editor and becomes its first input. Where canShowEditor refuses, there
        // is no editor and the key goes unused.
        showEditor();
        if (!editor)
            return false;
        editor->type(typed);
    }
    return true;
}

// --- The editor

bool TRDBGrid::canShowEditor() {
    const TDataSet *const table = OpenTable();
    TField *const field = FieldOf(selectedColumn);
    // FieldOf gives null without an open table, so !field has to stand before the uses of table.
    if (ReadOnly || RowSelect || !field || table->IsEmpty() || table->FieldCount() < int(Columns.size()))
        return false;
    const auto isStored = [table](const QString &key) {
        const TField *const stored = table->FindField(key);
        return stored && stored->FieldKind == TFieldKind::Data && !isLookup(*stored);
    };
    // A lookup field changes through its key fields, so each name in KeyFields must be a stored
    // field: "A;B" needs both A and B. Other fields must be stored themselves and not be blobs.
    const bool canChange = isLookup(*field)
                               ? std::ranges::all_of(field->KeyFields.split(u';'), isStored)
                               : field->FieldKind == TFieldKind::Data && !isBlobType(field->DataType());
    bool isAllowed = canChange && !isOrdinalNumber(*field) && !field->ReadOnly &&
                     !Columns[size_t(selectedColumn)].ReadOnly;
    // Asked only when the grid's own rules agree, so a handler can refuse the editor but not force
    // one open.
    if (isAllowed && OnShowEditor)
        OnShowEditor(*this, field, isAllowed);
    return isAllowed;
}

void TRDBGrid::showEditor() {
    if (editor || !canShowEditor())
        return;
    followsCurrent = true;
    outdated();
    editor = new CellEditor(*this);
}

void TRDBGrid::closeEditor(bool keepsText) {
    if (!editor)
        return;
    // When storing throws, the editor stays open with its text, which mousePressEvent relies on.
    if (keepsText)
        editor->store();
    // The member is emptied before close() runs, so whatever that sets off finds no editor and
    // can't close it twice.
    if (editor) // a handler may have left the row
        std::exchange(editor, nullptr)->close();
}

void TRDBGrid::giveUpEditor() {
    closeEditor(false);
    // An edit that has changed nothing is taken back; one with changes stays open.
    if (TDataSet *const table = OpenTable(); table && table->Editing() && !table->Modified())
        table->Cancel();
}

void TRDBGrid::UpdateRecord() {
    // Hands over the text but leaves the editor open, unlike closeEditor.
    if (editor)
        editor->store();
}
