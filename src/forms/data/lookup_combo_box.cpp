#include "forms/data/lookup_combo_box.h"

#include "forms/controls/open_list.h"
#include "foundation/main_var.h"
#include "foundation/window_message_numbers.h"
#include "platform/sqlserver/functions/collation.h"
#include "platform/system/exception.h"
#include "platform/system/finally.h"
#include "platform/system/window_messages.h"
#include "tables/lookup_by_key.h"
#include "tables/rado_edit_support.h"
#include "tables/rows_by_sql.h"
#include "tables/select/rado_sql.h"
#include "tables/select/rado_statements.h"
#include "tables/table_walk.h"

#include <QAbstractItemView>
#include <QApplication>
#include <QKeyEvent>
#include <QLineEdit>
#include <QSignalBlocker>

#include <algorithm>
#include <set>

using namespace Qt::StringLiterals;

namespace {

// The server is asked, so that the table stays as its host sees it.
std::set<int> keysWhere(const RADOTable &table, const QString &key, const QString &condition) {
    const std::vector<int> keys = selectNumbers(
        databaseOf(table), u"SELECT %1 FROM %2 WHERE %3"_s.arg(bracketed(key), rado::nameInSql(table),
                                                               rado::withSystemNames(condition)));
    return {keys.begin(), keys.end()};
}

// Such a key belongs to the edit, although an open list has the keyboard.
bool isTyping(const QKeyEvent &key) {
    return key.key() == Qt::Key_Backspace || key.key() == Qt::Key_Delete || typesCharacter(key);
}

} // namespace

TRDBLookupComboBox::TRDBLookupComboBox(QWidget *parent) : QComboBox(parent) {
    setEditable(true);
    setInsertPolicy(NoInsert);
    setCompleter(nullptr);
    // On leaving, the toolkit would choose the first item with the text shown, and texts may repeat.
    disconnect(lineEdit(), &QLineEdit::editingFinished, this, nullptr);
    view()->installEventFilter(this);
    view()->viewport()->installEventFilter(this);
    connect(lineEdit(), &QLineEdit::textEdited, this,
            [this](const QString &typed) { shielded([&] { takeTyped(typed); }); });
    connect(this, &QComboBox::activated, this, [this] { shielded([&] { CloseUp(); }); });
}

// --- The field

void TRDBLookupComboBox::SetDataSource(TDataSource *source) {
    TDataLink::SetDataSource(source);
    showValue();
}

void TRDBLookupComboBox::SetDataField(const QString &lookupField) {
    dataField = lookupField;
    lastReading = {};
    showValue();
}

TField *TRDBLookupComboBox::lookupField() const {
    const TDataSet *const table = linkedTable();
    return table ? table->FindField(dataField) : nullptr;
}

TField *TRDBLookupComboBox::keyField() const {
    const TField *const field = lookupField();
    return field ? field->DataSet()->FindField(field->KeyFields) : nullptr;
}

RADOTable *TRDBLookupComboBox::lookupTable() const {
    const TField *const field = lookupField();
    return field ? dynamic_cast<RADOTable *>(field->LookupDataSet.get()) : nullptr;
}

int TRDBLookupComboBox::keyInForce() const {
    const TField *const key = keyField();
    return key && key->DataSet()->Active() ? key->AsInteger() : 0;
}

void TRDBLookupComboBox::DataChanged(TDataChange Change, TField *) {
    if (Change == TDataChange::Moved && view()->isVisible()) { // it was opened for the row before
        isTyped = false;
        hidePopup();
    }
    showValue();
}
void TRDBLookupComboBox::StateChanged() { showValue(); }

void TRDBLookupComboBox::showValue() {
    if (view()->isVisible()) // the text is what people have typed to find an item
        return;
    const TField *const field = lookupField();
    setEditText(field && field->DataSet()->Active() ? field->DisplayText() : QString());
    lineEdit()->setCursorPosition(0); // a long text shows its beginning
}

