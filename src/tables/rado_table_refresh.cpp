// Opening a table again, reading its rows again, and its first and last row.

#include "foundation/lib_screen.h"
#include "foundation/main_var.h"
#include "foundation/sql_helpers.h"
#include "platform/system/finally.h"
#include "tables/rado_edit_support.h"
#include "tables/row_follower.h"
#include "tables/rows_by_sql.h"
#include "tables/select/rado_sql.h"
#include "tables/user_defined/former_types.h"
#include "tables/walk_order.h"

#include <QScopedValueRollback>

using namespace MainVar;
using namespace Qt::StringLiterals;

namespace {

// Up to so many rows a detail is read whole as quickly as the server is asked whether it need be.
constexpr int smallDetail = 32;

Exception openError(const RADOTable &table, const QString &reason) {
    return Exception(u"Błąd otwarcia tabeli: %1 (%2.%3)\r\n%4"_s.arg(
        table.TableName, table.Owner() ? table.Owner()->Name : QString(), table.Name, reason));
}

// By what this program has written: others may have changed other rows since.
bool hadLeft(const ado::Recordset &rows, const QString &condition) {
    try {
        return !rows.meets(condition);
    } catch (const Exception &) { // only the server understands the condition
        return false;
    }
}

} // namespace

// --- Opening again

bool RADOTable::Reopen(bool RedoMasterDetail) {
    if (InMemory || FInternalOpening)
        return false;
    if (!Active())
        letLeadersCatchUp();
    const TADOConnection *connection = sqlConnection(_Bin);
    if (Active() && (SpecialConnection || !connection || connection->ConnectionString == AConnectionString))
        return false;

    const QScopedValueRollback opening(FInternalOpening, true);
    const bool wasClosed = !Active();
    if (wasClosed)
        SplashInfo(u"Otwieranie: "_s + _OutTableName);
    try {
        openOrRepair();
        if (RADOTable *master = MasterTable(); master && wasClosed && RedoMasterDetail)
            master->DoMasterDetail(false, true);
    } catch (const AbortException &) {
        throw;
    } catch (const Exception &error) {
        throw openError(*this, error.message());
    }
    return true;
}

// A missing column means that the recorded version is wrong. Without it the next open creates the column.
void RADOTable::openOrRepair() {
    try {
        Close();
        return Open();
    } catch (const Exception &error) {
        // A query has no table to repair, and what its batch did before the error must not be done twice.
        if (TableName.isEmpty() || !error.message().contains(u"Invalid column name"))
            throw;
        if (CRCRestricted)
            throw Exception(error.message() + u"\r\nZamknij program i spróbuj go uruchomić ponownie"_s);
    }
    if (mainBinConnection && mainBinConnection->Connected())
        DeleteVer();
    CVDone = false;
    Close();
    Open();
}

void RADOTable::ForceReopen() {
    if (!Active()) {
        Reopen();
        return;
    }
    const QScopedValueRollback inPlace(FReopening, true);
    Close();
    Open();
    if (RADOTable *master = MasterTable())
        master->LastMasterIde = -1; // not 0, which is what a master without rows has
}

bool RADOTable::TableExists() { return ::TableExists(TableName, _Bin); }

// --- Reading again

