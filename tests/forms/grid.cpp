// The data grid over a table in memory.

#include "forms/data/db_grid.h"
#include "forms/house/house_style.h"
#include "forms/house/surface.h"
#include "forms/on_screen.h"
#include "platform/ado/ado_query.h"
#include "support/print_qstring.h"

#include <QAbstractItemView>
#include <QComboBox>
#include <QLineEdit>
#include <QPainter>
#include <QPointer>
#include <QScopedValueRollback>
#include <QScrollBar>

using namespace Qt::StringLiterals;

namespace {

// A grid stands over a table of thirty rows, with a second table that supplies the names for a
// lookup field. The constructor fills both tables before it links table, source and grid, so each
// test begins at the first record with the grid focused. The tests then work the grid by mouse and
// keys, or change the table directly, and check that the two still agree. Cells count from 1 for
// data, as row 0 holds the titles, while grid.Columns counts from 0.
class Grid : public OnScreen {
protected:
    Grid() {
        table.AddField(TFieldType::Integer, u"Lp"_s).FieldKind = TFieldKind::Calculated;
        table.AddField(TFieldType::String, u"Nazwisko"_s, 20);
        table.AddField(TFieldType::Date, u"Od"_s);
        table.AddField(TFieldType::Boolean, u"Aktywny"_s);
        table.AddField(TFieldType::Integer, u"IdeMiejsca"_s);
        // The field shows the Nazwa of the row in places whose X_I equals IdeMiejsca, so 9 reads
        // as Żnin.
        TField &place = table.AddField(TFieldType::String, u"Miejsce"_s, 20);
        place.FieldKind = TFieldKind::Lookup;
        place.KeyFields = u"IdeMiejsca"_s;
        place.LookupDataSet = &places;
        place.LookupKeyFields = u"X_I"_s;
        place.LookupResultField = u"Nazwa"_s;
        places.AddField(TFieldType::Integer, u"X_I"_s);
        places.AddField(TFieldType::String, u"Nazwa"_s, 20);
        places.Open();
        // The keys follow neither the order of the rows nor that of the names, so a test can tell
        // a stored key from a position in the list.
        for (const auto &[key, name] : {std::pair(7, u"Łódź"_s), std::pair(3, u"Żary"_s),
                                        std::pair(5, u"Arłamów"_s), std::pair(9, u"Żnin"_s)}) {
            places.Append();
            places[u"X_I"].SetAsInteger(key);
            places[u"Nazwa"].SetAsString(name);
            places.Post();
        }
        table.Open();
        for (int number = 1; number <= 30; ++number) {
            table.Append();
            table[u"Nazwisko"].SetAsString(u"Łącki %1"_s.arg(number));
            table.Post();
        }
        // Appending leaves the table on row 30, and the tests count from the first.
        table.First();
        source.SetDataSet(&table);
        grid.SetDataSource(&source);
        grid.setGeometry(0, 0, 500, 200);
        window.show();
        QApplication::setActiveWindow(&window);
        grid.setFocus();
        settle();
    }

    // Runs what is waiting in the event queue, so that checks see the grid after its delayed work.
    void settle() { QApplication::processEvents(); }
    void click(int ACol, int ARow, Qt::KeyboardModifiers held = {}) {
        QTest::mouseClick(grid.viewport(), Qt::LeftButton, held, grid.CellRect(ACol, ARow).center());
        settle();
    }
    // The key goes to whatever has the focus: the cell's editor if one is open, otherwise the
    // grid. Some widget must have it.
    void press(int key) {
        QTest::keyClick(QApplication::focusWidget(), Qt::Key(key));
        settle();
    }
    QColor cornerOf(int ACol, int ARow) { // where no text stands
        return grid.viewport()->grab().toImage().pixelColor(grid.CellRect(ACol, ARow).bottomRight() -
                                                            QPoint(1, 1));
    }

    // places is declared first and so destroyed last, because a field of table points to it.
    TADODataSet places, table;
    TDataSource source;
    // The window is the parent and owns the grid, so nothing here deletes it.
    TRDBGrid &grid = *new TRDBGrid(&window);
};

// The order is that of the AddField calls. SetSelectedIndex and Columns count from 0, so surname
// is 2 here but Columns[1] there.
enum { lp = 1, surname, since, active, placeKey, place }; // grid columns

} // namespace

