/*
 * Answers whether a row is selected by the current user, for one row or as a condition for a
 * query. mainUserMaskEx decides where selections are looked up: in HIGHLIGHTS under a name, firm
 * and user, or in the bits of the row's own X_P. Both ways of asking follow that switch, so they
 * look in the same place.
 */
#include "tables/record_selection.h"

#include "foundation/connection_strings.h"
#include "foundation/lib_general.h"
#include "foundation/main_var.h"
#include "tables/rado_table.h"
#include "tables/select/lookup_queries.h"
#include "tables/select/rado_statements.h"

using namespace Qt::StringLiterals;
using namespace MainVar;

bool isListedAsSelected(const QString &name, const Variant &key, bool Bin) {
    // A null key, or no lookup query to ask, counts as not selected.
    return !key.isNull() && mainLQH && askLookupQuery(*mainLQH, {name, rado::firmOf(Bin), mainUserIde, key});
}

bool IsRecordSelected(const RADOTable &Table, bool Bin, const QString &Name) {
    if (mainUserMaskEx)
        return isListedAsSelected(Name.isEmpty() ? Table.Name : Name, Table.FieldByName(u"X_I").Value(), Bin);
    return (Table.FieldByName(u"X_P").AsInteger() & mainUserMask) == mainUserMask;
}

QString SelectedRecordsFilter(const QString &Alias, const QString &TableName) {
    const QString owner = Alias.isEmpty() ? QString() : Alias + u'.';
    QString filter;
    if (!mainUserMaskEx)
        filter = u"((%1[X_P] & %2)<>0) "_s.arg(owner, QString::number(mainUserMask));
    else if (!TableName.isEmpty())
        filter = u"(%1[X_I] IN (SELECT HL.[X_IREC] FROM %2.dbo.HIGHLIGHTS HL WHERE HL.[X_FIRMIDE]=%3 "
                 u"AND HL.[X_USERIDE]=%4 AND HL.[X_TABLENAME]='%5')) "_s.arg(
                     owner, bracketed(commonDatabaseName()), QString::number(mainFirmaIde),
                     QString::number(mainUserIde), DoubleAsterisks(TableName));
    // This part begins with "and", so it may only follow a condition. An empty filter stays empty
    // and doesn't narrow to mainPcdIde either.
    if (!filter.isEmpty() && mainPracAsFirm && mainPcdIde > 0)
        filter += u" and (%1[X_IPCD]=%2) "_s.arg(owner, QString::number(mainPcdIde));
    return filter;
}