void TRDBLookupComboBox::take(int key) {
    const Finally shown([this] { showValue(); });
    if (keyField() && key != keyInForce() && !isBeingModified(*this))
        store(key);
}

void TRDBLookupComboBox::takeGiven() {
    const QString text = currentText();
    if (!lookupField() || text == lookupField()->DisplayText()) // of two that read so, the present one
        return;
    shielded([&] {
        FillList({}, false, false);
        const int item = findText(text);
        take(text.isEmpty() ? 0 : item >= 0 ? keys[size_t(item)] : keyInForce());
    });
}

int TRDBLookupComboBox::placeOfItem() {
    if (!lookupField())
        return currentIndex();
    if (!view()->isVisible()) // else people are choosing, from the rows that it opened with
        FillList({}, false, false);
    const auto row = std::ranges::find(allRows, keyInForce(), &Row::key);
    return row == allRows.end() ? -1 : int(row - allRows.begin());
}

void TRDBLookupComboBox::takeItem(int place) {
    if (!lookupField())
        return setCurrentIndex(place);
    if (place == placeOfItem())
        return;
    if (place < 0)
        take(0);
    else if (size_t(place) < allRows.size())
        take(allRows[size_t(place)].key);
}

void TRDBLookupComboBox::store(int key) {
    TDataSet &table = *keyField()->DataSet();
    if (table.State() == TDataSetState::Browse)
        table.Edit();
    key == 0 ? keyField()->Clear() : keyField()->SetAsInteger(key);
    FillLookupResult();
}

// The server is asked, as the looked-up table may hide that row behind a filter. Its own row stays.
void TRDBLookupComboBox::FillLookupResult() {
    const auto *const table = dynamic_cast<RADOTable *>(linkedTable());
    RADOTable *const source = lookupTable();
    if (!MainVar::mainFastLookup || !table || !source || !table->Editing())
        return;
    try {
        source->_Requery(false, false, true);
        TField &field = *lookupField();
        const int key = keyInForce();
        if (!rado::isSubSelect(field)) // it looks by itself
            return showValue();
        const Variant text =
            key == 0 ? Variant()
                     : rado::shownByLookup(field.Origin, key, table->_Bin)
                           .value_or(source->Lookup(field.LookupKeyFields, key, field.LookupResultField));
        if (field.Value() != text)
            field.SetValue(text);
    } catch (const std::exception &) {
        // The text shows once the row is posted.
    }
    showValue();
}

// --- The dictionary

void TRDBLookupComboBox::ShowKartotekaForm(int Key) {
    if (isBeingModified(*this) || !OnKartotekaClick)
        return;
    try {
        const int current = keyField() && keyField()->DataSet()->Active() ? keyInForce() : -1;
        int chosen = asksAnew ? 0 : current;
        OnKartotekaClick(*this, Key, chosen, current);
        if (chosen != current)
            take(chosen);
        FillList({}, false, true);
    } catch (const Exception &) {
        // The window has told why, and the field keeps its value.
    }
}

// --- The rows of the list

TRDBLookupComboBox::Reading TRDBLookupComboBox::readingOf(const RADOTable &source) const {
    const RADOTable *const master = source.MasterTable();
    const TField *const key = master && master->Active() ? master->FindField(source.MasterFields) : nullptr;
    return {source.GetLastRef(), key ? key->AsInteger() : 0, ListFilter, source.LQuery,
            source.AConnectionString};
}

void TRDBLookupComboBox::FillList(const QString &Text, bool isFiltering, bool updatesResult) {
    RADOTable *const source = lookupTable();
    if (!source)
        return;
    if (!source->Active())
        source->Reopen();
    else if (!isFiltering)
        source->_Requery(false, false, true); // costs a look at its counter
    Reading reading = readingOf(*source);
    if (isFiltering && !allRows.empty()) { // typing chooses among the rows that the list opened with
        reading.lastRef = lastReading.lastRef;
        reading.masterKey = lastReading.masterKey;
    }
    const bool isCurrent = reading == lastReading;
    {
        const Finally shown([&] { showItems(Text); });
        if (!isCurrent)
            readRows(*source);
    }
    if (Text.isEmpty())
        fitList();
    if (updatesResult || (isCurrent && !isFiltering))
        FillLookupResult();
}