TEST_F(Grid, AndTableFollowEachOther) {
    const int whole = grid.VisibleRowCount();
    EXPECT_EQ(grid.Row(), 1);
    table.SetRecNo(20);
    EXPECT_EQ(grid.Row(), whole) << "the last row in view";
    click(surname, 2);
    // Record 20 is the last in view, so the top one is 20 - whole + 1 and row 2 holds the next.
    // With 10 rows in view that is record 12; two steps up lead to 10, one above the old top, and
    // the view scrolls with it.
    EXPECT_EQ(table.RecNo(), 20 - whole + 2);
    press(Qt::Key_Up);
    press(Qt::Key_Up);
    EXPECT_EQ(table.RecNo(), 20 - whole);
    EXPECT_EQ(grid.Row(), 1);

    int scrolls = 0, moves = 0;
    grid.OnTopLeftChanged = [&](QObject &) { ++scrolls; };
    table.AfterScroll = [&](TDataSet &) { ++moves; };
    // The scroll bar moves the view alone: one change of the top row and no move in the table.
    grid.verticalScrollBar()->setValue(1);
    settle();
    EXPECT_EQ(std::pair(scrolls, moves), std::pair(1, 0)) << "looking around leaves the row";

    table.SetRecNo(2);
    settle();
    // There is no settle() after this move, so the click meets a grid that still shows record 2 as
    // current.
    table.Next();
    click(surname, 2);
    EXPECT_EQ(table.RecNo(), 2) << "it was still drawn as the current one";

    table.Close();
    settle();
    EXPECT_EQ(grid.MouseToCell({100, 60}), TRDBGrid::Cell()) << "no rows";
}

TEST_F(Grid, LeavesOutWhatAFilterRefuses) {
    // Of thirty names only numbers 10, 20 and 30 pass, so the third row must be Łącki 30.
    table.OnFilterRecord = [this](TDataSet &, bool &accept) {
        accept = table[u"Nazwisko"].AsString().endsWith(u'0');
    };
    table.SetFiltered(true);
    settle();
    click(surname, 3);
    EXPECT_EQ(table[u"Nazwisko"].AsString(), u"Łącki 30"_s);
    EXPECT_EQ(grid.Row(), 3);
}

TEST_F(Grid, EditsInPlace) {
    click(surname, 2);
    // The first letter goes to the grid and opens the editor; the rest goes to the editor, which
    // has the focus by then.
    type(grid, u"Ż");
    type(*QApplication::focusWidget(), u"uk");
    EXPECT_EQ(table.State(), TDataSetState::Edit) << "as soon as something is typed";
    // Down stores the text and goes to the next record, hence the step back to read it.
    press(Qt::Key_Down);
    EXPECT_EQ(table.RecNo(), 3);
    table.Prior();
    EXPECT_EQ(table[u"Nazwisko"].AsString(), u"Żuk"_s);

    press(Qt::Key_F2);
    type(*QApplication::focusWidget(), u"x");
    // Post has to fetch the text from the open editor, or "x" would be lost.
    table.Post(); // by somebody who doesn't know of the editor
    EXPECT_EQ(table[u"Nazwisko"].AsString(), u"x"_s);

    press(Qt::Key_F2);
    type(*QApplication::focusWidget(), u"y");
    press(Qt::Key_Escape);
    EXPECT_EQ(table.State(), TDataSetState::Browse);
    EXPECT_EQ(table[u"Nazwisko"].AsString(), u"x"_s);

    click(since, 2);
    type(grid, u"3");
    // A refused value leaves the editor open with the focus, and Cancel then drops the text so
    // that the field stays null.
    EXPECT_THROW(table.Post(), DatabaseError) << "no date";
    EXPECT_TRUE(qobject_cast<QLineEdit *>(QApplication::focusWidget())) << "what was typed can be mended";
    table.Cancel();
    EXPECT_TRUE(table[u"Od"].IsNull());

    click(active, 2);
    type(grid, u"T");
    press(Qt::Key_Return);
    EXPECT_TRUE(table[u"Aktywny"].AsBoolean());
    grid.SetSelectedIndex(place - TRDBGrid::IndicatorOffset);
    // "Ż" fits both Żary and Żnin; the "n" that follows settles it on Żnin, key 9.
    type(grid, u"Ż");
    type(*QApplication::focusWidget(), u"n");
    press(Qt::Key_Return);
    EXPECT_EQ(table[u"IdeMiejsca"].AsInteger(), 9) << "a lookup's choice is its key";
    press(Qt::Key_F2);
    // The list keeps the order in which places was filled, so two steps up from Żnin pass Arłamów
    // and end at Żary, key 3.
    press(Qt::Key_Up);
    press(Qt::Key_Up);
    press(Qt::Key_Return);
    EXPECT_EQ(table[u"IdeMiejsca"].AsInteger(), 3);
    press(Qt::Key_F2);
    press(Qt::Key_Tab);
    EXPECT_TRUE(grid.hasFocus()) << "after the last column";
}

