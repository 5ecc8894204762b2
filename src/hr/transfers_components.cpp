#include "hr/transfers_components.h"

#include "foundation/dates/date_settings.h"
#include "tables/description/table_data.h"

namespace tables {

// A row of a list may join transfers of several pay lists, so it names no list, employer or register.
// clang-format off
constexpr List<QStringView> listedTransferColumns = {
    u"X_I", u"X_P", u"Lk", u"Nr_banku", u"WP", u"Waluta", u"Kwota", u"Nr_rachunku_zleceniodawcy", u"Zus",
    u"Nazwa_odbiorcy_1", u"Nazwa_odbiorcy_2", u"Nazwa_zleceniodawcy_1", u"Nazwa_zleceniodawcy_2",
    u"Tytulem_1", u"Tytulem_2", u"Data", u"Nr_rachunku_ZUS", u"Typ_ident_uzupeln", u"Typ_wplaty", u"ZLk",
    u"NIP_platnika", u"Identyfikator_uzupeln", u"Deklaracja", u"Numer_deklaracji", u"Wyeksportowany",
    u"Nr_rachunku_odbiorcy", u"X_IOdbiorca", u"X_IZleceniodawca", u"X_Kontrahent", u"Rodzaj", u"Rok",
    u"Typ_okresu", u"Nr_okresu", u"Typ_identyfikatora", u"X_IRodzajRachunku", u"X_IRodzPrzel", u"X_IPaczka",
    u"X_IRodzaje", u"X_IPozList", u"X_IBankAccZlec", u"Rozdzial", u"Paragraf", u"Zadanie", u"X_IOddzial",
    u"X_IDzial", u"X_IZespol", u"X_IJednostka", u"X_JOddzial", u"X_JDzial", u"X_JZespol", u"X_JJednostka",
    u"Kod_kraju", u"Identyfikator",
};
// clang-format on

constexpr List<Field> packageFields = {
    {.name = u"W_ciezar_rachunek",
     .size = 54,
     .required = true,
     .lookup = {.key = u"X_IWCiezar", .component = u"DM.BankAccT", .result = u"Konto"}},
    {.name = u"W_ciezar_nazwa",
     .size = 10,
     .lookup = {.key = u"X_IWCiezar", .component = u"DM.BankAccT", .result = u"Nazwa"}},
};

constexpr List<Component> transferComponents = {
    {.name = u"TrescT", .table = u"Tresc", .details = u"Biblioteka wartości nielookupowanych"},
    {.name = u"NPrzelewT",
     .table = u"NPrzelew",
     .outwardName = u"PRZELEWY",
     .details = u"Przelewy bankowe dla pracowników i inne",
     .like = u"_PrzDM.NPrzelewT",
     .confirmDelete = true,
     .confirmPost = true},
    {.name = u"PaczkaT",
     .table = u"Paczka",
     .outwardName = u"PACZKI PRZELEWÓW",
     .details = u"Paczki przelewów",
     .source = u"PaczkaS",
     .fields = packageFields,
     .confirmDelete = true,
     .lineNumbers = false},
    {.name = u"RodzPrzelT",
     .table = u"RodzPrze",
     .outwardName = u"RODZAJE PRZELEWÓW",
     .details = u"Rodzaje przelewów",
     .fields = {{.name = u"Na_dobro",
                 .lookup = {.key = u"X_IKontrahent", .component = u"KDM.LkKontrT", .result = u"Skrot"}}},
     .confirmDelete = true},
    {.name = u"RodzajeT",
     .table = u"Rodzaje",
     .outwardName = u"RODZAJE PACZEK",
     .details = u"Rodzaje przelewów",
     .order = u"X_IPaczka",
     .confirmDelete = true},
    {.name = u"TmpRodzajeT", .table = u"Rodzaje", .master = {.source = u"PaczkaS", .column = u"X_IPaczka"}},
    // Their tables are TEMP1_ and TEMP2_ with the user's number.
    {.name = u"TmpT",
     .details = u"Przelewy - tabela tymczasowa",
     .like = u"NPrzelewT",
     .columns = listedTransferColumns,
     .fields =
         {
             {.name = u"Lista_kontrolna", .type = Type::boolean},
             {.name = u"Lista_informacyjna", .type = Type::boolean},
         }},
    {.name = u"TmpBisT", .details = u"Przelewy - tabela tymczasowa 2", .like = u"TmpT"},
};

constexpr Module transferModule = {
    .name = u"PrzDM",
    .className = u"TPrzDM",
    .unit = u"PrzData",
    .position = 3,
    .base = u"_PrzDM",
    .components = transferComponents,
    .queries = {{.name = u"NPrzelewQ"}},
};
const Registration transferRegistration{transferModule};

} // namespace tables

TransfersComponents::TransfersComponents() : TableModule(u"PrzDM") { SetDateFieldsEditMask(*this); }
