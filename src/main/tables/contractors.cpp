#include "tables/description/table_data.h"

namespace tables {

constexpr Table contractors = {
    .name = u"KONTRAH",
    .columns =
        {
            {.name = u"X_I", .type = Type::integer, .required = true},
            {.name = u"X_P", .type = Type::integer},
            {.name = u"X_Nr", .size = 10},
            {.name = u"Skrot", .size = 30, .required = true, .label = u"Skrót"},
            {.name = u"Dane", .type = Type::memo},
            {.name = u"Tel1"},
            {.name = u"Tel2"},
            {.name = u"Tel3"},
            {.name = u"Tel4"},
            {.name = u"Osoba", .size = 40},
            {.name = u"PlatnikVat", .type = Type::boolean},
            {.name = u"Nip"},
            {.name = u"X_UpowaznienieVat", .size = 40},
            {.name = u"X_IB", .type = Type::integer},
            {.name = u"BankKonto", .size = 50},
            {.name = u"Uwagi", .type = Type::memo},
            {.name = u"LimitKredytu", .type = Type::currency},
            {.name = u"Rabat", .type = Type::real},
            {.name = u"Termin", .type = Type::smallint},
            {.name = u"Cecha1"},
            {.name = u"Cecha2"},
            {.name = u"X_IForma", .type = Type::integer},
            {.name = u"Dane_do_korespondencji", .type = Type::memo},
            {.name = u"E_mail", .size = 50},
            {.name = u"Www", .size = 50},
            {.name = u"Nazwa_1", .size = 54},
            {.name = u"Nazwa_2", .size = 54},
        },
};

constexpr Table transferRecipients = {
    .name = u"PKONTR",
    .database = Database::common,
    .columns =
        {
            {.name = u"X_I", .type = Type::integer, .required = true},
            {.name = u"X_P", .type = Type::integer},
            {.name = u"X_Nr", .size = 10},
            {.name = u"Skrot", .size = 30, .required = true, .label = u"Skrót"},
            {.name = u"Dane", .type = Type::memo},
            {.name = u"Tel1"},
            {.name = u"Tel2"},
            {.name = u"Tel3"},
            {.name = u"Tel4"},
            {.name = u"Osoba", .size = 40},
            {.name = u"PlatnikVat", .type = Type::boolean},
            {.name = u"Nip"},
            {.name = u"X_UpowaznienieVat", .size = 40},
            {.name = u"X_IB", .type = Type::integer},
            {.name = u"BankKonto", .size = 50},
            {.name = u"Uwagi", .type = Type::memo},
            {.name = u"LimitKredytu", .type = Type::currency},
            {.name = u"Rabat", .type = Type::real},
            {.name = u"Termin", .type = Type::smallint},
            {.name = u"Cecha1"},
            {.name = u"Cecha2"},
            {.name = u"X_IForma", .type = Type::integer},
            {.name = u"Dane_do_korespondencji", .type = Type::memo},
            {.name = u"E_mail", .size = 50},
            {.name = u"Www", .size = 50},
            {.name = u"Nazwa_1", .size = 54},
            {.name = u"Nazwa_2", .size = 54},
            {.name = u"Subkonto"},
        },
};

constexpr Table remarks = {
    .name = u"UWAGI",
    .columns =
        {
            {.name = u"X_I", .type = Type::identity},
            {.name = u"Nazwa", .size = 240},
            {.name = u"Uwaga", .type = Type::memo},
        },
};

const Registration contractorTables{contractors, transferRecipients, remarks};

} // namespace tables
