// Which rows and columns of the table are in view, and what stands in them.

#include "forms/data/db_grid.h"

#include "forms/data/cell_editor.h"

#include <algorithm>

namespace {

// One cell that can't be read doesn't take the others with it. It shows why: a message would come again at
// each reading.
QString textOf(const TField &field, int number) {
    try {
        if (isMemoType(field.DataType()))
            return field.AsString();
        if (isOrdinalNumber(field))
            return number > 0 ? QString::number(number) : QString();
        return isBlobType(field.DataType()) ? QString() : field.DisplayText();
    } catch (const std::exception &failure) {
        return QString::fromUtf8(failure.what());
    }
}

} // namespace

TRDBGrid::TRDBGrid(QWidget *parent) : QAbstractScrollArea(parent) {
    setVerticalScrollBarPolicy(Qt::ScrollBarAlwaysOn);
    setFocusPolicy(Qt::StrongFocus);
    viewport()->setMouseTracking(true); // for the buttons in the titles
    fitRowsToFont();
    reading.setSingleShot(true);
    connect(&reading, &QTimer::timeout, this, [this] { catchUp(); });
}

TRDBGrid::~TRDBGrid() { closeEditor(false); }

// --- The table

void TRDBGrid::SetDataSource(TDataSource *source) {
    closeEditor(true);
    TDataLink::SetDataSource(source);
    StateChanged();
}

TDataSet *TRDBGrid::OpenTable() const {
    TDataSet *const table = linkedTable();
    return table && table->Active() ? table : nullptr;
}

void TRDBGrid::StateChanged() {
    const TDataSet *const table = OpenTable();
    if (std::exchange(followedTable, table) != table) {
        closeEditor(false);
        selectedRows.clear(); // the same keys are other rows in another firm
        fillColumns();
    }
    outdated();
}

void TRDBGrid::DataChanged(TDataChange Change, TField *) {
    const TDataSet *const table = OpenTable();
    const bool isOtherRow = Change == TDataChange::Moved || Change == TDataChange::Reread;
    followsCurrent |= isOtherRow;
    if (editor && !editor->isBeginning() && (isOtherRow || !table || !table->Editing()))
        closeEditor(false); // its text has been stored, or the change was cancelled
    if (Change == TDataChange::Reread && table && table->Recordset()->keyColumn() < 0)
        selectedRows.clear();
    outdated();
}

// Many rows may be walked before anybody sees one: they are read when the program comes to rest.
void TRDBGrid::outdated() {
    isOutdated = true;
    if (!reading.isActive())
        reading.start(0);
}

void TRDBGrid::catchUp() {
    TDataSet *const table = OpenTable();
    if (!isOutdated && (table || rows.empty()))
        return;
    if (table && table->ControlsDisabled()) {
        constexpr int untilNextLook = 50; // milliseconds
        reading.start(untilNextLook);
        return;
    }
    isOutdated = false;
    failure.clear();
    rows.clear();
    int rowCount = 0;
    try {
        fillColumns();
        if (table) {
            fitColumns();
            readRows(*table);
            rowCount = table->RecordCount();
        }
    } catch (const std::exception &error) {
        failure = QString::fromUtf8(error.what());
    }
    fitScrollBars(rowCount);
    if (editor)
        editor->place();
    viewport()->update();
    // Not at once: the rows may be read to be painted.
    const std::pair corner(top, scrolledColumns);
    if (std::exchange(toldCorner, corner) != corner)
        QMetaObject::invokeMethod(
            this, [this] { OnTopLeftChanged.happen(*this); }, Qt::QueuedConnection);
}

// --- Rows

int TRDBGrid::VisibleRowCount() const {
    return std::max(1, (viewport()->height() - topOf(1)) / (rowHeight + 1));
}

// Numbers go by the table's order. A filter may leave out some of those between two rows in view.
void TRDBGrid::showNumber(TDataSet &table, int number) {
    int above = VisibleRowCount() - 1, first = number;
    if (number - top > above) {
        if (above > 0)
            table.LookAlong(number - 1, -1, [&](int each) {
                first = each;
                return --above > 0;
            });
        top = std::max(top, first);
    }
    top = std::min(top, number);
}

void TRDBGrid::readRows(TDataSet &table) {
    // A new row stands before the one that was current; one that the filter leaves out stays until it is
    // left.
    const bool isBeside = table.State() == TDataSetState::Insert || table.Recordset()->isBeside();
    const int current = isBeside ? std::max(1, int(table.Recordset()->row()) + 1) : table.RecNo();
    const int whole = VisibleRowCount();
    if (std::exchange(followsCurrent, false) && current > 0)
        showNumber(table, current);
    top = std::clamp(top, 1, std::max(1, table.RecordCount() + isBeside - whole + 1));

    table.LookAlong(top, 1, [&](int number) {
        rows.push_back(readRow(table, number));
        rows.back().isCurrent = number == current && !isBeside;
        return int(rows.size()) <= whole;
    });
    if (isBeside && current >= top && current <= top + whole)
        rows.insert(std::ranges::lower_bound(rows, current, {}, &ShownRow::number), {.isCurrent = true});
    if (table.Editing() || isBeside) // the others were read as they are stored
        for (ShownRow &row : rows)
            if (row.isCurrent)
                row.texts = readTexts(row.number);
}

TRDBGrid::ShownRow TRDBGrid::readRow(const TDataSet &table, int number) const {
    const TBookmark bookmark = table.Bookmark();
    const int key = table.Recordset()->keyColumn();
    return {.number = number,
            .bookmark = bookmark,
            .key = key < 0 ? bookmark.row : table.Recordset()->value(key).toInt64(),
            .texts = readTexts(number)};
}

QStringList TRDBGrid::readTexts(int number) const {
    QStringList texts(qsizetype(Columns.size()));
    for (const ShownColumn &shown : shownColumns())
        if (const TField *const field = FieldOf(shown.column - IndicatorOffset))
            texts[shown.column - IndicatorOffset] = textOf(*field, number);
    return texts;
}

int TRDBGrid::Row() const {
    const_cast<TRDBGrid *>(this)->catchUp();
    const auto current = std::ranges::find(rows, true, &ShownRow::isCurrent);
    return current == rows.end() ? 0 : int(current - rows.begin()) + 1;
}

void TRDBGrid::ToggleRowSelection() {
    const TDataSet *const table = OpenTable();
    if (!MultiSelect || !table || table->RecNo() < 0)
        return;
    const qint64 key = readRow(*table, table->RecNo()).key;
    if (!selectedRows.erase(key))
        selectedRows.insert(key);
    viewport()->update();
}
