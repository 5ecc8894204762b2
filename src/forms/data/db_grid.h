#pragma once

#include "forms/control.h"
#include "platform/dataset/data_source.h"
#include "platform/dataset/dataset.h"

#include <QAbstractScrollArea>
#include <QImage>
#include <QStyle>
#include <QTimer>

#include <bitset>
#include <optional>
#include <set>

class CellEditor;

// A column of a data grid: a field of its table, and how it is shown.
struct TColumn {
    QString FieldName;
    QString Title = {};                              // empty: the field's label
    int Width = 0;                                   // 0: as wide as the field needs
    std::optional<Qt::AlignmentFlag> Alignment = {}; // none: numbers stand at the right
    bool ReadOnly = false;
    QStringList PickList = {}; // what people may choose from while they edit
    int DropDownRows = 7;      // of that list
    int Tag = 0;
};

// Shows the rows of a table, the current one marked, and lets people move among them and edit them. Its
// titles carry marks for sorting, grouping, searching and filtering, which whoever does these sets.
//
// Grid columns count the narrow one at the left, which marks the current row, and grid rows the titles: the
// cell 1, 1 is the first with data. Columns, ColFilters and SelectedIndex count the data alone, from 0.
class TRDBGrid : public QAbstractScrollArea, public FittedControl, private TDataLink {
public:
    explicit TRDBGrid(QWidget *parent = nullptr);
    ~TRDBGrid() override;

    using TDataLink::DataSource;
    void SetDataSource(TDataSource *source);
    TDataSet *OpenTable() const; // none while it is closed

    // Empty ones are filled with all fields when the table is open. Call RefreshParams after a change.
    std::vector<TColumn> Columns;
    TField *FieldOf(int column) const; // none for an unknown column or a closed table
    QString TitleOf(int column) const;
    void RefreshParams();

    int SelectedIndex() const { return selectedColumn; } // the column of the current cell
    void SetSelectedIndex(int column);
    int Col() const { return selectedColumn + IndicatorOffset; }
    int Row() const; // of the current record; 0 while it is out of view
    int LeftCol() const { return GetFixCols() + scrolledColumns; } // the first after the fixed ones
    int VisibleRowCount() const;                                   // that fit whole
    int VisibleColCount() const;
    static constexpr int IndicatorOffset = 1;

    struct Cell {
        int ACol = -1, ARow = -1; // -1: outside
        friend bool operator==(const Cell &, const Cell &) = default;
    };
    Cell MouseToCell(QPoint point) const;     // of the viewport
    QRect CellRect(int ACol, int ARow) const; // in the viewport; empty while out of view

    int RowsHeight() const { return rowHeight; }
    void SetRowsHeight(int height);
    void SetFixCols(int count); // columns that stay while the others scroll, the narrow one included
    int GetFixCols() const { return fixedColumns; }

    bool ReadOnly = false;
    bool RowSelect = false;   // the whole row is marked, and no cell can be edited
    bool MultiSelect = false; // people mark rows with Ctrl+click or Ctrl+Space
    void ToggleRowSelection();
    // By the key of their table, until that is closed. Without a key of one whole number the marks go when
    // the rows are read again.
    const std::set<qint64> &SelectedRows() const { return selectedRows; }

    // --- Titles ---

    // Loaded by whoever uses the grid; an empty one shows no such mark.
    QImage ColFilterBitmap, SortDownBitmap, SortUpBitmap, GroupBitmap, SearchBitmap, FilterOnBitmap;
    QString SortUpColumn, SortDownColumn, GroupColumn, SearchColumn; // field names
    std::bitset<513> ColFilters;                                     // by column
    int MouseOverTitle = -1;  // the grid column whose title is under the mouse
    bool TitleFilter = false; // the mouse is over the filter button of that title
    bool Down = false;        // a mouse button is held on the grid
    bool DisableColMoving = false;

    // --- Events; the grid has done its own part ---

    using MouseEvent = std::function<void(TRDBGrid &Sender, const QMouseEvent &Event)>;
    MouseEvent OnMouseDown, OnMouseUp, OnMouseMove;
    NotifyEvent OnMouseLeave, OnTopLeftChanged;
    std::function<void(TRDBGrid &Sender, const QKeyEvent &Event)> FOnKeyDown2;
    std::function<void(TRDBGrid &Sender, TField *Field, bool &AllowEdit)> OnShowEditor;
    // Draws over the grid's own cell. Without a filter bitmap the grid then colours the cell and writes its
    // text, unless the handler sets StopDrawing.
    std::function<void(TRDBGrid &Sender, QPainter &Painter, const QRect &Rect, int Column, bool Selected)>
        OnDrawColumnCell;
    bool StopDrawing = false;

