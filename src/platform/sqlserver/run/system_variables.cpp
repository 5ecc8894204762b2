/*
 * Holds the system variables as a table of names, types and functions that read the value from the
 * session. findSystemVariable() gives the number of a row, and systemVariable() leads back from
 * the number to the row. Interpreter::variable() puts that number into a plan's slot, and the
 * function is called only when the plan runs, so a kept plan still sees the present value.
 */
#include "platform/sqlserver/run/system_variables.h"

#include "platform/sqlserver/run/session_state.h"

#include <QSysInfo>

namespace sqlserver {

namespace {

using ado::Type;
using From = const SystemVariable::Source &;

// Clients choose their statements by the numbers that they find in it.
constexpr char version[] =
    "Microsoft SQL Server 2019 (RTM) - 15.0.2000.5 (X64), as spoken by the embedded server";

constexpr SqlType whole{Type::Int}, identityType{Type::Numeric, 38}, nameType{Type::NVarChar, 128};

// Without an identity the answer is null, not 0, so a client can tell that nothing was inserted.
Value identityOf(std::optional<qint64> identity) {
    return identity ? Value::ofReal(double(*identity)) : Value::null();
}

// New variable: a row here.
constexpr SystemVariable systemVariables[] = {
    {u"@@ROWCOUNT", whole, [](From from) { return Value::ofInteger(from.session.last.rowCount); }},
    {u"@@ERROR", whole, [](From from) { return Value::ofInteger(from.session.last.error); }},
    {u"@@FETCH_STATUS", whole, [](From from) { return Value::ofInteger(from.session.last.fetchStatus); }},
    {u"@@CURSOR_ROWS", whole, [](From from) { return Value::ofInteger(from.session.last.cursorRows); }},
    {u"@@IDENTITY", identityType, [](From from) { return identityOf(from.session.last.identity); }},
    {u"SCOPE_IDENTITY", identityType, [](From from) { return identityOf(from.scopeIdentity); }},
    {u"@@TRANCOUNT", whole, [](From from) { return Value::ofInteger(from.session.transaction.count()); }},
    {u"@@NESTLEVEL", whole, [](From from) { return Value::ofInteger(from.session.nesting); }},
    {u"@@SPID", {Type::SmallInt}, [](From from) { return Value::ofInteger(from.session.number); }},
    {u"@@DATEFIRST",
     {Type::TinyInt},
     [](From from) { return Value::ofInteger(from.session.settings.firstWeekday); }},
    {u"@@VERSION", {Type::NVarChar, 300}, [](From) { return Value::ofText(version); }},
    {u"@@LANGUAGE", nameType, [](From) { return Value::ofText("us_english"); }},
    {u"@@SERVERNAME", nameType, [](From) { return Value::ofText(QSysInfo::machineHostName().toUtf8()); }},
};

} // namespace

int findSystemVariable(QStringView name) {
    // Case doesn't matter, and the number is the row's distance from the start of the table.
    // SCOPE_IDENTITY is listed without @@, so it is found only by that bare name.
    for (const SystemVariable &variable : systemVariables)
        if (variable.name.compare(name, Qt::CaseInsensitive) == 0)
            return int(&variable - systemVariables);
    return -1;
}

// The number isn't checked: it has to come from findSystemVariable(), and its -1 must be sorted
// out before, as Interpreter::variable() does.
const SystemVariable &systemVariable(int number) { return systemVariables[number]; }

} // namespace sqlserver
