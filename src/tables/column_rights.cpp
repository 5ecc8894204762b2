#include "tables/column_rights.h"

#include "tables/rado_table.h"

#include <algorithm>

const ColumnRight *forbiddingRight(const RADOTable &table, QStringView column, bool writing) {
    const auto found = std::ranges::find_if(table.ColumnRights, [&](const ColumnRight &right) {
        return (writing || right.Hidden) && column.compare(right.FieldName, Qt::CaseInsensitive) == 0;
    });
    return found == table.ColumnRights.end() ? nullptr : &*found;
}

const RADOTable *tableShownBy(const TField &lookup) {
    auto *shown = dynamic_cast<RADOTable *>(lookup.LookupDataSet.get());
    if (shown && !shown->Active())
        shown->readColumnRights();
    return shown;
}

bool isPasswordColumn(QStringView name, int tag) {
    constexpr int passwordMark = 32; // bit of a field's Tag
    // Those that carry no mark.
    static constexpr QStringView columns[] = {u"Password", u"EksportPPKHaslo", u"S_ServerPass"};
    return tag & passwordMark || std::ranges::any_of(columns, [&](QStringView column) {
               return column.compare(name, Qt::CaseInsensitive) == 0;
           });
}

bool holdsPassword(const TField &field) { return isPasswordColumn(field.FieldName, int(field.Tag)); }

bool isHiddenFromUser(const TField &field) {
    if (const auto *table = dynamic_cast<const RADOTable *>(field.DataSet());
        table && forbiddingRight(*table, field.FieldName, false))
        return true;
    const RADOTable *shown = tableShownBy(field);
    return shown && forbiddingRight(*shown, field.LookupResultField, false);
}

QString asUserMaySee(const TField &field, QString value) {
    return isHiddenFromUser(field) ? value.fill(u'*') : value;
}

QString asUserMaySee(const TField &field) { return asUserMaySee(field, field.AsString()); }
