// Filters and orders, and the stacks by which code changes them for a while.

#include "foundation/sql_dialect.h"
#include "foundation/sql_helpers.h"
#include "platform/system/finally.h"
#include "tables/host_rows.h"
#include "tables/rado_edit_support.h"
#include "tables/row_follower.h"
#include "tables/select/rado_sql.h"

#include <QScopedValueRollback>

using namespace Qt::StringLiterals;

namespace {

QString sortText(QString order) { return order.replace(u';', u", "_s); }

// Without the columns that this server doesn't compute.
QString sortableNames(const RADOTable &table, const QString &order) {
    QStringList names = order.split(u';');
    if (!sqlDialect().can.computedColumns)
        names.removeIf([&](const QString &name) {
            const TField *field = table.FindField(name.section(u' ', 0, 0));
            return field && !field->Origin.isEmpty();
        });
    return names.join(u';');
}

} // namespace

// The level is taken before anything moves, as the handlers that run meanwhile may push levels of their own.
int RADOTable::takeLevel(int &depth, QStringView operation) const {
    if (depth >= tableLevels)
        throw Exception(u"Przekroczony zakres %1 (%2)"_s.arg(operation, Name));
    return depth++;
}

void RADOTable::keepingPosition(bool stays, const std::function<void()> &change) {
    DisableControls();
    const Finally controls([this] { EnableControls(); });
    const RowPositions details(*this);
    const Finally back([&, position = GetBookmark()] {
        stays ? returnTo(position) : SetBookmark(position);
        details.restore();
    });
    change();
}

// Else the first row that they show is the one that was looked for.
bool RADOTable::passesNewFilters(const QString &filter, const QString &condition) const {
    if (filter.isEmpty() && condition.isEmpty()) // nobody looks for another one, even if this one has gone
        return true;
    try {
        const ado::Recordset *rows = Active() ? Recordset() : nullptr;
        return rows && (rows->isOnGoneRow() || // nobody takes its place
                        (rows->meets(filter) && (condition == CFilter || rows->meets(condition))));
    } catch (const Exception &) { // only the server understands the condition
        return false;
    }
}

// --- Filters

// A text that can't be read narrows nothing.
void RADOTable::setClientFilter(const QString &text, bool on) {
    try {
        if (!on)
            SetFiltered(false);
        TDataSet::SetFilter(text);
        SetFiltered(on);
    } catch (const Exception &) {
        if (text.isEmpty())
            throw;
    }
}

void RADOTable::SetFilter(const QString &_Filter, const QString &_CFilter) {
    // Copies: callers pass the table's own filters, which a reopen clears.
    const TSetFilter wanted = {_Filter, !_Filter.isEmpty(), _CFilter};
    const TSetFilter before = {Filter(), Filtered(), CFilter};
    const int level = takeLevel(FilterLevel, u"SetFilter");
    LastFilter[size_t(level)] = before;
    try {
        applyFilters(wanted, false, passesNewFilters(_Filter, _CFilter));
    } catch (...) { // nothing is pushed, so nobody would take a refused condition away again
        FilterLevel = level;
        CFilter = before.CFilter;
        const QScopedValueRollback noFurtherRefusal(FDisableScrollEvents, true);
        setClientFilter(before.Filter, before.Filtered);
        throw;
    }
}

void RADOTable::RestoreFilter() {
    if (FilterLevel == 0)
        return;
    const TSetFilter saved = LastFilter[size_t(--FilterLevel)];
    applyFilters(saved, saved.Filtered, true);
}

// filteredWhileHighOnly: the view of selected rows is suspended while a pushed filter is in force.
void RADOTable::applyFilters(const TSetFilter &wanted, bool filteredWhileHighOnly, bool rowStays) {
    if (wanted.Filter == Filter() && wanted.CFilter == CFilter && !ShowHighOnly)
        return;
    keepingPosition(rowStays, [&] {
        if (wanted.CFilter != CFilter) {
            CFilter = wanted.CFilter;
            ReopenCFilter();
        }
        if (wanted.Filter != Filter())
            setClientFilter(wanted.Filter, wanted.Filtered);
        if (ShowHighOnly)
            SetFiltered(filteredWhileHighOnly);
    });
}

void RADOTable::ResetFilter(const QString &_Filter, const QString &_CFilter) {
    const QString text = _Filter;
    if (text != Filter() || _CFilter != CFilter) // now, while their rules see this row and can refuse
        leavingRow(false);
    const bool stays = passesNewFilters(text, _CFilter), dropsLevels = std::exchange(FilterLevel, 0) > 0;
    keepingPosition(stays, [&] {
        if (_CFilter != OldCFilter || (dropsLevels && _CFilter != CFilter)) {
            CFilter = OldCFilter = QString(_CFilter);
            ReopenCFilter();
        } else {
            DoInitializeParameters();
            _CFilter.isEmpty() ? _Requery(false, false, true) : requeryByCounter(true);
        }
        setClientFilter(text, !text.isEmpty() || ShowHighOnly);
    });
    const ado::Recordset *rows = heldRows();
    if (rows && rows->isBeside() && !rows->isOnGoneRow() && !(text.isEmpty() && _CFilter.isEmpty()))
        First(); // the row has left them since
}