// On a display an opening list takes the keyboard twice: the second time like any control that is entered.
TEST_F(Grid, ACellIsNotLeftForItsOwnList) {
    for (const int column : {active, place}) {
        grid.SetSelectedIndex(column - TRDBGrid::IndicatorOffset);
        press(Qt::Key_F2);
        // The editor may be deleted while events run. QPointer then becomes null and the assertion
        // below fails instead of reading a dead object.
        const QPointer<QComboBox> list = qobject_cast<QComboBox *>(QApplication::focusWidget());
        ASSERT_TRUE(list);
        list->showPopup();
        // Neither loss of focus may close the editor, as its own list has the keyboard.
        for (const Qt::FocusReason reason : {Qt::PopupFocusReason, Qt::OtherFocusReason}) {
            QFocusEvent taken(QEvent::FocusOut, reason);
            QApplication::sendEvent(list, &taken);
        }
        settle();
        ASSERT_TRUE(list && list->view()->isVisible());
        QTest::keyClick(list->view(), Qt::Key_Down);
        QTest::keyClick(list->view(), Qt::Key_Return);
        settle();
        EXPECT_TRUE(grid.hasFocus());
    }
    EXPECT_FALSE(table[u"Aktywny"].IsNull());
    EXPECT_FALSE(table[u"IdeMiejsca"].IsNull());
}

TEST_F(Grid, TabTakesWhatIsMarkedInACellsListAndGoesToTheNext) {
    grid.SetSelectedIndex(place - TRDBGrid::IndicatorOffset);
    press(Qt::Key_F2);
    auto *const list = qobject_cast<QComboBox *>(QApplication::focusWidget());
    ASSERT_TRUE(list);
    list->showPopup();
    // Down goes from Łódź, the first entry, to Żary, key 3. Backtab has to store that mark without
    // Return and open the editor one column to the left.
    QTest::keyClick(list->view(), Qt::Key_Down);
    QTest::keyClick(list->view(), Qt::Key_Backtab);
    QApplication::setActiveWindow(&window); // as a display does when the list has gone
    EXPECT_EQ(table[u"IdeMiejsca"].AsInteger(), 3);
    EXPECT_EQ(grid.Col(), placeKey);
    EXPECT_TRUE(qobject_cast<QLineEdit *>(QApplication::focusWidget()));
    press(Qt::Key_Escape);
}

TEST_F(Grid, TakesAmountsAsItShowsThemAndRefusesOthersInPolish) {
    TADODataSet pay;
    pay.AddField(TFieldType::Currency, u"Kwota"_s);
    pay.AddField(TFieldType::Date, u"Od"_s);
    pay.Open();
    pay.Append();
    pay.Post();
    source.SetDataSet(&pay);
    settle();
    // The column counts from 0 here, as it goes to SetSelectedIndex and not to a cell. Post makes
    // the grid hand over the text, so a refusal comes out of this call as an exception.
    const auto enterInto = [&](int column, const QString &text) {
        grid.SetSelectedIndex(column);
        type(grid, text.first(1));
        type(*QApplication::focusWidget(), text.sliced(1));
        pay.Post();
    };
    // The thousands may be parted by a space, a no-break space or nothing; all three give 1234.56.
    for (const QString &amount : {u"1 234,56"_s, u"1\u00A0234,56"_s, u"1234,56"_s}) {
        enterInto(0, amount);
        EXPECT_EQ(pay[u"Kwota"].AsFloat(), 1234.56) << amount.toStdString();
    }
    // Two commas make no number and February has no 31st day. The message names the field and
    // repeats the text as typed.
    for (const auto &[column, text, refusal] :
         {std::tuple(0, u"1,2,3"_s, u"Nieprawidłowa wartość w polu \"Kwota\": 1,2,3"_s),
          std::tuple(1, u"31-02-2025"_s, u"Nieprawidłowa wartość w polu \"Od\": 31-02-2025"_s)}) {
        try {
            enterInto(column, text);
            // Reached only if the text was accepted, which is the failure here.
            ADD_FAILURE() << text.toStdString();
        } catch (const Exception &error) {
            EXPECT_EQ(error.message(), refusal);
        }
        // Without this the refused text would still be open when the next case begins.
        pay.Cancel();
    }
    // pay is local and goes before the grid does, so the source returns to the fixture's table
    // first.
    source.SetDataSet(&table);
}