// None when the rows held were brought up to date. A denied table keeps its SELECT, so that its module finds
// the parameters that it wants to fill.
std::unique_ptr<ado::Recordset> RADOTable::readRows() {
    ++FTimesRead;
    ado::Recordset *const held = heldRows();
    if (!held) { // an open; see Requery
        LastRef = 0;
        CheckRef();
    }
    const bool isAlone = AccountedRef == LastRef && !NoRefs && mainLQR;
    const bool othersWroteNothing = std::exchange(TrustsCounter, false) && isAlone;
    if (!Connection() && (InMemory || PermissionDeny()))
        return TADODataSet::readRows();
    if (!Connection() || TableName.isEmpty() || SpecialConnection)
        return TADOQuery::readRows();

    std::unique_ptr<ado::Recordset> rows;
    RowFollower::Values values = parameterValues();
    writtenBefore.reset();
    if (held && follower && follower->reads(values))
        writtenBefore = follower->marks();
    else if (held)
        walks = std::make_unique<HostWalks>();
    const auto followsHeld = [&] {
        try {
            return held && follower && follower->update(*held, values, othersWroteNothing);
        } catch (const DatabaseError &) {
            if (UserFieldNames.isEmpty())
                throw;
            return false;
        }
    };
    if (!followsHeld()) {
        const bool staysSmall = FMasterSource && (!held || held->heldCount() < smallDetail);
        auto fromNow =
            std::make_unique<RowFollower>(*this, std::move(values), !staysSmall, std::move(follower));
        try {
            rows = TADOQuery::readRows();
            expressionsFail = false;
        } catch (const DatabaseError &error) {
            // A misspelt column in an expression that users wrote, or one row by whose 0 it divides, makes
            // the whole SELECT fail, and would keep everybody out of the register: these columns stay empty
            // then.
            QString select = SQL();
            for (const QString &name : UserFieldNames)
                if (const TField *field = FindField(name); field && !field->Origin.isEmpty())
                    select.replace(selectItem(*field), u"NULL AS "_s + bracketed(name));
            if (select == SQL())
                throw;
            rows = readRowsBy(select);
            if (!std::exchange(expressionsFail, true))
                WarningMsg(u"Pola obliczane użytkownika pominięto w tabeli %1: %2"_s.arg(_OutTableName,
                                                                                         error.message()),
                           {});
        }
        follower = std::move(fromNow);
        walks->outlastRows();
    }
    follower->isAlone = isAlone;
    AccountedRef = LastRef;
    if (!rows)
        countReading();
    return rows;
}

void RADOTable::Requery() {
    if (!Active())
        Reopen();
    if (PermissionDeny())
        return;
    if (Editing())
        CheckBrowseMode();
    prepareOwnRead();
    // The counter first: a change made between the two then costs one more requery instead of being missed.
    const int seenBefore = LastRef;
    if (!InMemory)
        CheckRef();
    const auto takeNewFields = [this] { // a host may be walking over the rows that he has chosen
        const QByteArray position = positionWithoutReading();
        const QString filter = Filter(), sort = Sort();
        const bool filtered = Filtered();
        const QScopedValueRollback pushedSorts(SortLevel);
        const QScopedValueRollback events(FDisableEvents, false), handler(DisableAfterOpenEvent, true);
        ForceReopen();
        setClientFilter(filter, filtered);
        try {
            if (!sort.isEmpty() && Sort() != sort)
                setClientSort(sort);
        } catch (const DatabaseError &) { // it names a field that has gone
        }
        returnWithoutReading(position);
    };
    try {
        if (AccountedRef != LastRef && rado::hasFormerTypes(*this))
            takeNewFields();
        else
            owesRows ? readOwedRows() : requeryKeeping(NoIdeField ? QString() : positionFieldName());
    } catch (const DatabaseError &error) {
        LastRef = seenBefore;
        if (!error.message().contains(u"Invalid column name"))
            throw;
        takeNewFields(); // somebody has renamed a field of users, or a rollback has taken a column away
    } catch (...) {
        LastRef = seenBefore;
        throw;
    }
}

void RADOTable::_Requery(bool Lookups, bool Force, bool MasterDetail) {
    if (!Connection())
        return;
    if (!Active())
        Reopen();
    if (Editing())
        return;
    if (Lookups)
        _RequeryLookups();
    if (!Force && !CheckRef())
        return;

    const QScopedValueRollback trust(TrustsCounter, TrustsCounter || !Force);
    const auto requery = [this] {
        DisableControls();
        const Finally controls([this] { EnableControls(); });
        // Not longer: a detail that is posted as it follows may change this row.
        const QScopedValueRollback events(FDisableEvents, true);
        const int number = NoIdeField ? RecNo() : 0;
        Requery();
        if (number > 0 && HasRecords())
            SetRecNo(std::min(number, RecordCount()));
    };
    MasterDetail ? keepingDetails(requery) : requery();
}

// For this program's own changes, which are known without the counter.
void RADOTable::requeryByCounter(bool MasterDetail) {
    const QScopedValueRollback trust(TrustsCounter, true);
    _Requery(false, true, MasterDetail);
}

