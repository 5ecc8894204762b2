/*
 * Puts an edit or a drop-down list over the current cell of a data grid and carries what people
 * enter into the row. The constructor picks the control: a lookup or Boolean field gives a list
 * whose choices hold values, a pick list gives one that takes free text too, and other fields get
 * an edit. Empty targets mean that the field gets the text itself. The first change puts the table
 * into edit mode, and store() writes only after that. Keys and loss of focus arrive through the
 * event filter, which has the grid close the editor.
 */
#include "forms/data/cell_editor.h"

#include "forms/controls/open_list.h"
#include "forms/data/db_grid.h"
#include "forms/data/field_link.h"
#include "foundation/main_var.h"

#include <QAbstractItemView>
#include <QComboBox>
#include <QKeyEvent>
#include <QLineEdit>
#include <QScopedValueRollback>

using namespace Qt::StringLiterals;

namespace {

// In remote view the host shows the list.
class CellList : public QComboBox {
public:
    CellList(TRDBGrid &grid, int message) : QComboBox(grid.viewport()), grid(grid), message(message) {
        view()->installEventFilter(this);
    }

    // As the list itself does, so that further letters continue these.
    void search(const QString &typed) {
        // The view has a current item of its own, which may differ from the box's while the list
        // is closed. It is set first so that the search starts from what the cell shows; without a
        // match the choice stays.
        view()->setCurrentIndex(model()->index(currentIndex(), 0));
        view()->keyboardSearch(typed);
        setCurrentIndex(view()->currentIndex().row());
    }

    bool isTyping = false; // who looks for an item by keys may not have found it yet

protected:
    void keyPressEvent(QKeyEvent *event) override {
        // The rollback restores the former value rather than false, so nested events leave the
        // flag right. The handler of activated reads it to decide whether the editor closes.
        const QScopedValueRollback typing(isTyping, true);
        QComboBox::keyPressEvent(event);
    }
    bool eventFilter(QObject *watched, QEvent *event) override {
        const QScopedValueRollback goesOn(isTyping, true); // the next cell is the editor's business
        return (watched == view() && leaveByTab(*this, *event)) || QComboBox::eventFilter(watched, event);
    }
    void showPopup() override {
        if (MainVar::mainRC)
            sendToOwner(grid, message, grid.SelectedIndex(), asParameter(grid));
        else
            QComboBox::showPopup();
    }

private:
    TRDBGrid &grid;
    const int message;
};

} // namespace

// Needs an open table and a selected column with a field, as FieldOf() gives none otherwise.
CellEditor::CellEditor(TRDBGrid &grid)
    : grid(grid), fieldName(grid.Columns[size_t(grid.SelectedIndex())].FieldName) {
    const TColumn &column = grid.Columns[size_t(grid.SelectedIndex())];
    const TField &field = *grid.FieldOf(grid.SelectedIndex());
    if (isLookup(field)) {
        targets = field.KeyFields.split(u';');
        choices = rowsOfLookup(field);
    } else if (field.DataType() == TFieldType::Boolean) {
        targets = {field.FieldName};
        choices = {{u"Tak"_s, {true}}, {u"Nie"_s, {false}}};
    } else {
        for (const QString &text : column.PickList)
            choices.push_back({text});
    }
    if (targets.isEmpty() && choices.empty())
        makeEdit(field);
    else
        makeList(column, field);
    // The editor becomes a child of its own control, so the deletion that close() asks for takes
    // both.
    setParent(control);
    control->setFont(grid.font());
    control->installEventFilter(this);
    place();
    control->show();
    control->setFocus();
}

void CellEditor::makeEdit(const TField &field) {
    auto *const edit = new QLineEdit(field.Text(), grid.viewport());
    edit->setMaxLength(longestText(field));
    edit->setFrame(false);
    edit->selectAll();
    // textEdited comes from people's typing alone, not from setText(). So the text put in above is
    // no change, and type() has to call change() itself.
    connect(edit, &QLineEdit::textEdited, this, [this] { change(); });
    control = edit;
}

void CellEditor::makeList(const TColumn &column, const TField &field) {
    const QString chosen = targets.isEmpty() ? field.Text() : field.DisplayText();
    auto *const list = new CellList(grid, isLookup(field) ? dropDataListMessage : dropPickListMessage);
    for (const Choice &choice : choices)
        list->addItem(choice.text, choice.values.empty() ? QString() : choice.values.front().toString());
    list->setMaxVisibleItems(column.DropDownRows);
    list->setEditable(targets.isEmpty());
    // The first item added to a list becomes current by itself. For a text that is not among the
    // items findText() gives -1, which takes that choice away again; without free text, write()
    // then leaves the row alone.
    list->setCurrentIndex(list->findText(chosen));
    if (list->isEditable()) {
        // Selecting -1 empties the edit line, so the cell's text goes in afterwards. The signal is
        // connected last, or this would count as a change.
        list->setEditText(chosen);
        connect(list, &QComboBox::editTextChanged, this, [this] { change(); });
    }
    // Comes when people pick an item, even the same one again, but not from setCurrentIndex().
    connect(list, &QComboBox::activated, this, [this, list] {
        change();
        if (!list->isTyping)
            shielded([this] { grid.closeEditor(true); });
    });
    control = list;
}

