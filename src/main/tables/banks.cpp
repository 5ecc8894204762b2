#include "tables/description/table_data.h"

namespace tables {

constexpr Table banks = {
    .name = u"BANK",
    .database = Database::common,
    .columns =
        {
            {.name = u"X_P", .type = Type::integer},
            {.name = u"Nazwa", .size = 40},
            {.name = u"Nr_banku", .size = 9}, // eight digits, an old number has "-" behind them
            {.name = u"Swift", .size = 11},
            {.name = u"Zagr", .type = Type::boolean, .label = u"Z"},
        },
};

constexpr Table bankAccounts = {
    .name = u"BANKACC",
    .database = Database::common,
    .columns =
        {
            {.name = u"X_IFirma", .type = Type::integer},
            {.name = u"X_I", .type = Type::identity},
            {.name = u"Nazwa", .size = 10, .required = true},
            {.name = u"Konto", .size = 50},
            {.name = u"X_IBank, X_P", .type = Type::integer},
            {.name = u"X_Wydruk, X_System", .size = 1},
            {.name = u"Domyslny", .type = Type::boolean, .label = u"Domyślny"},
            {.name = u"X_ZbiorczeWyplaty", .type = Type::boolean},
            {.name = u"X_ZbiorczeWyplatyPowyzej", .type = Type::integer},
            {.name = u"X_CommonPrintOps, X_WyplatyBezAdresow", .type = Type::boolean},
            {.name = u"Nr_klienta", .label = u"Nr klienta"},
            {.name = u"NPP", .type = Type::boolean, .label = u"X_NPP"},
            {.name = u"SOD", .type = Type::boolean},
            {.name = u"Nr_rach_opl", .size = 50, .label = u"Nr rach.do opłat"},
            {.name = u"X_IWaluta", .type = Type::integer},
            {.name = u"Aktywny", .type = Type::boolean},
            {.name = u"Pierwszy, Wmiesiacu, Wroku, X_IRejestru, X_IKonta", .type = Type::integer},
            {.name = u"PozwolNaLuki", .type = Type::boolean},
            {.name = u"Makieta, Swift, Prefix"},
            {.name = u"Uklad", .size = 15},
            {.name = u"KontoMoznaZmieniac, KontoStatus, DivideIntoUsers", .type = Type::boolean},
            {.name = u"X_IKontaFK", .type = Type::integer},
            {.name = u"X_SystemImp", .size = 1},
            {.name = u"NIP2Status", .type = Type::smallint},
        },
    .indexes = {{.name = u"IX_X_IFirma", .columns = u"X_IFirma"}},
};

const Registration bankTables{banks, bankAccounts};

} // namespace tables