// What this program has written out of sight stays: the next entries are still about that row. One that
// others have moved or deleted leaves nobody in its place. Where a rule of this program has taken it away the
// table goes on with the first that is left, as rules make rows anew so.
bool RADOTable::keepRow(const Variant &key, const ado::Recordset *former) {
    ado::Recordset &rows = *heldRows();
    if (!writtenBefore || !key.holds<qint64>() || !rows.canTakeRows())
        return false;
    const qint64 wanted = key.toInt64();
    const ado::Recordset &before = former ? *former : rows;
    const bool wasHidden = before.isBeside() && !before.isOnGoneRow(),
               isOwnWork = (follower->isAlone || isInOwnStep() || hadLeft(before, CFilter)) &&
                           follower->wroteSince(*writtenBefore, wanted);
    return stayAt(wanted, wasHidden || isOwnWork, follower->hasRemoved(wanted, *writtenBefore), former);
}

// On the row, or beside the list. False when this program has deleted it; when others have, on its place.
bool RADOTable::stayAt(qint64 key, bool isHidden, bool isRemoved, const ado::Recordset *former) {
    ado::Recordset &rows = *heldRows();
    if (rows.stayOn(key) || (isHidden && follower->standBeside(rows, key)))
        return true;
    if (isRemoved || follower->hasDeleted(key))
        return false;
    rows.standWhereItWas(key, former);
    return true;
}

void RADOTable::CheckedRequery() {
    const QScopedValueRollback trust(TrustsCounter, true);
    if (CheckRef())
        Requery();
}

void RADOTable::RequeryRow(int Ide) {
    if (!Active())
        Reopen();
    if (Editing() || owesRows)
        return;
    if (ado::Recordset *held = heldRows(); held && follower && follower->updateRow(*held, Ide))
        Resync();
    else
        CheckedRequery();
}

void RADOTable::_RequeryLookups() {
    for (size_t i = 0; i < Fields().size(); ++i) {
        const TField &field = *Fields()[i];
        auto *source = dynamic_cast<RADOTable *>(field.LookupDataSet.get());
        if (source && field.FieldKind == TFieldKind::Lookup)
            source->_Requery(false, false, true);
    }
}

void RADOTable::_Refresh(bool Lookups, bool Force) {
    if (CursorLocation != TCursorLocation::Client || !_RefreshEnabled)
        return;
    const QScopedValueRollback refreshing(Refreshing, true);
    _Requery(Lookups, Force, true);
}

// --- The first and the last row

void RADOTable::First() {
    if (!Active())
        Reopen();
    TADOQuery::First();
}

void RADOTable::Last() {
    if (!Active())
        Reopen();
    TADOQuery::Last();
}

// As the server sorts by the order of the first open, whatever the table's sort and filter are now. Null when
// there are no rows.
Variant RADOTable::outermostIde(flrOps Mode) {
    QStringList columns = {u"[X_I]"_s};
    for (const rado::OrderItem &item : rado::orderItems(OriginIndexFieldNames))
        columns += FindField(item.name) ? selectItem(FieldByName(item.name)) : bracketed(item.name);
    columns.removeDuplicates();
    TADOQuery &keys = derivedQuery(u"SELECT "_s + columns.join(u", ") + u' ' + rado::fromPart(LQuery) +
                                       rado::orderBy(OriginIndexFieldNames),
                                   Connection());
    keys.Open();
    if (Mode == flrOps::flrLast)
        keys.Last();
    return keys.Fields().front()->Value();
}

bool RADOTable::FirstLastRecord(flrOps Mode) {
    if (!FindField(u"X_I") || State() == TDataSetState::Insert)
        return false;
    const Variant ide = PermissionDeny() ? Variant() : outermostIde(Mode);
    return ide.isNull() || ide.toInt() == currentIde();
}

bool RADOTable::GotoFirstLastRecord(flrOps Mode) {
    if (!FindField(u"X_I") || State() == TDataSetState::Insert)
        return false;
    const Variant ide = PermissionDeny() ? Variant() : outermostIde(Mode);
    return ide.isNull() || Locate(u"X_I"_s, ide);
}
