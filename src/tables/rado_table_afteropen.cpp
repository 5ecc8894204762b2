// The step after every open: the order column, the order, the refresh counter, checksums and column rights.

#include "foundation/lib_text.h"
#include "foundation/main_var.h"
#include "foundation/sql_helpers.h"
#include "foundation/window_message_numbers.h"
#include "platform/system/finally.h"
#include "platform/system/format_date.h"
#include "platform/system/machine.h"
#include "tables/rado_edit_support.h"
#include "tables/rado_table.h"
#include "tables/rows_by_sql.h"
#include "tables/select/lookup_queries.h"
#include "tables/select/rado_sql.h"

#include <QDeadlineTimer>
#include <QFile>
#include <QFileInfo>
#include <QScopedValueRollback>

#include <algorithm>

using namespace MainVar;
using namespace Qt::StringLiterals;

namespace {

// A line in Open.txt beside the host program, for finding the tables that make a start slow.
void writeOpenStatistics(const RADOTable &table, quint32 start) {
    // The clock reading is cut to 32 bits, like the start passed in. Unsigned subtraction keeps
    // the differences below right across one wrap of the counter, as long as start comes from the
    // same clock.
    const auto ticks = quint32(QDeadlineTimer::current().deadline());
    if (mainOpenStart == 0)
        mainOpenStart = start;
    // An estimate, not a measurement: a field counts with its declared size, but with 8 bytes at
    // least. Fields of 0, 4 and 50 make 8 + 8 + 50 = 66 bytes; 100 such rows are 6600 bytes,
    // rounded up to 7 kB.
    qint64 recordSize = 0;
    for (const TField *field : table.Fields())
        recordSize += std::max(field->Size, 8);
    const int kilobytes = int((recordSize * table.RecordCount() + 1023) / 1024);
    mainOpenSize += kilobytes;
    const QStringList columns = {
        timeToStr(now()),
        u"%1(%2)"_s.arg(table.Name, table.TableName).leftJustified(40),
        u"%1 kB,"_s.arg(kilobytes).leftJustified(20),
        u"%1 ms,"_s.arg(ticks - start).leftJustified(20),
        u"%1 kB"_s.arg(mainOpenSize).leftJustified(20),
        u"%1 ms\n"_s.arg(ticks - mainOpenStart),
    };
    // If the file cannot be opened, the line is dropped without a word, and the open goes on.
    if (QFile file(QFileInfo(programFile()).path() + u"/Open.txt"_s); file.open(QIODevice::Append))
        file.write(columns.join(u'\t').toUtf8());
}

bool isComputedByServer(const TField *field) {
    return field->FieldKind == TFieldKind::Data && !field->Origin.isEmpty() && !field->LookupDataSet &&
           field->FieldName != u"Lp";
}

} // namespace

void RADOTable::DoAfterOpen() {
    // Where no scroll follows, the details would keep the row of the last open, in another firm too.
    const auto bringDetailsHere = [this] {
        if (MasterDetail.empty() || DisableMasterDetail)
            return;
        LastMasterIde = currentIde();
        for (size_t i = 0; i < MasterDetail.size(); ++i)
            if (MasterDetail[i].Custom && !MasterDetail[i].DetailClosed)
                refreshDetail(*MasterDetail[i].DTable, false);
    };
    // Even a silent open needs the column rights of the new rows and the details of its current
    // row; everything else here is left out.
    if (FDisableEvents) {
        readColumnRights();
        return bringDetailsHere();
    }
    if (mainDiagnostics)
        writeOpenStatistics(*this, OpenStart);
    if (!FReopening && FIsKolField) // not for a query that merely has such a column in its result
        CheckJIndex({});
    // CheckJIndex leaves its own sort behind, so the order is set after it.
    SetOrder({});
    if (!Sort().isEmpty()) { // sorting stays on its row, but whoever walks a fresh table must meet every row
        // Both guards end with this block. If DisableMasterDetail lasted longer, bringDetailsHere
        // below would return at once.
        const QScopedValueRollback events(FDisableEvents, true), details(DisableMasterDetail, true);
        TADOQuery::First();
    }
    if (NoRecords())
        bringDetailsHere();
    if (!DisableAfterOpenEvent)
        TADOQuery::DoAfterOpen();
    // The request is cleared before the work starts, so it is served once, and it lapses where
    // FIsCRCField is false.
    if (std::exchange(CRCNeedGen, false) && FIsCRCField)
        GenCRCForAll();
    CalcRefreshFlag = std::ranges::any_of(Fields(), isComputedByServer);
    LookupsFlag =
        std::ranges::any_of(Fields(), [](const TField *field) { return rado::isSubSelect(*field); });
    readColumnRights();
    // Sent last, so that the window finds the flags and the column rights of this open already in
    // place.
    sendToWindow(afterOpenMessage);
}