TEST_F(Grid, KeepsARefusedTextToBeMended) {
    int refusals = 0;
    table[u"Od"].OnSetText = [&](TField &, const QString &) {
        ++refusals;
        throw Exception(u"no date"_s);
    };
    click(since, 2);
    type(grid, u"3");
    // The click both leaves the editor and asks for another row. The text may be tried only once,
    // and the refusal keeps the table on record 2.
    click(since, 4);
    EXPECT_EQ(refusals, 1) << "one message for one click";
    EXPECT_EQ(table.RecNo(), 2);
    const auto *const edit = qobject_cast<QLineEdit *>(QApplication::focusWidget());
    ASSERT_TRUE(edit);
    EXPECT_EQ(edit->text(), u"3"_s);
    // The handler refers to the local refusals, so the text is given up while that still exists.
    press(Qt::Key_Escape);
}

TEST_F(Grid, StoresWhatWasTypedInItsOwnField) {
    const auto typeInto = [&](int ACol, QStringView text) {
        click(ACol, 2);
        type(grid, text.first(1));
        type(*QApplication::focusWidget(), text.sliced(1));
    };
    typeInto(surname, u"Brzęczyszczykiewicz-Nowak");
    // The columns change under an open editor. Cell column 2 now means IdeMiejsca, yet the text
    // must go to Nazwisko, where it was typed. The field holds 20 characters, so it ends after the
    // hyphen.
    grid.Columns = {{.FieldName = u"Nazwisko"_s}, {.FieldName = u"IdeMiejsca"_s}};
    grid.RefreshParams();
    settle();
    EXPECT_EQ(grid.Columns.size(), 2u) << "a host's columns stay";
    EXPECT_EQ(table[u"Nazwisko"].AsString(), u"Brzęczyszczykiewicz-"_s) << "as much as the field holds";
    EXPECT_TRUE(table[u"IdeMiejsca"].IsNull());

    typeInto(1, u"Żuk");
    grid.MultiSelect = true;
    grid.ToggleRowSelection();
    // With no columns of the host's own, the grid makes them from the new table: two, as places
    // has two fields. The change of source must also store the open text in the old table first.
    grid.Columns.clear();
    TDataSource other;
    other.SetDataSet(&places);
    grid.SetDataSource(&other);
    EXPECT_EQ(table[u"Nazwisko"].AsString(), u"Żuk"_s);
    EXPECT_EQ(grid.SelectedRows().size(), 0u) << "the same key is another row there";
    EXPECT_EQ(grid.Columns.size(), 2u) << "at once, for those who change them";
}

TEST_F(Grid, GivesItsTextToARuleThatWalksTheTable) {
    // Types into record 2, then lets walk move the table while the controls are disabled, and
    // comes back to record 2 for the check.
    const auto typeAndWalk = [&](QStringView text, auto &&walk) {
        click(surname, 2);
        type(grid, text);
        table.DisableControls();
        walk();
        table.EnableControls();
        settle();
        table.SetRecNo(2);
    };
    typeAndWalk(u"Ż", [&] { table.First(); });
    EXPECT_EQ(table[u"Nazwisko"].AsString(), u"Ż"_s) << "a button of a tool bar leaves the keyboard here";
    // Cancel gives up "Q", so the Edit and Post that follow on record 1 must not pick it up.
    typeAndWalk(u"Q", [&] {
        table.Cancel();
        table.First();
        table.Edit();
        table.Post();
    });
    EXPECT_EQ(table[u"Nazwisko"].AsString(), u"Ż"_s);
    table.First();
    EXPECT_EQ(table[u"Nazwisko"].AsString(), u"Łącki 1"_s) << "given up, so it goes into no other row";
}

