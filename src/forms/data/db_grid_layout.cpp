// The columns of a data grid, and where its cells stand.

#include "forms/data/cell_editor.h"
#include "forms/data/db_grid.h"
#include "foundation/lib_screen.h"
#include "foundation/main_var.h"

#include <QEvent>
#include <QScopedValueRollback>
#include <QScrollBar>

#include <algorithm>

namespace {

constexpr int roomAroundText = 4;

int indicatorWidth() { return Lib::Spp(12) - 1; }

} // namespace

// --- Columns

void TRDBGrid::fillColumns() {
    const TDataSet *const table = OpenTable();
    if (!table)
        return;
    QStringList shown, fields;
    for (const TColumn &column : Columns)
        shown += column.FieldName;
    for (const TField *field : table->Fields())
        fields += field->FieldName;
    // People may have put them into another order. A host's own choice stays whatever the table.
    const bool areFilledIn = shown.isEmpty() || std::ranges::is_permutation(shown, columnsOfFields);
    // Order doesn't count in either comparison, so columns that people moved stay as they are
    // while the table has the same fields. If A B C were filled in and now stand as C A B, a table
    // with A B D replaces them.
    if (areFilledIn && !std::ranges::is_permutation(shown, fields)) {
        // draggedColumn would point into the old list.
        drag = Drag::none;
        Columns.clear();
        for (const QString &name : fields)
            Columns.push_back({.FieldName = name});
        columnsOfFields = fields;
    }
    // The inner max keeps the upper bound from falling to -1 without columns, as std::clamp needs
    // its bounds in order; the selection is then 0.
    selectedColumn = std::clamp(selectedColumn, 0, std::max(0, int(Columns.size()) - 1));
}

void TRDBGrid::fitColumns() {
    constexpr int widest = 30; // characters: a long text doesn't push the others out of view
    for (int column = 0; column < int(Columns.size()); ++column) {
        const TField *const field = FieldOf(column);
        const int characters = field ? std::min(field->DisplayWidth(), widest) : 0;
        // Only a width of 0 is worked out; one that is already set stays. With digits 7 pixels
        // wide, a field of 50 characters counts as 30 and gets 210 + 8 = 218, unless its title
        // needs more.
        if (int &width = Columns[size_t(column)].Width; width == 0)
            width = std::max(fontMetrics().horizontalAdvance(u'0') * characters,
                             fontMetrics().horizontalAdvance(TitleOf(column))) +
                    2 * roomAroundText;
    }
}

TField *TRDBGrid::FieldOf(int column) const {
    // Gives null for a column out of range as well as without an open table, so callers may pass
    // any number.
    const TDataSet *const table = OpenTable();
    return table && column >= 0 && column < int(Columns.size())
               ? table->FindField(Columns[size_t(column)].FieldName)
               : nullptr;
}

QString TRDBGrid::TitleOf(int column) const {
    // The column must exist here. A title of its own goes before the field's label, and the bare
    // field name serves while there is no field.
    const TColumn &shown = Columns[size_t(column)];
    if (!shown.Title.isEmpty())
        return shown.Title;
    const TField *const field = FieldOf(column);
    return field ? field->DisplayLabel() : shown.FieldName;
}

void TRDBGrid::SetSelectedIndex(int column) {
    if (column < 0 || column >= int(Columns.size()) || column == selectedColumn)
        return;
    // Stored while the old column is still selected, because the text belongs there. If that
    // throws, the selection doesn't move.
    closeEditor(true);
    selectedColumn = column;
    // How many columns must be scrolled away for this one to stand right after the fixed ones.
    // With an IndicatorOffset of 1 and fixedColumns 2, column 5 gives 4. A fixed column gives a
    // negative number and needs no scrolling.
    const int scrolled = column + IndicatorOffset - fixedColumns;
    const auto isCut = [&] {
        const QRect cell = CellRect(Col(), 0);
        return cell.isEmpty() || cell.right() >= viewport()->width();
    };
    if (scrolled >= 0)
        scrolledColumns = std::min(scrolledColumns, scrolled);
    // Scrolls right one column at a time until the cell is whole. The bound ends the loop for a
    // column wider than the view, which would stay cut for good.
    while (scrolledColumns < scrolled && isCut())
        ++scrolledColumns;
    followsCurrent = true;
    outdated();
}

void TRDBGrid::RefreshParams() {
    drag = Drag::none; // the column may be gone
    if (ownRowHeight > 0)
        SetRowsHeight(ownRowHeight);
    // Leaves at least one column unscrolled when there are fewer than before.
    scrolledColumns = std::min(scrolledColumns, std::max(0, int(Columns.size()) - 1));
    outdated();
    if (editor && !editor->isBeginning()) // another column may stand there now
        closeEditor(true);
}

void TRDBGrid::SetFixCols(int count) {
    closeEditor(true);
    // The indicator always counts as fixed, whatever the count.
    fixedColumns = std::max(count, IndicatorOffset);
    outdated();
}

void TRDBGrid::SetRowsHeight(int height) {
    if (height <= 0 || height == rowHeight)
        return;
    constexpr int heightOfTitles = 17;
    // An ownRowHeight above 0 marks the height as chosen, and changeEvent then no longer fits the
    // rows to the font.
    rowHeight = ownRowHeight = height;
    // Titles follow the magnifier and not the given height: at 2 they are 34 pixels high.
    titleHeight = nearestInt(heightOfTitles * MainVar::mainMagnifier);
    followsCurrent = true;
    outdated();
}

