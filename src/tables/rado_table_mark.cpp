// The user's selection mark on the current row: his bit of X_P, or a row of HIGHLIGHTS where bits don't
// serve.

#include "foundation/main_var.h"
#include "tables/rado_table.h"
#include "tables/record_selection.h"
#include "tables/rows_by_sql.h"
#include "tables/select/rado_statements.h"

#include <limits>

using namespace Qt::StringLiterals;
using namespace MainVar;
using namespace rado;

namespace {

struct Mark {
    QString name;
    Variant key;
};

// The rows of ProbaTable are the results of some query: each result has its own name, and X_R numbers its
// rows.
Mark markOf(const RADOTable &table) {
    if (const TField *number = table.Name == u"ProbaTable" ? table.FindField(u"X_R") : nullptr)
        return {table.TempName, number->Value()};
    return {table.Name, table.FieldByName(u"X_I").Value()};
}

void markInList(const RADOTable &table, bool selected) {
    const Mark mark = markOf(table);
    if (mark.key.isNull())
        return;
    changeUncounted(
        commonDatabase,
        selected
            ? u"INSERT INTO HIGHLIGHTS ([X_TABLENAME],[X_IREC],[X_FIRMIDE],[X_USERIDE]) VALUES (:Name,:Key,:Firm,:User)"_s
            : u"DELETE FROM HIGHLIGHTS WHERE [X_TABLENAME]=:Name AND [X_IREC]=:Key AND [X_FIRMIDE]=:Firm AND [X_USERIDE]=:User"_s,
        {{u"Name"_s, mark.name},
         {u"Key"_s, mark.key},
         {u"Firm"_s, firmOf(table._Bin)},
         {u"User"_s, mainUserIde}});
}

// Starts from the server's bits, so that the marks of other users survive.
void markByBit(RADOTable &table, bool selected) {
    const Variant key = table.FieldByName(u"X_I").Value();
    const auto stored =
        findValue(databaseOf(table),
                  u"SELECT [X_P] FROM %1 WITH (NOLOCK) WHERE [X_I]=:Key"_s.arg(rado::nameInSql(table)),
                  {{u"Key"_s, key}});
    if (!stored)
        return;
    if (*stored != table.FieldByName(u"X_P").Value())
        table._Requery(false, true, true);
    const int bits = stored->toInt();
    if (table.FieldByName(u"X_I").Value() == key)
        table.FastSetValue(u"X_P"_s, selected ? bits | mainUserMask
                                              : bits & (std::numeric_limits<int>::max() - mainUserMask));
}

} // namespace

bool RADOTable::marksInList() const { return mainUserMaskEx || Name == u"ProbaTable"; }

bool RADOTable::SelectedRecord() {
    if (!FIsHighField)
        return false;
    if (!marksInList())
        return IsRecordSelected(*this, _Bin);
    const Mark mark = markOf(*this);
    return isListedAsSelected(mark.name, mark.key, _Bin);
}

void RADOTable::SelectRecord() { markRow(true); }

void RADOTable::UnselectRecord() { markRow(false); }

void RADOTable::markRow(bool Selected) {
    if (FIsHighField)
        marksInList() ? markInList(*this, Selected) : markByBit(*this, Selected);
}
