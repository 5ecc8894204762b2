/*
 * Pairs marks with functions that read the session's values, and finds a pair by its mark. The
 * values are read from MainVar at the time of the call and not kept, so a change of user or
 * company shows in the next call.
 */
#include "tables/session_values.h"

#include "foundation/connection_strings.h"
#include "foundation/main_var.h"
#include "platform/system/format_date.h"

#include <algorithm>

using namespace MainVar;
using namespace Qt::StringLiterals;

namespace {

// Lambdas without captures become plain function pointers, so the table can be constant and
// pointers into it stay valid.
constexpr SessionValue values[] = {
    {u"<USERIDE>", [] { return QString::number(mainUserIde); }},
    {u"<USERSUPERIORIDE>", [] { return mainUserSuperiorList; }},
    {u"<USERGROUPIDE>", [] { return QString::number(mainUserRights); }},
    {u"<USERNAME>", [] { return mainUserName; }},
    {u"<FIRMIDE>", [] { return QString::number(mainFirmaIde); }},
    {u"<FPRACIDE>", [] { return QString::number(mainPcdIde); }},
    {u"<CURDATE>", [] { return formatDateTime(SQLDateFormat, mainCurDate); }},
    {u"<BIN>", [] { return commonDatabaseName() + u".dbo"_s; }},
    {u"<DB>", [] { return mainSQLDatabase; }},
    {u"<API>", [] { return QString::number(mainDLL ? 1 + _FreeWWWUser : 0); }},
    {u"<POZOBIEGIDE>", [] { return QString::number(mainPozUserActionIde); }},
    {u"<URL>", [] { return mainAppUrl; }},
    {u"<HIGHLIGHT>", [] { return u"0 as [X_P], ROW_NUMBER() over (order by [X_P]) as [X_R]"_s; }},
};

} // namespace

std::span<const SessionValue> sessionValues() { return values; }

// The mark must match exactly, with its angle brackets and capitals: "USERIDE" gives null. The
// result points into the table above and isn't the caller's to delete.
const SessionValue *findSessionValue(QStringView mark) {
    const auto found = std::ranges::find(values, mark, &SessionValue::mark);
    return found == std::end(values) ? nullptr : found;
}