void RADOTable::SetSFilter() { ResetFilter(SFilter, CFilter); }

void RADOTable::ClearCFilter() {
    if (FindField(PrimaryKeyField))
        CFilter = OldCFilter = QString();
}

void RADOTable::EmptyCFilter() {
    if (FindField(PrimaryKeyField))
        CFilter = OldCFilter = bracketed(PrimaryKeyField) + u"=0"_s;
}

void RADOTable::ReopenCFilter() {
    leavingRow(false);
    if (Editing() && !isInOwnStep()) // a reopen would drop what is being entered
        CheckBrowseMode();
    const bool reopened = reopenWithoutHandlers();
    bool otherMaster = false;
    const RADOTable *master = MasterTable();
    if (TParam *link = Parameters.FindParam(MasterFields); link && master && master->Active())
        otherMaster = std::exchange(link->Value, masterValue()).toInt() != masterValue();
    if (!reopened || otherMaster)
        return _Requery(false, true, true); // also tells the caller why the table doesn't open

    // The rows were read a moment ago: only the details are behind.
    const QScopedValueRollback events(FDisableEvents, true);
    keepingDetails([] {});
}

void RADOTable::tryCFilter(const std::function<void()> &change) {
    if (Active() && !isInOwnStep())
        leaveRow(); // or is refused, with the rows as they are
    const QString condition = CFilter, applied = OldCFilter, select = LQuery, statement = SQL(),
                  filter = Filter();
    const bool wasOpen = Active(), filtered = Filtered();
    const QByteArray position = positionWithoutReading();
    try {
        change();
    } catch (...) {
        CFilter = condition;
        OldCFilter = applied;
        if (!Active()) { // with events off the next open would run the refused statement again
            LQuery = select;
            SetSQL(statement);
            try {
                if (wasOpen && Reopen(true)) {
                    setClientFilter(filter, filtered);
                    returnWithoutReading(position);
                }
            } catch (const Exception &) {
                // The caller is to hear why his condition was refused.
            }
        }
        throw;
    }
}

bool RADOTable::reopenWithoutHandlers() {
    const bool wasOpen = Active();
    const QString sort = Sort();
    const QScopedValueRollback events(FDisableEvents, false), reopening(FCFilterReopening, true),
        beforeOpen(DisableBeforeOpenEvent, true), afterOpen(DisableAfterOpenEvent, true);
    const QScopedValueRollback pushedSorts(
        SortLevel); // the open drops them, but the sort in force comes back
    bool reopened = true;
    try {
        ForceReopen();
    } catch (const Exception &) {
        reopened = false;
    }
    if (wasOpen && Active() && Sort() != sort)
        setClientSort(sort);
    return reopened;
}

void RADOTable::FilterRecord(TDataSet &, bool &Accept) { Accept = !ShowHighOnly || SelectedRecord(); }

// --- Order

// Stays on the current row where the table has positions, else goes to the first one.
void RADOTable::setClientSort(const QString &text) {
    const QScopedValueRollback calculating(AutoCalcFields, false);
    CheckBrowseMode();
    Recordset()->setSort(text);
    if (GetBookmark().isEmpty())
        Recordset()->moveTo(0);
    Resync();
}

bool RADOTable::SetOrder(const QString &NewIndexFieldNames) {
    if (CursorLocation != TCursorLocation::Client)
        return true;
    if (!Active())
        Reopen();
    if (!NewIndexFieldNames.isEmpty())
        IndexFieldNames = NewIndexFieldNames;
    SortLevel = 0;
    QString text = sortText(sortableNames(*this, IndexFieldNames));
    try {
        if (text != Sort())
            setClientSort(text);
        return true;
    } catch (const DatabaseError &) {
        if (const qsizetype descending = text.indexOf(u" DESC"); descending >= 0)
            text.remove(descending, 5);
        if (ShowOrderError)
            ErrorMsg(u"Nie można uporządkować po %1: \"%2\""_s.arg(text.contains(u',') ? u"polach" : u"polu",
                                                                   text),
                     true, u"Błąd"_s);
        return false;
    }
}

void RADOTable::resort(const QString &text) {
    if (text == Sort())
        return;
    const QScopedValueRollback calculating(AutoCalcFields, false);
    keepingDetails([&] { setClientSort(text); });
}

void RADOTable::SetSort(const QString &_Sort) {
    if (!Active())
        return;
    const int level = takeLevel(SortLevel, u"SetSort");
    LastSort[size_t(level)] = Sort();
    try {
        resort(sortText(_Sort));
    } catch (...) {
        SortLevel = level;
        throw;
    }
}

void RADOTable::RestoreSort() {
    if (Active() && SortLevel > 0)
        resort(QString(LastSort[size_t(--SortLevel)]));
}