TEST_F(Grid, RefusesAnEditor) {
    // An editor is open if the focus has left the grid. Escape closes it, so the next call begins
    // from the grid again.
    const auto opens = [&](int column) {
        click(column, 2);
        press(Qt::Key_F2);
        const bool isOpen = QApplication::focusWidget() != &grid;
        press(Qt::Key_Escape);
        return isOpen;
    };
    // A calculated field has nothing to type into.
    EXPECT_FALSE(opens(lp));
    EXPECT_TRUE(opens(surname));
    grid.OnShowEditor = [](TRDBGrid &, TField *field, bool &allow) {
        allow = field->FieldName != u"Nazwisko";
    };
    EXPECT_FALSE(opens(surname));
    EXPECT_TRUE(opens(since));
}

TEST_F(Grid, KeepsFixedColumnsAndHeights) {
    // Six columns of 150 need 900 in a grid 500 wide, so End has to scroll sideways.
    for (TColumn &column : grid.Columns)
        column.Width = 150;
    table.Last();
    settle();
    grid.SetRowsHeight(30);
    EXPECT_EQ(grid.Row(), grid.VisibleRowCount()) << "fewer rows fit, but the current one stays in view";
    // Two fixed columns are the one before lp and lp itself: lp stays in view while surname
    // scrolls away.
    grid.SetFixCols(2);
    press(Qt::Key_End);
    EXPECT_EQ(grid.Col(), int(place));
    EXPECT_FALSE(grid.CellRect(lp, 0).isEmpty());
    EXPECT_TRUE(grid.CellRect(surname, 0).isEmpty());
    EXPECT_GT(grid.LeftCol(), int(surname));
    table.Close();
    table.Open();
    grid.RefreshParams();
    EXPECT_EQ(grid.RowsHeight(), 30);
    EXPECT_EQ(grid.GetFixCols(), 2);
    // SetRowsHeight leaves the title row at its own height.
    EXPECT_EQ(grid.CellRect(lp, 0).height(), 17);
}

TEST_F(Grid, MarksItsTitles) {
    QImage red(8, 8, QImage::Format_ARGB32);
    red.fill(Qt::red);
    // Counts the red pixels on one line of a title. Each mark is 8 wide, so 24 means three marks.
    const auto reds = [&](int column) {
        const QRect title = grid.CellRect(column, 0);
        const QImage picture = grid.viewport()->grab(title).toImage();
        int count = 0;
        for (int x = 0; x < picture.width(); ++x)
            count += picture.pixelColor(x, 2) == Qt::red;
        return count;
    };
    grid.Columns[1].Width = 100;
    grid.SortDownBitmap = grid.SortUpBitmap = grid.SearchBitmap = grid.FilterOnBitmap = red;
    // The column is named for both directions and still gets one sorting mark.
    grid.SortDownColumn = grid.SortUpColumn = u"Nazwisko"_s;
    EXPECT_EQ(reds(surname), 8) << "one for sorting";
    grid.SearchColumn = u"nazwisko"_s;
    EXPECT_EQ(reds(surname), 8) << "names are compared exactly";
    grid.SearchColumn = u"Nazwisko"_s;
    grid.ColFilters[1] = true;
    EXPECT_EQ(reds(surname), 24);
    EXPECT_EQ(reds(since), 0);
    grid.GroupBitmap = red;
    // An empty field name equals the empty name of the group column, and that must not count as a
    // match.
    grid.Columns[2].FieldName.clear();
    EXPECT_EQ(reds(since), 0) << "nothing is grouped, least of all a column without a field";
    grid.Columns[1].Width = 20;
    EXPECT_EQ(reds(surname), 16) << "the third doesn't fit";

    grid.Columns[1].Width = 100;
    grid.ColFilterBitmap = red;
    const QRect title = grid.CellRect(surname, 0);
    const auto isOverButton = [&](int fromRight) {
        // right() is the last pixel inside the title, so the 1 makes fromRight count from the edge
        // itself. The button begins 19 pixels from there.
        QTest::mouseMove(grid.viewport(), {title.right() + 1 - fromRight, 5});
        settle();
        return grid.TitleFilter;
    };
    EXPECT_EQ(QList({isOverButton(20), isOverButton(19), isOverButton(5)}), QList({false, true, true}));
    EXPECT_EQ(grid.MouseOverTitle, int(surname));
}