void TRDBLookupComboBox::tellOfReading(RADOTable &source) {
    sendWindowMessage(MainVar::MainFormHandle, lookupListMessage, qint64(quintptr(&source)));
}

void TRDBLookupComboBox::readRows(RADOTable &source) {
    lastReading = {};
    allRows.clear();
    QApplication::setOverrideCursor(Qt::WaitCursor);
    const Finally cursor([] { QApplication::restoreOverrideCursor(); });
    tellOfReading(source);
    const QString keyName = lookupField()->LookupKeyFields;
    std::set<int> wanted;
    if (!ListFilter.isEmpty())
        wanted = keysWhere(source, keyName, ListFilter);
    const auto read = [&] {
        const TField &text = source.FieldByName(lookupField()->LookupResultField),
                     &key = source.FieldByName(keyName);
        source.LookAlong(1, 1, [&](int) {
            if (const int its = key.AsInteger(); ListFilter.isEmpty() || wanted.contains(its))
                allRows.push_back({text.DisplayText(), its});
            return true;
        });
    };
    // What a host filters away belongs to the list, and so do the rows behind his condition when it has its
    // own.
    const bool isNarrowed = source.Filtered() || (!ListFilter.isEmpty() && !source.CFilter.isEmpty());
    if (!isNarrowed || source.Editing()) { // a walk would end the edit
        read();
    } else {
        const TableWalk walk(source, {.condition = ListFilter.isEmpty() ? source.CFilter : QString()});
        read();
    }
    if (Sorted)
        std::ranges::stable_sort(allRows, [](const Row &a, const Row &b) {
            return sqlserver::compareTexts(a.text.toUtf8(), b.text.toUtf8()) < 0;
        });
    lastReading = readingOf(source);
}

void TRDBLookupComboBox::showItems(const QString &typed) {
    const Qt::CaseSensitivity letters = MatchCase ? Qt::CaseSensitive : Qt::CaseInsensitive;
    const auto matches = [&](const QString &text) {
        return MatchAnywhere ? text.contains(typed, letters) : text.startsWith(typed, letters);
    };
    // Who shows the open list elsewhere names an item by its place there, so that list stays whole.
    const bool isShownElsewhere = MainVar::mainRC && view()->isVisible();
    int firstMatch = -1;
    QStringList items;
    keys.clear();
    for (const Row &row : allRows) {
        const bool isMatch = matches(row.text);
        if (isMatch && firstMatch < 0)
            firstMatch = int(keys.size());
        if (isMatch || isShownElsewhere) {
            items += row.text;
            keys.push_back(row.key);
        }
    }
    const QSignalBlocker quiet(this);
    const QString text = currentText();
    const int cursor = lineEdit()->cursorPosition();
    clear();
    addItems(items);
    setCurrentIndex(typed.isEmpty() ? int(std::ranges::find(keys, keyInForce()) - keys.begin()) : firstMatch);
    setEditText(text);
    lineEdit()->setCursorPosition(cursor);
}

// --- The list that drops down

void TRDBLookupComboBox::fitList() {
    constexpr size_t measuredItems = 99;
    constexpr int besideText = 8;
    int widest = 0;
    for (size_t item = 0; item < std::min(measuredItems, allRows.size()); ++item)
        widest = std::max(widest, fontMetrics().horizontalAdvance(allRows[item].text) + besideText);
    view()->setMinimumWidth(widest > width() ? widest : 0);
    setMaxVisibleItems(std::max(rowsBelow(*this), MinDropDownRows));
}

void TRDBLookupComboBox::showPopup() {
    if (isBeingModified(*this) || view()->isVisible() || !shielded([&] { FillList({}, false, true); }))
        return;
    if (MainVar::mainRC)
        sendToOwner(*this, publishComboMessage, asParameter(*this));
    QComboBox::showPopup();
    lineEdit()->selectAll(); // what is typed now takes the place of the old text
}