void RADOTable::readColumnRights() {
    ColumnRights.clear();
    const QString name = Lib::PLUpperCase(_OutTableName);
    // The list in memory is asked before the database, so a table without an entry there costs no
    // query and ends up with no column rights.
    if (!mainFdRightsTables.contains(name) || !::TableExists(u"FDRIGHTS"_s, !mainRightsInDaneX))
        return;
    const auto rights =
        selectRows(WhichDatabase(!mainRightsInDaneX),
                   u"SELECT F.[FIELDNAME], F.[KIND] FROM FDRIGHTS F, TBRIGHTS A, RIGHTS B "
                   u"WHERE F.[X_I_TABLE]=A.[X_I] AND A.[X_I_WZOR]=B.[X_I] AND B.[X_I]=:Rights "
                   u"AND F.[KIND]>0 AND A.[TABLENAME]=:Name"_s,
                   {{u"Rights"_s, mainUserRights}, {u"Name"_s, name}});
    for (const TDataSet &row : rights) {
        const TField *field = FindField(row.FieldByName(u"FIELDNAME").AsString());
        // KIND 1 is stored as false and KIND 2 as true. The query drops 0 and below, this line
        // drops 3 and above, and names that are not among the fields of this table are passed
        // over.
        if (const int kind = row.FieldByName(u"KIND").AsInteger(); field && kind <= 2)
            ColumnRights.push_back({field->FieldName, kind == 2});
    }
}

void RADOTable::SetLogRecord() {
    // Starts from false, so any condition that fails leaves it off; the lookup query comes last
    // and runs only when all the others hold.
    LogRecord = false;
    if (!ParsingLookups && mainUserDBLog && !_OutTableName.isEmpty() && !isLookupOrTemporary() && mainLQW)
        LogRecord = askLookupQuery(*mainLQW, {mainUserRights, Lib::PLUpperCase(_OutTableName)});
}

// --- The order column

void RADOTable::CheckJIndex(const QString &FieldName) {
    if (PermissionDeny() || CursorLocation != TCursorLocation::Client || !RFilter.isEmpty() ||
        !FindField(u"X_I") || !FindField(u"X_J"))
        return;
    DisableControls();
    const Finally controls([this] { EnableControls(); });
    // These are undone before the controls are enabled, because locals are destroyed in reverse
    // order. That holds when an exception leaves the method, too.
    const QScopedValueRollback events(FDisableEvents, true), editEvents(FDisableEditEvents, true),
        postEvents(FDisablePostEvents, true), checking(CheckingJIndex, true),
        calculating(AutoCalcFields, false);

    if (!_OutTableName.isEmpty() && !FMasterSource)
        checkOrderValuesDiffer();
    TADOQuery::SetSort(u"X_J"_s);
    First();
    // After the ascending sort the first row has the smallest X_J, so one look is enough to find a
    // 0. Values 0, 1, 2 are renumbered, while 1, 2, 4 keep their gap. A given FieldName forces the
    // renumbering.
    if (HasRecords() && (!FieldName.isEmpty() || FieldByName(u"X_J").AsInteger() == 0))
        renumber(FieldName);
}

void RADOTable::checkOrderValuesDiffer() {
    const QString rows = rado::fromPart(LQuery);
    if (rows.isEmpty() || InMemory)
        return;
    // Neither COUNT includes nulls, so rows without an X_J raise no alarm. Values 1, 2, 2 and null
    // give 2 different of 3 given, and the user is warned; nothing is changed here.
    TADOQuery &differ = derivedQuery(
        u"SELECT COUNT(DISTINCT [X_J]) AS DIFFERENT, COUNT([X_J]) AS GIVEN "_s + rows, Connection());
    differ.Open();
    if (differ.FieldByName(u"DIFFERENT").AsInteger() != differ.FieldByName(u"GIVEN").AsInteger())
        WarningMsg(u"Niepoprawny indeks [X_J] w tabeli "_s + _OutTableName, {});
}

void RADOTable::renumber(const QString &FieldName) {
    const bool onServer = FieldName == u"X_J"; // an edited row would move in the order that is walked
    if (!onServer && !canModify())
        return;
    TADOQuery::SetSort(FieldName.isEmpty() ? u"X_I"_s : FieldName);
    TField &order = FieldByName(u"X_J");
    First();
    // Rows sorted by X_I with X_J 0, 2, 0 become 1, 2, 3, and the middle one is not posted, since
    // it fits already.
    for (int count = 1; !Eof(); Next(), ++count) {
        if (onServer) {
            SetIntegerField(u"X_J"_s, count);
        } else if (order.AsInteger() != count) {
            Edit();
            order.SetAsInteger(count);
            Post();
        }
    }
    // The loop's numbers went past the rows held here, so they are read again.
    if (onServer)
        Requery();
    First(); // not at the end: a table that was just opened must not seem empty
}
