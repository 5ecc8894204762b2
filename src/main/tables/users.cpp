/*
 * Describes the tables of the common database that concern the users themselves: their accounts
 * and sessions, a log, messages and the links to employees. The other tables refer to a user by
 * number, in columns spelled X_IUSER, X_I_USER or X_IUser. The Registration at the end takes the
 * five descriptions together, and a new one must be added to it.
 */
#include "tables/description/table_data.h"

namespace tables {

// Nazwa, Haslo and Imie give neither type nor size and so take the defaults of a column
// description. Nazwa is the only column marked as required. Coded columns count from 0: X_Remote 2
// is Tylko zdalne, and StatusNT 1 is Użytkownik Windows. Haslo and Password are separate columns,
// as are Nazwa and Login, so a query must choose the right one.
constexpr Table users = {
    .name = u"USERS",
    .database = Database::common,
    .columns =
        {
            {.name = u"Nazwa", .required = true},
            {.name = u"Haslo", .label = u"Hasło", .tag = 32},
            {.name = u"Nazwisko", .size = 40},
            {.name = u"Imie", .label = u"Imię"},
            {.name = u"PasswordEncrypted", .type = Type::boolean},
            {.name = u"X_I", .type = Type::integer}, // chosen by the program: servers and web users have
                                                     // numbers of their own above 1000
            {.name = u"X_P", .type = Type::integer},
            {.name = u"X_ConnectionId", .size = 10},
            {.name = u"X_InUse", .type = Type::boolean, .label = u"Zalogowany"},
            {.name = u"X_IRights", .type = Type::integer},
            {.name = u"X_SessionEnded, X_ForceEnd", .type = Type::boolean},
            {.name = u"X_SendTo, X_MessageParam", .type = Type::integer},
            {.name = u"Machine_Name", .size = 30, .label = u"Nazwa komputera"},
            {.name = u"X_Idle_Time", .type = Type::integer},
            {.name = u"X_LastPassDate", .type = Type::date},
            {.name = u"X_PassChange, X_DBLog, X_CommLog", .type = Type::boolean},
            {.name = u"Message_2", .size = 255, .label = u"X_Message_2"},
            {.name = u"Login", .size = 30},
            {.name = u"Password", .size = 50},
            {.name = u"Shared, X_Blocked", .type = Type::boolean},
            {.name = u"X_Remote",
             .type = Type::smallint,
             .codes = {u"Wyłączone", u"Włączone", u"Tylko zdalne"}},
            {.name = u"X_RemoteInUse", .type = Type::boolean},
            {.name = u"X_LogCount", .type = Type::integer},
            {.name = u"X_TempIde", .type = Type::smallint},
            {.name = u"X_NoC, X_StrongPassword, X_SupressPassChange, X_FirstLogin", .type = Type::boolean},
            {.name = u"Email", .size = 50, .label = u"E-mail"},
            {.name = u"NazwaNT", .size = 50},
            {.name = u"StatusNT",
             .type = Type::smallint,
             .codes = {u"Nazwa i hasło", u"Użytkownik Windows", u"Oba"}},
            {.name = u"X_ForceEndCloseAllModules, X_Unused", .type = Type::boolean},
            {.name = u"ExpireDate", .type = Type::dateTime, .label = u"Data wygaśnięcia"},
            {.name = u"Opis", .size = 50},
            {.name = u"Stanowisko", .size = 100},
            {.name = u"X_PassPeriod", .type = Type::integer},
            {.name = u"X_LoginTime", .type = Type::dateTime},
            {.name = u"X_TimeLimit", .type = Type::integer},
        },
};

// The user's number is a smallint here but an integer in the tables below, so numbers given to
// users must stay within the smaller range. Columns of an index are separated by semicolons, not
// commas. With X_IUSER first, the index helps a search by user, or by user and date, but hardly
// one by date alone.
constexpr Table userLog = {
    .name = u"USERLOG",
    .database = Database::common,
    .columns =
        {
            {.name = u"X_IUSER", .type = Type::smallint},
            {.name = u"X_IFIRMA", .type = Type::integer},
            {.name = u"TITLE", .size = 50},
            {.name = u"DATE", .type = Type::date},
            {.name = u"TIME", .type = Type::time},
            {.name = u"VALUE", .type = Type::memo},
        },
    .indexes = {{.name = u"IX_1", .columns = u"X_IUSER;DATE"}},
};

constexpr Table reports = {
    .name = u"DLLMESSAGE",
    .database = Database::common,
    .columns =
        {
            {.name = u"X_IUSER", .type = Type::integer},
            {.name = u"KIND", .type = Type::smallint},
            {.name = u"CAPTION", .size = 255},
            {.name = u"MESSAGE", .type = Type::memo},
            {.name = u"BUTTONS", .type = Type::integer},
        },
};

constexpr Table userMessages = {
    .name = u"MESSAGE",
    .database = Database::common,
    .columns =
        {
            {.name = u"X_I_USER", .type = Type::integer},
        },
    .indexes = {{.name = u"IX_X_I_USER", .columns = u"X_I_USER"}},
};

// Joins an employee, a user and a firm by their numbers. The firm is part of the row because this
// table lies in the common database, not in that of one firm.
constexpr Table employeesOfUsers = {
    .name = u"USERPRAC",
    .database = Database::common,
    .columns =
        {
            {.name = u"X_IPracownik, X_IUser, X_IFirma", .type = Type::integer},
        },
};

const Registration userTables{users, userLog, reports, userMessages, employeesOfUsers};

} // namespace tables
