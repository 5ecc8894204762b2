#include "hr/transfers_components.h"

#include "foundation/dates/date_settings.h"
#include "tables/description/table_data.h"

namespace tables {

// A row of a list may join transfers of several pay lists, so it names no list, employer or register.
constexpr QStringView listedTransferColumns =
    u"X_I, X_P, Lk, Nr_banku, WP, Waluta, Kwota, Nr_rachunku_zleceniodawcy, Zus, Nazwa_odbiorcy_1, "
    u"Nazwa_odbiorcy_2, Nazwa_zleceniodawcy_1, Nazwa_zleceniodawcy_2, Tytulem_1, Tytulem_2, Data, "
    u"Nr_rachunku_ZUS, Typ_ident_uzupeln, Typ_wplaty, ZLk, NIP_platnika, Identyfikator_uzupeln, Deklaracja, "
    u"Numer_deklaracji, Wyeksportowany, Nr_rachunku_odbiorcy, X_IOdbiorca, X_IZleceniodawca, X_Kontrahent, "
    u"Rodzaj, Rok, Typ_okresu, Nr_okresu, Typ_identyfikatora, X_IRodzajRachunku, X_IRodzPrzel, X_IPaczka, "
    u"X_IRodzaje, X_IPozList, X_IBankAccZlec, Rozdzial, Paragraf, Zadanie, X_IOddzial, X_IDzial, X_IZespol, "
    u"X_IJednostka, X_JOddzial, X_JDzial, X_JZespol, X_JJednostka, Kod_kraju, Identyfikator";

constexpr List<Field> packageFields = {
    {.name = u"W_ciezar_rachunek",
     .size = 54,
     .required = true,
     .lookup = u"X_IWCiezar -> DM.BankAccT.Konto"},
    {.name = u"W_ciezar_nazwa", .lookup = u"X_IWCiezar -> DM.BankAccT.Nazwa"},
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
     .fields = packageFields,
     .confirmDelete = true,
     .lineNumbers = false},
    {.name = u"RodzPrzelT",
     .table = u"RodzPrze",
     .outwardName = u"RODZAJE PRZELEWÓW",
     .details = u"Rodzaje przelewów",
     .fields = {{.name = u"Na_dobro", .lookup = u"X_IKontrahent -> KDM.LkKontrT.Skrot"}},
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
             {.name = u"Lista_kontrolna, Lista_informacyjna", .type = Type::boolean},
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