// --- Cells

int TRDBGrid::topOf(int ARow) const { return ARow == 0 ? 0 : titleHeight + 1 + (ARow - 1) * (rowHeight + 1); }

// The one place that decides which columns are in view; painting aside, CellRect, MouseToCell and
// titleEdgeAt all go by it. The last one may be cut off at the right.
std::vector<TRDBGrid::ShownColumn> TRDBGrid::shownColumns() const {
    std::vector<ShownColumn> shown{{0, 0, indicatorWidth()}};
    const int count = int(Columns.size()) + IndicatorOffset;
    for (int column = IndicatorOffset, left = indicatorWidth() + 1; column < count; ++column) {
        // Behind the fixed columns the scrolled ones are jumped over: with fixedColumns 2 and
        // scrolledColumns 3, column 5 follows column 1. The jump can pass the end, hence the check
        // of count below.
        if (column == fixedColumns)
            column += scrolledColumns;
        if (column >= count || left >= viewport()->width())
            break;
        const int width = Columns[size_t(column - IndicatorOffset)].Width;
        shown.push_back({column, left, width});
        left += width + 1;
    }
    return shown;
}

QRect TRDBGrid::CellRect(int ACol, int ARow) const {
    // A column out of view gives an empty rectangle. The row isn't checked against rows, so one
    // below the last still gets a place.
    for (const ShownColumn &shown : shownColumns())
        if (shown.column == ACol && ARow >= 0)
            return {shown.left, topOf(ARow), shown.width, ARow == 0 ? titleHeight : rowHeight};
    return {};
}

TRDBGrid::Cell TRDBGrid::MouseToCell(QPoint point) const {
    // Each row takes a pixel more than its height, for the line. With titleHeight 17 and rowHeight
    // 20 the first row begins at 18, so y 40 gives 22 / 21 + 1 = row 2.
    const int row = point.y() < topOf(1) ? 0 : (point.y() - topOf(1)) / (rowHeight + 1) + 1;
    for (const ShownColumn &shown : shownColumns())
        if (viewport()->rect().contains(point) && row <= int(rows.size()) && point.x() >= shown.left &&
            point.x() <= shown.left + shown.width)
            return {shown.column, row};
    return {};
}

int TRDBGrid::VisibleColCount() const {
    // Counts neither fixed columns nor one that is cut off at the right.
    return int(std::ranges::count_if(shownColumns(), [this](const ShownColumn &shown) {
        return shown.column >= fixedColumns && shown.left + shown.width <= viewport()->width();
    }));
}

// --- Scrolling

void TRDBGrid::fitScrollBars(int rowCount) {
    const int fixed = std::min(int(Columns.size()), fixedColumns - IndicatorOffset);
    int room = viewport()->width() - indicatorWidth() - 1, firstAtEnd = int(Columns.size());
    for (int column = 0; column < fixed; ++column)
        room -= Columns[size_t(column)].Width + 1;
    // Goes back from the last column while whole ones fit. With room for 200 and widths of 100,
    // the last leaves 99 and the one before it would leave -2, so only the last fits.
    while (firstAtEnd > fixed && (room -= Columns[size_t(firstAtEnd - 1)].Width + 1) >= 0)
        --firstAtEnd;
    const int mostScrolled = std::min(firstAtEnd, int(Columns.size()) - 1) - fixed; // one column at least

    // Setting a bar can call scrollContentsBy, which would read both bars while one still has its
    // old value.
    const QScopedValueRollback nobodyScrolls(fitsScrollBars, true);
    const auto set = [](QScrollBar &bar, int least, int most, int page, int &value) {
        bar.setRange(least, std::max(least, most));
        bar.setPageStep(page);
        bar.setValue(value);
        // The bar keeps the value within its range, so the grid takes back what it made of it.
        // Rows count from 1: of 100 with 20 in view, top goes up to 81.
        value = bar.value();
    };
    const int whole = VisibleRowCount();
    set(*verticalScrollBar(), 1, rowCount - whole + 1, whole, top);
    set(*horizontalScrollBar(), 0, mostScrolled, 1, scrolledColumns);
}

void TRDBGrid::scrollContentsBy(int, int) {
    if (fitsScrollBars)
        return;
    // The distances are ignored: the bars hold whole rows and columns, not pixels.
    top = verticalScrollBar()->value();
    scrolledColumns = horizontalScrollBar()->value();
    outdated();
}

void TRDBGrid::resizeEvent(QResizeEvent *event) {
    QAbstractScrollArea::resizeEvent(event);
    followsCurrent = true;
    outdated();
}

void TRDBGrid::changeEvent(QEvent *event) {
    QAbstractScrollArea::changeEvent(event);
    if (event->type() == QEvent::FontChange && ownRowHeight == 0)
        fitRowsToFont();
}

void TRDBGrid::fitRowsToFont() {
    rowHeight = titleHeight = fontMetrics().height() + roomAroundText;
    outdated();
}

void TRDBGrid::fitParts(double factor) {
    // A width of 0 stays 0, so fitColumns can still work it out.
    for (TColumn &column : Columns)
        column.Width = nearestInt(column.Width * factor);
    outdated();
}
