// How the cells of a data grid look.

#include "forms/data/db_grid.h"
#include "foundation/main_var.h"

#include <QPaintEvent>
#include <QPainter>
#include <QStyleOptionToolButton>

using namespace Qt::StringLiterals;

namespace {

constexpr int roomBeforeText = 2, roomAfterText = 3, roomAboveText = 2;
constexpr QColor selectedColour(0x70, 0x70, 0xCC);

// Text at the right ends 3 pixels before the edge, other text may run up to it: a cell 60 wide
// leaves 55 for the one and 58 for the other.
void writeText(QPainter &painter, const QRect &cell, const QString &text,
               Qt::Alignment side = Qt::AlignLeft) {
    const QRect room =
        cell.adjusted(roomBeforeText, roomAboveText, side == Qt::AlignRight ? -roomAfterText : 0, 0);
    painter.drawText(room, int(side | Qt::AlignTop) | Qt::TextSingleLine, text);
}

// Numbers stand at the right, unless they are codes that are shown as texts.
Qt::AlignmentFlag sideOf(const TColumn &column, const TField *field) {
    // Tested before the column's own Alignment, so row numbers stand at the right whatever that
    // says.
    if (field && isOrdinalNumber(*field))
        return Qt::AlignRight;
    if (!field || field->OnGetText || column.Alignment)
        return column.Alignment.value_or(Qt::AlignLeft);
    const TFieldType type = field->DataType();
    const bool isNumber =
        !isTextType(type) && !isBlobType(type) && !isDateType(type) && type != TFieldType::Boolean;
    return isNumber ? Qt::AlignRight : Qt::AlignLeft;
}

// A triangle for the current row, a pencil while it is edited, a star for a new one.
QString signOf(TDataSetState state) {
    switch (state) {
    case TDataSetState::Edit:
        return u"\u270E"_s;
    case TDataSetState::Insert:
        return u"*"_s;
    default:
        return u"\u25B8"_s;
    }
}

} // namespace

QString FitCaption(const QString &text, const QFontMetrics &font, int width) {
    const QString cut = u"..."_s;
    QString shown = text;
    const auto isTooWide = [&] { return font.horizontalAdvance(shown) > width; };
    // The first cut takes two letters: "Customer" is tried as "Custom...", then as "Custo...",
    // down to the dots alone. The limit of -2 lets even a text of one letter, which starts at -1,
    // turn into dots.
    for (qsizetype left = text.size() - 2; isTooWide() && left > -2; --left)
        shown = text.left(std::max<qsizetype>(0, left)) + cut;
    // If the text is still too wide, only dots are left, and they go one by one. A width below
    // zero, which drawTitle() may pass, ends with an empty text.
    while (cut.endsWith(shown) && !shown.isEmpty() && isTooWide())
        shown.remove(0, 1);
    return shown;
}

void TRDBGrid::paintEvent(QPaintEvent *event) {
    // Comes first, since reading outdated rows may change the column widths, the scrolling and the
    // number of rows used below.
    catchUp();
    QPainter painter(viewport());
    // This colour stays visible as lines where the cells leave gaps, so it has to be painted
    // before them.
    painter.fillRect(event->rect(), palette().mid());
    const std::vector<ShownColumn> columns = shownColumns();
    // topOf() of the row after the last one takes in the line below the rows, as the extra pixel
    // takes in the one at the right. What lies outside gets the plain background.
    const QRect all(0, 0, columns.back().left + columns.back().width + 1, topOf(int(rows.size()) + 1));
    for (const QRect &empty : QRegion(viewport()->rect()).subtracted(all))
        painter.fillRect(empty, palette().base());
    if (!failure.isEmpty())
        painter.drawText(viewport()->rect(), Qt::AlignCenter | Qt::TextWordWrap, failure);
    for (const ShownColumn &shown : columns) {
        const int column = shown.column - IndicatorOffset;
        drawTitle(painter, {shown.left, 0, shown.width, titleHeight}, column);
        for (int row = 0; row < int(rows.size()); ++row) {
            const QRect cell(shown.left, topOf(row + 1), shown.width, rowHeight);
            if (!cell.intersects(event->rect()))
                continue;
            // Keeps long texts and whatever a handler draws inside the cell. It is lifted after
            // each cell because the next column's title is drawn with the same painter.
            painter.setClipRect(cell);
            column < 0 ? drawIndicator(painter, cell, rows[size_t(row)])
                       : drawData(painter, cell, column, rows[size_t(row)]);
            painter.setClipping(false);
        }
    }
}

QRect TRDBGrid::drawHead(QPainter &painter, const QRect &cell, Qt::Orientation of, int number) const {
    QStyleOptionHeader head;
    head.initFrom(this);
    head.rect = cell;
    head.orientation = of;
    head.section = number;
    head.state |= QStyle::State_Raised;
    style()->drawControl(QStyle::CE_HeaderSection, &head, &painter, this);
    // A style that doesn't know this element gives an invalid rectangle; the whole cell is the
    // room then.
    const QRect room = style()->subElementRect(roomOfTitle, &head, this);
    return room.isValid() ? room : cell;
}

void TRDBGrid::drawIndicator(QPainter &painter, const QRect &cell, const ShownRow &row) const {
    // A row that is being added has the number -1, like the corner; the orientation tells the two
    // apart.
    drawHead(painter, cell, Qt::Vertical, row.number);
    painter.setPen(palette().color(QPalette::ButtonText));
    if (row.isCurrent)
        painter.drawText(cell, Qt::AlignCenter, signOf(DataSource()->State()));
}

// --- Titles

