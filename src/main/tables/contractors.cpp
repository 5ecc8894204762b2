#include "tables/description/table_data.h"

namespace tables {

// A firm has its own contractors. Transfers have recipients that all firms share.
// clang-format off
#define CONTRACTOR_COLUMNS \
    {.name = u"X_I", .type = Type::integer, .required = true}, \
    {.name = u"X_P", .type = Type::integer}, \
    {.name = u"X_Nr", .size = 10}, \
    {.name = u"Skrot", .size = 30, .required = true, .label = u"Skrót"}, \
    {.name = u"Dane", .type = Type::memo}, \
    {.name = u"Tel1, Tel2, Tel3, Tel4"}, \
    {.name = u"Osoba", .size = 40}, \
    {.name = u"PlatnikVat", .type = Type::boolean}, \
    {.name = u"Nip"}, \
    {.name = u"X_UpowaznienieVat", .size = 40}, \
    {.name = u"X_IB", .type = Type::integer}, \
    {.name = u"BankKonto", .size = 50}, \
    {.name = u"Uwagi", .type = Type::memo}, \
    {.name = u"LimitKredytu", .type = Type::currency}, \
    {.name = u"Rabat", .type = Type::real}, \
    {.name = u"Termin", .type = Type::smallint}, \
    {.name = u"Cecha1, Cecha2"}, \
    {.name = u"X_IForma", .type = Type::integer}, \
    {.name = u"Dane_do_korespondencji", .type = Type::memo}, \
    {.name = u"E_mail, Www", .size = 50}, \
    {.name = u"Nazwa_1, Nazwa_2", .size = 54}
// clang-format on

constexpr Table contractors = {.name = u"KONTRAH", .columns = {CONTRACTOR_COLUMNS}};

constexpr Table transferRecipients = {
    .name = u"PKONTR",
    .database = Database::common,
    .columns = {CONTRACTOR_COLUMNS, {.name = u"Subkonto"}},
};

constexpr Table remarks = {
    .name = u"UWAGI",
    .columns =
        {
            {.name = u"Nazwa", .size = 240},
            {.name = u"Uwaga", .type = Type::memo},
        },
};

const Registration contractorTables{contractors, transferRecipients, remarks};

} // namespace tables
