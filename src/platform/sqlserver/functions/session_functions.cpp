/*
 * Answers questions about the session's roles, schemas and names. Membership and schema names come
 * from fixed tables, the rest from the settings, which the lambdas hold by reference and read at
 * each call. All are added as strict functions, so a NULL argument ends the call before its body
 * runs. A role or id that the tables lack gets no result.
 */
#include "platform/sqlserver/functions/function_bodies.h"

#include <algorithm>

namespace sqlserver {

namespace {

// Who can open the folder may do everything in it, so every session is the owner and administrator.
struct Role {
    QStringView name;
    bool member = true;
};
constexpr Role databaseRoles[] = {
    {u"public"},
    {u"db_owner"},
    {u"db_accessadmin"},
    {u"db_backupoperator"},
    {u"db_datareader"},
    {u"db_datawriter"},
    {u"db_ddladmin"},
    {u"db_securityadmin"},
    {u"db_denydatareader", false},
    {u"db_denydatawriter", false},
};
constexpr Role serverRoles[] = {
    {u"public"},       {u"sysadmin"},      {u"bulkadmin"},   {u"dbcreator"},  {u"diskadmin"},
    {u"processadmin"}, {u"securityadmin"}, {u"serveradmin"}, {u"setupadmin"},
};

// NULL for a role that does not exist.
void giveMembership(FunctionCall &call, std::span<const Role> roles) {
    const QString name = call.text(0);
    const auto role = std::ranges::find_if(
        roles, [&](const Role &row) { return name.compare(row.name, Qt::CaseInsensitive) == 0; });
    // Gives 1 or 0 for a known role; only the two deny roles give 0.
    if (role != roles.end())
        call.giveInteger(role->member);
}

// Schemas and the users that own them, by their ids from 1 on.
void giveSchemaName(FunctionCall &call) {
    constexpr QStringView names[] = {u"dbo", u"guest", u"INFORMATION_SCHEMA", u"sys"};
    // Without an argument the id is 1, which is dbo. The range is checked before the id becomes an
    // index, so 0 and 5 give nothing.
    if (const qint64 id = integerOr(call, 0, 1); id >= 1 && id <= std::ssize(names))
        call.giveText(names[id - 1].toString());
}

constexpr StrictFunction sessionFunctionRows[] = {
    {"is_member", [](FunctionCall &call) { giveMembership(call, databaseRoles); }},
    {"is_srvrolemember", [](FunctionCall &call) { giveMembership(call, serverRoles); }},
    {"schema_name", giveSchemaName},
};

} // namespace

void addSessionFunctions(Store &store, const Settings &settings) {
    addStrictFunctions(store, sessionFunctionRows);
    addStrictFunction(store, "app_name",
                      [&settings](FunctionCall &call) { call.giveText(settings.programName); });
    addStrictFunction(store, "host_name",
                      [&settings](FunctionCall &call) { call.giveText(settings.hostName); });
    addStrictFunction(store, "suser_name",
                      [&settings](FunctionCall &call) { call.giveText(settings.loginName); });
    addStrictFunction(store, "user_name", [&settings](FunctionCall &call) {
        // An id is looked up in the same table as the schemas: 2 is guest.
        call.argumentCount() == 0 ? call.giveText(settings.userName) : giveSchemaName(call);
    });
}

} // namespace sqlserver
