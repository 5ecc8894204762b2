// The user's selection of all rows at once, and detaching the bound window while code walks the table.

#include "foundation/main_var.h"
#include "foundation/window_message_numbers.h"
#include "platform/system/finally.h"
#include "tables/rado_edit_support.h"
#include "tables/rado_table.h"
#include "tables/select/rado_sql.h"
#include "tables/select/rado_statements.h"

#include <limits>

using namespace MainVar;
using namespace Qt::StringLiterals;

namespace {

constexpr int selectAll = 0, unselectAll = 1, invertAll = 2; // modes of HighlightRecords

// Touches the bits of mainUserMask and leaves the other users' marks in X_P. With a mask of 4,
// selecting turns 2 into 6, unselecting ANDs 6 with 2147483643 and gives 2, and inverting swaps
// the two.
QString newBits(int mode) {
    if (mode == unselectAll)
        return u"[X_P] & %1"_s.arg(std::numeric_limits<int>::max() - mainUserMask);
    return (mode == selectAll ? u"[X_P] | %1"_s : u"[X_P] ^ %1"_s).arg(mainUserMask);
}

} // namespace

// --- Selection

void RADOTable::ChangeRecordSelection() {
    if (!FIsHighField)
        return;
    SelectedRecord() ? UnselectRecord() : SelectRecord();
    sendToWindow(selectionChangedMessage);
}

// Marks go one of three ways: as bits in the table's X_P by one UPDATE, as rows of HIGHLIGHTS by
// one statement, or row by row where neither fits. The two UPDATEs and markOnServer cover the rows
// that LQuery selects, not just those already fetched.
void RADOTable::HighlightRecords(int Mode) {
    if (!FIsHighField || PermissionDeny())
        return;
    if (!mainUserMaskEx && Name != u"ProbaTable") {
        // NULL combined with a mask stays NULL, so such a row could never be marked. It has to
        // become 0 first.
        derivedQuery(u"UPDATE %1 SET [X_P]=0 WHERE [X_P] IS NULL"_s.arg(rado::nameInSql(*this)), Connection())
            .ExecSQL();
        derivedQuery(u"UPDATE %1 SET [X_P]=%2 %3"_s.arg(rado::nameInSql(*this), newBits(Mode),
                                                        rado::wherePart(LQuery)),
                     Connection())
            .ExecSQL();
    } else if (Mode == invertAll || (Name == u"ProbaTable" && FindField(u"X_R"))) {
        return markRowByRow(Mode); // X_R numbers the rows of a result: no table on the server has it
    } else {
        markOnServer(Mode);
    }
    // The server changed the marks without the dataset knowing, so the rows are read again.
    // markRowByRow returns above this because it requeries by itself.
    _Requery(false, true, true);
}

// Runs on the common database's connection, where a company's table is known only by its full
// name: for company 3, the main database's name followed by "_dane_3.dbo." and the table.
// Unselecting deletes the marks of rows within the current filter and leaves those outside it.
void RADOTable::markOnServer(int Mode) {
    const QString table = _Bin ? rado::nameInSql(*this)
                               : u"%1_dane_%2.dbo.%3"_s.arg(mainSQLDatabase, QString::number(mainFirmaIde),
                                                            rado::nameInSql(*this));
    const QString rows = u"FROM %1 %2"_s.arg(table, rado::wherePart(LQuery));
    const QString sql =
        Mode == selectAll
            ? u"INSERT INTO HIGHLIGHTS ([X_TABLENAME],[X_IREC],[X_FIRMIDE],[X_USERIDE]) "
              u"(SELECT :MarkName,[X_I],:MarkFirm,:MarkUser %1)"_s
            : u"DELETE FROM HIGHLIGHTS WHERE [X_TABLENAME]=:MarkName AND ([X_IREC] IN (SELECT [X_I] %1) ) "
              u"AND [X_FIRMIDE]=:MarkFirm AND [X_USERIDE]=:MarkUser"_s;
    // derivedQuery rebuilds the parameters and fills those of the table's filter by name. The
    // three that begin with Mark belong to this statement alone and can be set only afterwards.
    TADOQuery &marks = derivedQuery(sql.arg(rows), mainBinConnection);
    marks.Parameters.ParamByName(u"MarkName").Value = Name;
    marks.Parameters.ParamByName(u"MarkFirm").Value = rado::firmOf(_Bin);
    marks.Parameters.ParamByName(u"MarkUser").Value = mainUserIde;
    marks.ExecSQL();
}

void RADOTable::markRowByRow(int Mode) {
    const QString text = u"Zmiana podświetleń"_s;
    BeginStripe(50000, RecordCount(), true, prgBreakDisable, text, text + u" pozycji"_s);
    {
        // The guards end in reverse order, also after an exception in the loop: the rows are
        // requeried while controls are off and the window is detached, then both come back, and
        // the stripe ends last.
        const Finally stripe([this] { EndStripe(); });
        DisableLFormBM();
        const Finally window([this] { EnableLFormBM(); });
        const auto events = rado::eventsOff(*this);
        DisableControls();
        const Finally controls([this] { EnableControls(); });
        const Finally rows([this] { Requery(); });
        for (First(); !Eof(); Next()) {
            const bool selected = SelectedRecord();
            // A row already in the wanted state is passed over: selected gives 0, which equals
            // selectAll, and unselected gives 1, which equals unselectAll. Mode 2 differs from
            // both, so inverting changes every row.
            if (Mode != (selected ? selectAll : unselectAll))
                selected ? UnselectRecord() : SelectRecord();
            GoStripe(text);
        }
    }
    // Stands after the block because detaching set the window's handle to 0, and the guard has
    // only now put it back.
    sendToWindow(selectionChangedMessage);
}