std::vector<CellEditor::Choice> CellEditor::rowsOfLookup(const TField &field) const {
    std::vector<Choice> rows;
    TDataSet &table = *field.LookupDataSet;
    const QStringList keys = field.LookupKeyFields.split(u';');
    table.Open();
    // The order of these rows becomes that of the list's items: write() uses the current index of
    // the list as an index into the choices.
    table.LookAlong(1, 1, [&](int) {
        const TField &result = table.FieldByName(field.LookupResultField);
        Choice &row = rows.emplace_back(result.DisplayText(), Variant::Array(), result.Value());
        for (const QString &key : keys)
            row.values.push_back(table.FieldByName(key).Value());
        return true;
    });
    return rows;
}

void CellEditor::close() {
    // The filter goes first: moving the focus or hiding the control sends FocusOut, which would
    // ask the grid to close the editor again.
    control->removeEventFilter(this);
    if (control->hasFocus())
        grid.setFocus();
    control->hide();
    control->deleteLater(); // it may be telling of a key
}

void CellEditor::place() {
    const int row = grid.Row();
    // Row 0 means that the current row is out of view. An empty rectangle keeps the keyboard focus
    // in the control, which hiding it would lose.
    control->setGeometry(row > 0 ? grid.CellRect(grid.Col(), row) : QRect());
}

void CellEditor::type(const QString &text) {
    if (auto *const edit = qobject_cast<QLineEdit *>(control))
        edit->setText(text);
    else if (auto *const list = static_cast<CellList *>(control); list->isEditable())
        list->setEditText(text);
    else
        list->search(text);
    change();
}

// --- What was typed

void CellEditor::change() {
    // While beginning is set, Edit() can't lead back into here, and the grid's DataChanged()
    // leaves the editor open though the row may be read again. If the edit can't begin, the editor
    // closes without its text.
    if (changed || beginning)
        return;
    {
        const QScopedValueRollback edit(beginning, true);
        changed = shielded([this] { grid.OpenTable()->Edit(); });
    }
    if (!changed)
        shielded([this] { grid.closeEditor(false); });
}

void CellEditor::store() {
    if (!std::exchange(changed, false)) // first: a handler of the field may post the row
        return;
    try {
        write();
    } catch (...) {
        // The text still counts as not stored, so a later store() tries again.
        changed = true;
        throw;
    }
}

void CellEditor::write() {
    TDataSet &table = *grid.OpenTable();
    TField &field = table.FieldByName(fieldName);
    const auto *const list = qobject_cast<QComboBox *>(control);
    if (targets.isEmpty())
        return enterText(field, list ? list->currentText() : static_cast<QLineEdit *>(control)->text());
    if (list->currentIndex() < 0)
        return;
    const Choice &chosen = choices[size_t(list->currentIndex())];
    // Targets and values pair up by position: with KeyFields "A;B" the first key of the lookup
    // table goes to A and the second to B. LookupKeyFields must therefore name at least as many
    // fields.
    for (qsizetype target = 0; target < targets.size(); ++target)
        table.FieldByName(targets[target]).SetValue(chosen.values[size_t(target)]);
    // Such a text is read anew only by a post, which a handler of the key may have made.
    if (isLookup(field) && field.FieldKind == TFieldKind::Data && table.Editing())
        field.SetValue(chosen.shown);
}

bool CellEditor::eventFilter(QObject *, QEvent *event) {
    if (event->type() == QEvent::KeyPress)
        return actOnKey(static_cast<QKeyEvent &>(*event));
    if (event->type() != QEvent::FocusOut)
        return false;
    const auto &leaving = static_cast<QFocusEvent &>(*event);
    const bool isClickOnGrid = leaving.reason() == Qt::MouseFocusReason && grid.hasFocus(); // that stores
    // An opening list takes the keyboard twice: as a list that drops down, and then as any control does.
    const auto *const list = qobject_cast<QComboBox *>(control);
    const bool isListOpen = list && list->view()->isVisible();
    if (!isFocusLent(leaving) && !isListOpen && !isClickOnGrid)
        shielded([this] { grid.closeEditor(true); });
    return false;
}

bool CellEditor::actOnKey(QKeyEvent &key) {
    // An exception while closing skips the next step, so the grid doesn't move on from a cell it
    // couldn't leave. The key counts as handled either way.
    const auto leave = [&](auto &&next) {
        shielded([&] {
            grid.closeEditor(true);
            next();
        });
        return true;
    };
    switch (key.key()) {
    case Qt::Key_Return:
    case Qt::Key_Enter:
        return leave([] {});
    case Qt::Key_Tab:
    case Qt::Key_Backtab:
        return leave([&] {
            const int left = grid.SelectedIndex();
            // From column 2, Tab asks for 3 and Backtab for 1. If the index is still 2 afterwards,
            // there was nowhere to go and no editor opens.
            grid.SetSelectedIndex(left + (key.key() == Qt::Key_Tab ? 1 : -1));
            if (grid.SelectedIndex() != left) // else the next Tab leaves the grid
                grid.showEditor();
        });
    case Qt::Key_Up:
    case Qt::Key_Down:
    case Qt::Key_PageUp:
    case Qt::Key_PageDown:
        // Only an edit hands these keys to the grid. For a list the result is false, so the
        // control gets them and moves among its items.
        return qobject_cast<QLineEdit *>(control) && leave([&] { grid.keyPressEvent(&key); });
    case Qt::Key_Escape:
        return shielded([&] { grid.giveUpEditor(); }) || true;
    default:
        return false;
    }
}