    void fitParts(double factor) override;

protected:
    void DataChanged(TDataChange Change, TField *Field) override;
    void StateChanged() override;
    void UpdateRecord() override;

    void paintEvent(QPaintEvent *event) override;
    void resizeEvent(QResizeEvent *event) override;
    void changeEvent(QEvent *event) override;
    void scrollContentsBy(int dx, int dy) override;
    void mousePressEvent(QMouseEvent *event) override;
    void mouseDoubleClickEvent(QMouseEvent *event) override { mousePressEvent(event); }
    void mouseReleaseEvent(QMouseEvent *event) override;
    void mouseMoveEvent(QMouseEvent *event) override;
    void enterEvent(QEnterEvent *event) override;
    void leaveEvent(QEvent *event) override;
    void keyPressEvent(QKeyEvent *event) override;

private:
    friend class CellEditor;

    struct ShownRow {
        int number = -1; // in the table, from 1; -1: it is being added
        bool isCurrent = false;
        TBookmark bookmark = {};
        qint64 key = -1;
        QStringList texts = {}; // by column; empty for those out of view
    };
    struct ShownColumn {
        int column, left, width; // column: of the grid
    };

    // --- db_grid.cpp ---
    void outdated();
    void catchUp(); // with what has changed since the rows were read
    void readRows(TDataSet &table);
    void showNumber(TDataSet &table, int number);
    ShownRow readRow(const TDataSet &table, int number) const;
    QStringList readTexts(int number) const;

    // --- db_grid_layout.cpp ---
    void fillColumns();
    void fitColumns(); // those without a width
    void fitRowsToFont();
    void fitScrollBars(int rowCount);
    std::vector<ShownColumn> shownColumns() const;
    int topOf(int ARow) const;

    // --- db_grid_cells.cpp ---
    // Of a column, or of a row; the corner has the number -1. Gives the room for what it says.
    QRect drawHead(QPainter &painter, const QRect &cell, Qt::Orientation of, int number) const;
    void drawIndicator(QPainter &painter, const QRect &cell, const ShownRow &row) const;
    void drawTitle(QPainter &painter, const QRect &cell, int column) const;
    void drawFilterButton(QPainter &painter, const QRect &place) const;
    void drawData(QPainter &painter, const QRect &cell, int column, const ShownRow &row);
    bool hasFilterButton(int column) const; // when the mouse is over its title
    bool isWiderThanFilter(int column) const;
    bool isSelected(int column, const ShownRow &row) const;

    // --- db_grid_input.cpp ---
    void tell(const MouseEvent &handler, const QMouseEvent &event);
    void goTo(const ShownRow &row);
    void clickCell(Cell cell, Qt::KeyboardModifiers held);
    int titleEdgeAt(QPoint mouse) const; // the column that ends there; -1 for none
    void lookAtTitle(QPoint mouse, int column);
    void moveColumn(int from, int to);
    bool actOnKey(const QKeyEvent &event);
    bool canShowEditor();
    void showEditor();
    void closeEditor(bool keepsText);
    void giveUpEditor();

    int rowHeight = 0, titleHeight = 0, ownRowHeight = 0;
    int fixedColumns = IndicatorOffset, scrolledColumns = 0, selectedColumn = 0;
    QStringList columnsOfFields; // as they were filled in

    int top = 1; // number of the first row in view
    std::pair<int, int> toldCorner{1, 0};
    bool followsCurrent = true; // which may be out of view once people have scrolled
    bool isOutdated = true, fitsScrollBars = false;
    std::vector<ShownRow> rows;
    QString failure; // why they can't be read
    std::set<qint64> selectedRows;
    const TDataSet *followedTable = nullptr; // none while it is closed
    QTimer reading;
    CellEditor *editor = nullptr;

    enum class Drag : quint8 { none, width, column } drag = Drag::none;
    int draggedColumn = -1;
    QPoint dragStart;
};

// Shows a text of another table, whose rows people choose from. The server may have read it along.
inline bool isLookup(const TField &field) {
    return field.LookupDataSet && !field.KeyFields.isEmpty() && field.FieldKind != TFieldKind::Calculated;
}

// Such a column shows the number of the row, and nobody edits it.
inline bool isOrdinalNumber(const TField &field) { return field.FieldName == u"Lp"; }

// Of a style that leaves the text of a title more room than the title has.
inline constexpr QStyle::SubElement roomOfTitle = QStyle::SubElement(QStyle::SE_CustomBase + 1);

// Shortened until it fits, with "..." at its end.
QString FitCaption(const QString &text, const QFontMetrics &font, int width);