bool TRDBGrid::hasFilterButton(int column) const {
    const TField *const field = FieldOf(column);
    return !MainVar::mainRC && !ColFilterBitmap.isNull() && isWiderThanFilter(column) && field &&
           (field->FieldKind == TFieldKind::Data || field->FieldKind == TFieldKind::Lookup ||
            (field->FieldKind == TFieldKind::Calculated && field->LookupDataSet));
}

bool TRDBGrid::isWiderThanFilter(int column) const {
    constexpr int roomForCaption = 5;
    // The width must exceed the sum: with a bitmap 16 wide, 21 is too narrow and 22 is enough. The
    // range test lets callers pass -1 for the narrow column.
    return column >= 0 && column < int(Columns.size()) &&
           Columns[size_t(column)].Width > ColFilterBitmap.width() + roomForCaption;
}

void TRDBGrid::drawTitle(QPainter &painter, const QRect &title, int column) const {
    const QRect cell = drawHead(painter, title, Qt::Horizontal, column);
    if (column < 0)
        return;
    const QString &name = Columns[size_t(column)].FieldName;
    // The names of the marks are empty while unset, so a column without a field name must not
    // match them.
    const auto carries = [&name](const QString &mark) { return !name.isEmpty() && name == mark; };
    const bool hasButton = MouseOverTitle == column + IndicatorOffset && hasFilterButton(column);
    // Both directions share one place. If both name this column, the downward mark wins, provided
    // its picture is loaded.
    const bool isSortedDown = carries(SortDownColumn) && !SortDownBitmap.isNull();

    struct Mark {
        const QImage &picture;
        bool isDue;
        int gap = 0;
    };
    // Laid out from right to left in this order. The test of the size matters because operator[]
    // of a bitset doesn't check its range.
    const Mark marks[] = {
        {isSortedDown ? SortDownBitmap : SortUpBitmap, isSortedDown || carries(SortUpColumn), 1},
        {GroupBitmap, carries(GroupColumn)},
        {SearchBitmap, carries(SearchColumn)},
        {FilterOnBitmap, size_t(column) < ColFilters.size() && ColFilters[size_t(column)]},
    };
    // The left end of what already stands at the right. In a cell from 0 to 99 it starts at 100; a
    // button 16 wide moves it to 83 and a sort mark 10 wide to 72, which leaves 70 for the
    // caption.
    int edge = cell.right() + 1;
    if (hasButton) {
        edge -= ColFilterBitmap.width() + 1;
        // Down counts as one pixel, so the button sinks a little while the mouse is held.
        drawFilterButton(painter, {QPoint(edge, cell.center().y() - ColFilterBitmap.height() / 2 + Down),
                                   ColFilterBitmap.size()});
    }
    for (const Mark &mark : marks) {
        if (!mark.isDue || mark.picture.isNull())
            continue;
        edge -= mark.picture.width() + mark.gap;
        // A mark without room isn't painted but still moves the edge. The width left for the
        // caption is then negative, and FitCaption() gives an empty text.
        if (edge > cell.left())
            painter.drawImage(edge, cell.top(), mark.picture);
    }
    painter.setPen(palette().color(QPalette::ButtonText));
    writeText(painter, cell, FitCaption(TitleOf(column), fontMetrics(), edge - cell.left() - roomBeforeText));
}

// As the style draws the button of a drop-down list under the mouse.
void TRDBGrid::drawFilterButton(QPainter &painter, const QRect &place) const {
    QStyleOptionToolButton button;
    button.initFrom(this);
    button.rect = place;
    button.state |= QStyle::State_MouseOver | (Down ? QStyle::State_Sunken : QStyle::State_Raised);
    // The panel comes first, as the arrow lies on it. The filter bitmap has only given the size of
    // the place.
    style()->drawPrimitive(QStyle::PE_PanelButtonTool, &button, &painter, this);
    style()->drawPrimitive(QStyle::PE_IndicatorArrowDown, &button, &painter, this);
}

// --- Data

bool TRDBGrid::isSelected(int column, const ShownRow &row) const {
    // A marked row is selected in all its cells, and so is the current one with RowSelect;
    // otherwise only the current cell is.
    return selectedRows.contains(row.key) || (row.isCurrent && (RowSelect || column == selectedColumn));
}

void TRDBGrid::drawData(QPainter &painter, const QRect &cell, int column, const ShownRow &row) {
    const bool selected = isSelected(column, row);
    const Qt::Alignment side = sideOf(Columns[size_t(column)], FieldOf(column));
    // value() gives an empty text for a column beyond those that were read.
    QString content = row.texts.value(column);
    // Takes content by reference, so that a second call writes the message of a failed handler in
    // place of the cell's text.
    const auto draw = [&](const QColor &background, const QColor &text) {
        painter.fillRect(cell, background);
        painter.setPen(text);
        writeText(painter, cell, content, side);
    };
    // The ground for the handler to draw on. With a filter bitmap nothing covers it afterwards but
    // the handler's own drawing.
    draw(palette().color(selected ? QPalette::Highlight : QPalette::Base),
         palette().color(selected ? QPalette::HighlightedText : QPalette::Text));
    try {
        if (OnDrawColumnCell)
            OnDrawColumnCell(*this, painter, cell, column, selected);
    } catch (const std::exception &failure) { // a message would be painted over, and come again
        content = QString::fromUtf8(failure.what());
    }
    // The exchange stands first so that the flag is cleared even when a filter bitmap decides: a
    // handler has to set it anew for each cell. Without such a bitmap these fixed colours replace
    // the first drawing even if there is no handler.
    if (!std::exchange(StopDrawing, false) && ColFilterBitmap.isNull())
        draw(selected ? selectedColour : Qt::white, selected ? Qt::white : Qt::black);
}
