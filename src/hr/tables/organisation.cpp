/*
 * Describes employers, account symbols, employee groups and the structure of the organisation. The
 * structure is stored as combinations of units, one in each row, and not as parents and children.
 */
#include "tables/description/table_data.h"

namespace tables {

// The columns don't express the rule for FM, so code that sets it on one row must clear it on the
// others.
constexpr Table employers = {
    .name = u"PRACODAWCY",
    .columns =
        {
            {.name = u"X_J", .type = Type::integer},
            {.name = u"Pracodawca", .size = 50},
            // The main employer: at most one row has it.
            {.name = u"FM", .type = Type::boolean},
            // A temporary-work agency.
            {.name = u"APT", .type = Type::boolean},
            {.name = u"X_IFirma, X_P", .type = Type::integer, .defaultValue = u"0"},
            {.name = u"Subkonto"},
        },
};

constexpr Table accountSymbols = {
    .name = u"SymboleKontT",
    .columns =
        {
            {.name = u"Nazwa, Subkonto", .size = 50},
        },
};

// Which branch (X_IDOD), department (X_IDDZ) and team (X_IDZE) belong together.
constexpr Table structureLinks = {
    .name = u"DRZEWO",
    .columns =
        {
            {.name = u"X_ID, X_IDOD, X_IDDZ", .type = Type::integer},
            {.name = u"X_IDZE", .type = Type::integer, .defaultValue = u"0"},
        },
};

// Memo columns, so these texts have no declared length, unlike the 50 characters of an account
// symbol.
constexpr Table structureTexts = {
    .name = u"T_DRZEWO",
    .columns =
        {
            {.name = u"DRZEWO, TS, TSJ", .type = Type::memo},
        },
};

constexpr Table employeeGroups = {
    .name = u"GRUPY",
    .columns =
        {
            {.name = u"Nazwa", .size = 40},
            {.name = u"X_P", .type = Type::integer},
        },
};

const Registration structureTables{employers, accountSymbols, structureLinks, structureTexts, employeeGroups};

} // namespace tables
