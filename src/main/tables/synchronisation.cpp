#include "tables/description/table_data.h"

namespace tables {

constexpr Table siblingPrograms = {
    .name = u"ZASync",
    .database = Database::common,
    .columns =
        {
            {.name = u"X_I", .type = Type::identity, .readOnly = true},
            {.name = u"ProgramName", .size = 3},
            {.name = u"Server", .size = 100},
            {.name = u"WinAuth", .type = Type::boolean},
            {.name = u"User, Password", .size = 50},
            {.name = u"Database", .size = 100},
            {.name = u"Prefix", .size = 3},
            {.name = u"ZAksiega", .type = Type::boolean},
        },
};

constexpr Table siblingBuffers = {
    .name = u"ZASyncBuf",
    .database = Database::common,
    .columns =
        {
            {.name = u"X_I", .type = Type::identity, .readOnly = true},
            {.name = u"X_IUser, X_IFirm", .type = Type::integer},
            {.name = u"ProgramName", .size = 3},
            {.name = u"Buffer, Buffer1", .type = Type::memo},
        },
};

constexpr Table siblingPaths = {
    .name = u"ZASyncPath",
    .database = Database::common,
    .columns =
        {
            {.name = u"ProgramName", .size = 3},
            {.name = u"ComputerName", .size = 256},
            {.name = u"ExeName", .size = 50},
            {.name = u"Path", .size = 500},
        },
};

const Registration synchronisationTables{siblingPrograms, siblingBuffers, siblingPaths};

} // namespace tables