void TRDBLookupComboBox::hidePopup() {
    QComboBox::hidePopup();
    showValue();
}

void TRDBLookupComboBox::takeMarked() {
    if (const int item = markedItem(*this); item >= 0 && item < int(keys.size()))
        take(keys[size_t(item)]);
}

void TRDBLookupComboBox::CloseUp() {
    if (const int item = currentIndex(); item >= 0 && item < int(keys.size()))
        take(keys[size_t(item)]);
}

// --- Keyboard and mouse

void TRDBLookupComboBox::takeTyped(const QString &typed) {
    if (!view()->isVisible()) {
        if (typed.isEmpty())
            return take(0);
        showPopup();
        if (!view()->isVisible()) // there is nothing to choose from
            return showValue();
    }
    isTyped = true;
    FillList(typed, true, false);
    setEditText(typed);
    view()->setCurrentIndex(typed.isEmpty() ? QModelIndex() : model()->index(currentIndex(), modelColumn()));
    fitOpenList(*view(), int(keys.size()), maxVisibleItems());
}

// Without the list these keys belong to the window.
bool TRDBLookupComboBox::asksForDictionary(const QKeyEvent &event) {
    constexpr int askingKeys[] = {Qt::Key_Insert, Qt::Key_F6, Qt::Key_F7};
    if (!OnKartotekaClick)
        return false;
    const bool isEnter = event.key() == Qt::Key_Return || event.key() == Qt::Key_Enter;
    int number = 0;
    if (!isEnter || event.modifiers() != Qt::ControlModifier) {
        if (!std::ranges::count(askingKeys, event.key()) || !view()->isVisible())
            return false;
        number = keyNumber(event.key());
    }
    isTyped = false;
    hidePopup();
    shielded([&] { ShowKartotekaForm(number); });
    return true;
}

void TRDBLookupComboBox::keyPressEvent(QKeyEvent *event) {
    if (asksForDictionary(*event))
        return;
    constexpr int opening[] = {Qt::Key_Up, Qt::Key_Down, Qt::Key_PageUp, Qt::Key_PageDown};
    if (std::ranges::find(opening, event->key()) != std::end(opening))
        return showPopup();
    if (isTyping(*event))
        lineEdit()->selectAll();
    QComboBox::keyPressEvent(event);
}

// Scrolling a window must not change its data.
void TRDBLookupComboBox::wheelEvent(QWheelEvent *event) { event->ignore(); }

bool TRDBLookupComboBox::eventFilter(QObject *watched, QEvent *event) {
    // On its way to another control the mouse marks no item.
    if (watched == view()->viewport() && event->type() == QEvent::MouseMove && isTyped)
        return static_cast<QMouseEvent &>(*event).buttons() == Qt::NoButton;
    if (watched == view() && event->type() == QEvent::ShortcutOverride) // the toolkit closes the list by it
        isTyped &= static_cast<QKeyEvent &>(*event).key() != Qt::Key_Escape;
    if (watched == view() && event->type() == QEvent::Hide && std::exchange(isTyped, false))
        shielded([this] { currentText().isEmpty() ? take(0) : takeMarked(); });
    if (watched == view() && leaveByTab(*this, *event))
        return true;
    if (watched != view() || event->type() != QEvent::KeyPress)
        return QComboBox::eventFilter(watched, event);
    const auto &key = static_cast<QKeyEvent &>(*event);
    if (asksForDictionary(key))
        return true;
    if (isTyping(key)) {
        QApplication::sendEvent(lineEdit(), event);
        return true;
    }
    const bool isEnter = key.key() == Qt::Key_Return || key.key() == Qt::Key_Enter;
    if (!isEnter || view()->currentIndex().isValid() || !currentText().isEmpty())
        return QComboBox::eventFilter(watched, event);
    hidePopup(); // which takes what was typed: nothing
    return true;
}