// Visits all rows, as a mark may lie in X_P or in HIGHLIGHTS; SelectedRecord adds 1 or 0 for each.
int RADOTable::_SelectedRecordCount() {
    if (NoRecords())
        return 0;
    const auto events = rado::eventsOff(*this);
    int count = 0;
    walkDetached([&] {
        count += SelectedRecord();
        return true;
    });
    return count;
}

// --- Detaching

void RADOTable::walkDetached(const std::function<bool()> &goOn) {
    // goOn is called on each row from the first until it returns false, and not at all for an
    // empty table. The window is reattached at its old row before the controls are enabled.
    DisableControls();
    const Finally controls([this] { EnableControls(); });
    DisableLFormBM();
    const Finally window([this] { EnableLFormBM(); });
    for (First(); !Eof() && goOn();)
        Next();
}

// A detach that fails leaves nothing behind, as its caller won't reattach.
void RADOTable::detach(Detaching what, const QString &NewFilter, const QString &NewCFilter) {
    // Detaching may be nested, and each level keeps its handle, bookmark and details flag in a
    // slot of its own. reattach reads slot DisableLFormLevel - 1, so at level 2 it restores from
    // slot 1.
    const auto level = size_t(takeLevel(DisableLFormLevel, u"DisableLForm"));
    Last_LFormHandle[level] = _LFormHandle;
    if (what.details || what.position)
        GetBookmarkMasterDetail(int(level));
    if (what.details) {
        DisableControls();
        MD[level] = std::exchange(DisableMasterDetail, true);
    }
    try {
        // The message must go out while the handle is still set; after the next line there is no
        // window to send it to.
        sendToWindow(detachMessage);
        _LFormHandle = 0;
        // Taken before the filter changes, since the current row may not be among the filtered
        // ones.
        if (what.position)
            BM[level] = GetBookmark();
        if (what.filter)
            SetFilter(NewFilter, NewCFilter);
    } catch (...) {
        DisableLFormLevel = int(level);
        const Finally controls([&] {
            if (what.details) {
                DisableMasterDetail = MD[level];
                EnableControls();
            }
        });
        // A handle that is still set means the detach message itself failed, so the window isn't
        // told to reattach.
        if (std::exchange(_LFormHandle, Last_LFormHandle[level]) == 0)
            sendToWindow(reattachMessage);
        throw;
    }
}

// Whichever step fails, window, details and controls come back. The level is given up last: handlers that run
// meanwhile may detach too.
void RADOTable::reattach(Detaching what) {
    if (DisableLFormLevel == 0)
        return;
    const auto level = size_t(DisableLFormLevel - 1);
    // Guards run from the last declared to the first: after filter and bookmark come the window,
    // then the details flag with DoAfterScroll, then the controls and the master-detail bookmarks,
    // and finally the level.
    const Finally last([&] {
        const Finally giveUp([&] { DisableLFormLevel = int(level); });
        if (what.details)
            EnableControls();
        if (what.details || what.position)
            SetBookmarkMasterDetail(int(level));
    });
    const Finally follow([&] {
        // Takes back the value from before this level, so an inner pair leaves details disabled
        // while an outer one still wants them so. It precedes DoAfterScroll, which would otherwise
        // run with the flag still set.
        if (what.details)
            DisableMasterDetail = MD[level];
        DoAfterScroll();
    });
    const Finally window([&] {
        _LFormHandle = Last_LFormHandle[level];
        sendToWindow(reattachMessage);
    });
    // The old filter comes first, because the bookmarked row may be missing under the temporary
    // one.
    if (what.filter)
        RestoreFilter();
    if (what.position)
        returnTo(BM[level]);
}

// What was detached isn't remembered, so a call must be ended by the Enable method with the same
// suffix, and nested pairs must close in the opposite order. EnableLForm after DisableLFormBM
// would leave the window on whatever row the code stopped at.
void RADOTable::DisableLForm() { detach({}); }
void RADOTable::DisableLFormCtrls() { detach({.details = true}); }
void RADOTable::DisableLFormBM() { detach({.position = true}); }
void RADOTable::DisableLFormRmF(const QString &NewFilter, const QString &NewCFilter) {
    detach({.filter = true}, NewFilter, NewCFilter);
}
void RADOTable::DisableLFormBMRmF(const QString &NewFilter, const QString &NewCFilter) {
    detach({.position = true, .filter = true}, NewFilter, NewCFilter);
}
void RADOTable::DisableLFormAll(const QString &NewFilter, const QString &NewCFilter) {
    detach({.position = true, .details = true, .filter = true}, NewFilter, NewCFilter);
}

void RADOTable::EnableLForm() { reattach({}); }
void RADOTable::EnableLFormCtrls() { reattach({.details = true}); }
void RADOTable::EnableLFormBM() { reattach({.position = true}); }
void RADOTable::EnableLFormRmF() { reattach({.filter = true}); }
void RADOTable::EnableLFormBMRmF() { reattach({.position = true, .filter = true}); }
void RADOTable::EnableLFormAll() { reattach({.position = true, .details = true, .filter = true}); }
