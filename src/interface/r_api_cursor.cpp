#include "interface/r_api_cursor.h"

#include "interface/column_rights.h"
#include "interface/r_api_modules.h"
#include "interface/table_handles.h"

using namespace MainVar;
using namespace Qt::StringLiterals;

namespace RApi {

namespace {

// A host that made the data modules itself gets the bare answer.
bool answerOrReason(bool answer, QStringView reason, QStringView beforeName, const RADOTable &table) {
    if (answer || !ApiActive)
        return answer;
    QString text = reason.toString();
    if (!table._OutTableName.isEmpty())
        text.append(beforeName).append(table._OutTableName);
    return refused(false, text);
}

// A host's loop over the rows ends with TableEOF, and a row that can't be posted would hold every move back.
void move(const InExport &call, const std::function<void(RADOTable &)> &step) {
    onTable(call, [&](RADOTable &table) {
        table.FailedMove.clear();
        try {
            step(table);
        } catch (...) {
            table.FailedMove = call(reasonLeftByRule(textOfCaughtFailure()));
            throw;
        }
    });
}

// True on failure too.
bool hasEnded(const InExport &call, int direction) {
    if (const RADOTable *table = GetTable(*call.handle); table && !table->FailedMove.isEmpty())
        return refused(true, table->FailedMove);
    return onTable(call, true, [&](RADOTable &table) { return table.HasWalkEnded(direction); });
}

void replaceFilters(RADOTable &table, const QString &filter, const QString &condition) {
    table.ResetFilter(filter, condition);
    // ResetFilter compares with what it applied last, and OpenTableEx may have set another condition since.
    // That one stays when the host gives none: he may only mean to filter the rows that were read.
    if (!condition.isEmpty() && table.CFilter != condition) {
        table.CFilter = condition;
        table.ReopenCFilter();
        table.ResetFilter(filter, condition);
    }
}

} // namespace

// --- Moving

void TableFirst(int Handle) {
    move({u"TableFirst", Handle}, [](RADOTable &table) {
        table.First();
        table.BeginWalk();
        table.NoteChosenRow();
    });
}
void TableLast(int Handle) {
    move({u"TableLast", Handle}, [](RADOTable &table) {
        table.Last();
        table.BeginWalk();
        table.NoteChosenRow();
    });
}
void TableNext(int Handle) {
    move({u"TableNext", Handle}, [](RADOTable &table) { table.GoOnWalking(1); });
}
void TablePrior(int Handle) {
    move({u"TablePrior", Handle}, [](RADOTable &table) { table.GoOnWalking(-1); });
}
void TableClose(int Handle) {
    onTable({u"TableClose", Handle}, [](RADOTable &table) {
        const QStringList lost = leaveChangesUnder(table);
        table.Close();
        if (!lost.isEmpty())
            MainVar::mainLastError = u"Wprowadzane dane nie zostały zapisane (%1)"_s.arg(lost.join(u", "));
    });
}

bool TableBOF(int Handle) { return hasEnded({u"TableBOF", Handle}, -1); }
bool TableEOF(int Handle) { return hasEnded({u"TableEOF", Handle}, 1); }

int TableRecordCount(int Handle) {
    return onTable({u"TableRecordCount", Handle}, -1, std::mem_fn(&RADOTable::RecordCount));
}

int TableRecNo(int Handle) { return onTable({u"TableRecNo", Handle}, -1, std::mem_fn(&RADOTable::RecNo)); }

int TableState(int Handle) {
    return onTable({u"TableState", Handle}, -1, [](RADOTable &table) { return int(table.State()); });
}

// --- Finding, sorting, filtering

bool TableLocate(int Handle, const QString &KeyFields, const Variant &KeyValues, bool Ref) {
    return onTable({u"TableLocate", Handle, KeyFields}, false, [&](RADOTable &table) {
        checkNamesReadable(table, KeyFields);
        // With no key at all any row would do.
        const bool hasKey = KeyFields.count(u';') < KeyFields.size();
        const bool found = hasKey && table.Locate(KeyFields, KeyValues, {}, Ref);
        if (found) {
            table.NoteChosenRow();
            table.NoteWalk();
        }
        return answerOrReason(found, u"Nie można zlokalizować rekordu", u" w tabeli ", table);
    });
}

bool TableOrder(int Handle, const QString &IndexFieldNames) {
    return onTable({u"TableOrder", Handle, IndexFieldNames}, false, [&](RADOTable &table) {
        checkNamesReadable(table, IndexFieldNames);
        const QString before = table.IndexFieldNames, sort = table.Sort();
        const bool sorted = table.SetOrder(IndexFieldNames);
        if (!sorted) // or every later open would stumble over it
            table.IndexFieldNames = before;
        if (table.Sort() != sort)
            table.BeginWalk();
        return answerOrReason(sorted, u"Nie można uporządkować tabeli", u" ", table);
    });
}

void TableFilter(int Handle, const QString &SFilter, const QString &CFilter) {
    onTable({u"TableFilter", Handle}, [&](RADOTable &table) {
        const QString condition = expandedForHost(table, CFilter);
        checkNamesReadable(table, SFilter);
        checkNamesReadable(table, condition);
        if (table.Reopen(); table.Active())
            table.Recordset()->checkFilter(SFilter); // ignored, it would let the host change other rows
        table.tryCFilter([&] { replaceFilters(table, SFilter, condition); });
    });
}

void TableParseUserObject(int Handle, const QString &Value, QString &NewValue) {
    onTable({u"TableParseUserObject", Handle},
            [&](RADOTable &table) { NewValue = expandedForHost(table, Value); });
}

void TableSetParam(int Handle, int Param, const Variant &Value) {
    onTable({u"TableSetParam", Handle}, [&](RADOTable &table) { table.Parameters[Param].Value = Value; });
}

void SetTableParam(int Handle, const QString &Param, const Variant &Value) {
    onTable({u"SetTableParam", Handle}, [&](RADOTable &table) {
        if (table.Active())
            table.Parameters.ParamByName(Param).Value = Value;
    });
}

// --- Reading again

bool TableCheckRef(int Handle) {
    return onTable({u"TableCheckRef", Handle}, false, std::mem_fn(&RADOTable::CheckRef));
}

void TableRequery(int Handle) { onTable({u"TableRequery", Handle}, std::mem_fn(&RADOTable::Requery)); }

void TableRefresh(int Handle, bool Lookups, bool Force) {
    onTable({u"TableRefresh", Handle}, [&](RADOTable &table) { table._Requery(Lookups, Force, true); });
}

// --- The user's selection

bool TableSelectedRecord(int Handle) {
    return onTable({u"TableSelectedRecord", Handle}, false, std::mem_fn(&RADOTable::SelectedRecord));
}

void TableSelectRecord(int Handle) {
    onTable({u"TableSelectRecord", Handle}, std::mem_fn(&RADOTable::SelectRecord));
}

void TableUnselectRecord(int Handle) {
    onTable({u"TableUnselectRecord", Handle}, std::mem_fn(&RADOTable::UnselectRecord));
}

} // namespace RApi