TEST_F(Grid, MovesAColumnWithItsFilterMark) {
    grid.ColFilters[1] = true;
    const auto drag = [&] {
        QTest::mousePress(grid.viewport(), Qt::LeftButton, {}, grid.CellRect(surname, 0).center());
        QTest::mouseRelease(grid.viewport(), Qt::LeftButton, {}, grid.CellRect(since, 0).center());
        return grid.Columns[2].FieldName;
    };
    grid.DisableColMoving = true;
    EXPECT_EQ(drag(), u"Od"_s);
    grid.DisableColMoving = false;
    EXPECT_EQ(drag(), u"Nazwisko"_s);
    // ColFilters goes by column index, so the mark has to move from 1 to 2 with its column.
    EXPECT_TRUE(grid.ColFilters[2] && !grid.ColFilters[1]);
    settle();
    EXPECT_EQ(grid.Columns[2].FieldName, u"Nazwisko"_s) << "the order stays";
    source.SetDataSet(&places);
    EXPECT_EQ(grid.Columns.size(), 2u) << "but another table has other columns";
}

TEST_F(Grid, ColoursItsCells) {
    grid.RowSelect = true;
    const QColor chosen(0x70, 0x70, 0xCC);
    EXPECT_EQ(cornerOf(active, 1), chosen);
    EXPECT_EQ(cornerOf(active, 2), Qt::white);
    grid.OnDrawColumnCell = [](TRDBGrid &sender, QPainter &painter, const QRect &cell, int, bool) {
        painter.fillRect(cell, Qt::green);
        // Keeps the grid from drawing its own content over the green.
        sender.StopDrawing = true;
    };
    EXPECT_EQ(cornerOf(active, 2), Qt::green);
    grid.OnDrawColumnCell = {};
    // Merely having a filter picture, even with no filter set, changes the selection to the
    // palette's colour.
    grid.ColFilterBitmap = QImage(8, 8, QImage::Format_ARGB32);
    EXPECT_EQ(cornerOf(active, 1), grid.palette().color(QPalette::Highlight));

    grid.MultiSelect = true;
    grid.ColFilterBitmap = {};
    click(surname, 3, Qt::ControlModifier);
    // Makes row 4 current, so the colour of row 3 can come only from its mark.
    click(surname, 4);
    EXPECT_EQ(cornerOf(active, 3), chosen);
    EXPECT_EQ(grid.SelectedRows().size(), 1u);
}

TEST_F(Grid, ShortensCaptions) {
    const QFontMetrics font = grid.fontMetrics();
    const auto fitted = [&](const QString &room) {
        // The room is given as a text whose width is allowed. Letters give way first, then the
        // dots themselves, and no width leaves an empty caption.
        return FitCaption(u"Nazwisko"_s, font, font.horizontalAdvance(room));
    };
    EXPECT_EQ(fitted(u"Nazwisko"_s), u"Nazwisko"_s);
    EXPECT_EQ(fitted(u"Naz..."_s), u"Naz..."_s);
    EXPECT_EQ(fitted(u"..."_s), u"..."_s);
    EXPECT_EQ(fitted(u"."_s), u"."_s);
    EXPECT_EQ(fitted({}), QString());
}

TEST_F(Grid, TitlesHaveTheFaceThatTheStyleGivesThem) {
    HouseStyle style;
    grid.setStyle(&style);
    const QRect title = grid.CellRect(2, 0);
    const auto faceAt = [&](int y) {
        return grid.viewport()->grab().toImage().pixelColor(title.right() - 8, y);
    };
    EXPECT_EQ(faceAt(title.top()), houseGrey(1));
    EXPECT_EQ(faceAt(title.bottom()), houseGrey(10));
    const QScopedValueRollback sap(MainVar::mainSAP, true);
    EXPECT_EQ(faceAt(title.bottom()), houseGrey(4));
    // setStyle() doesn't take ownership, so the grid must let go of the style before the local
    // object is destroyed.
    grid.setStyle(nullptr);
}
