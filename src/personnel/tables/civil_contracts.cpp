/*
 * Describes five stored tables as compile-time data: two kinds of civil contract, the instalments
 * of each, and board appointments. Column lists shared by several tables are macros that expand
 * inside each initialiser, so an edit to one reaches each table that uses it. An instalment points
 * to its contract through X_IUmowa, while pay lists are named by the X_ILista and X_IPozList
 * columns tagged claimMark. The Registration object at the end hands the finished descriptions
 * over, so a new table has to be added to it as well as declared.
 */
#include "personnel/tables/personnel_codes.h"
#include "tables/description/table_data.h"

namespace tables {

// clang-format off
#define CONTRACT_PARTIES_AND_DATES \
    {.name = u"X_IPracownik, X_IHistoria", .type = Type::integer}, \
    {.name = u"Data_zawarcia_umowy", .type = Type::date, .label = u"Data zawarcia umowy"}, \
    {.name = u"Data_rozpoczecia_pracy", .type = Type::date, .label = u"Data rozpoczęcia pracy"}, \
    {.name = u"Data_zakonczenia_pracy", .type = Type::date, .label = u"Data zakończenia pracy"}
// clang-format on

// What contracts of mandate and for a specific work have in common; the same handlers serve both. The key is
// no identity, as instalments and hours are stored while the contract is still being entered.
// clang-format off
#define CIVIL_CONTRACT_COLUMNS \
    {.name = u"X_I", .type = Type::integer}, \
    CONTRACT_PARTIES_AND_DATES, \
    {.name = u"Kod_tytulu_ubezpieczenia", .size = 6, .mask = insuranceTitleMask}, \
    {.name = u"Tresc", .type = Type::memo, .label = u"Treść"}, \
    {.name = u"Kwota, Do_wyplaty", .type = Type::currency}, \
    {.name = u"Wg_kwoty", .type = Type::boolean, .label = u"Wg kwoty"}, \
    {.name = u"Zus, Dobrowolne_chorobowe, Kasa_chorych, Fundusz_pracy, FGSP, FEP", .type = Type::boolean}, \
    {.name = u"Do_podst_chor, W_siedzibie, Pracownik_wlasny, Prawa_autorskie", .type = Type::boolean}, \
    {.name = u"Prog_koszt, Wyplacic_na_kolej_liscie", .type = Type::boolean}, \
    {.name = u"Platne", .size = 1, .label = u"Płatne"}, \
    {.name = u"Dni", .type = Type::smallint}, \
    {.name = u"Za", .size = 60}, \
    {.name = u"Numer", .size = 30}, \
    {.name = u"X_Nr, X_IRejestr", .type = Type::integer}, \
    {.name = u"X_Uklad"}, \
    {.name = u"Podpis, Podpis_prac", .type = Type::boolean}, \
    {.name = u"X_IZawod", .type = Type::integer}, \
    {.name = u"Wymiar", .type = Type::real}, \
    {.name = u"X_IZlec", .type = Type::integer}, \
    {.name = u"Zlecenie_stale_na_rach_1, Zlecenie_stale_na_rach_2", .type = Type::currency}, \
    {.name = u"Zlecenie_stale_do_wyplaty", .type = Type::currency}, \
    {.name = u"X_P", .type = Type::integer}
// clang-format on

constexpr Table mandates = {
    .name = u"UMZLEC",
    .columns =
        {
            CIVIL_CONTRACT_COLUMNS,
            {.name = u"Szczegol_warun_wynagrodz",
             .type = Type::wideMemo,
             .label = u"Szczegół.warun.wynagrodz."},
            {.name = u"Kontrakt_menedzerski", .type = Type::boolean},
            {.name = u"Za2, Za3", .size = 60},
            {.name = u"Kwota2, Kwota3", .type = Type::currency},
            {.name = u"X_IUmowy", .type = Type::integer},
            {.name = u"Aneks", .type = Type::boolean},
            {.name = u"Data_aneksu", .type = Type::date, .label = u"Data obow.aneksu"},
            {.name = u"X_IKraj", .type = Type::integer},
        },
    .indexes = {{.name = u"IX_1", .columns = u"X_IHistoria"},
                numberSeries,
                {.name = u"IX_X_IUmowy", .columns = u"X_IUmowy"}},
};

// Shares its first columns with mandates, so a column that only one of the two needs belongs after
// the macro and not in it. This table has one amount, Kwota, where mandates adds Kwota2 and
// Kwota3, and it has no columns for annexes. It does have its own X_IPozList and X_ILista, which
// mandates lacks, so a claim can stand on the contract row itself as well as on its instalments.
// Szczegol_warun_wynagrodz is in both tables but with different types, memo here and wideMemo
// there, which is why it stays out of the macro.
constexpr Table specificWorks = {
    .name = u"UmDzielo",
    .columns =
        {
            CIVIL_CONTRACT_COLUMNS,
            {.name = u"Szczegol_warun_wynagrodz", .type = Type::memo, .label = u"Szczegół.warun.wynagrodz."},
            {.name = u"X_IPozList, X_ILista", .type = Type::integer, .tag = claimMark},
        },
    .indexes = {{.name = u"IX_1", .columns = u"X_IHistoria"}, numberSeries},
};

// clang-format off
#define INSTALMENT_COLUMNS \
    {.name = u"X_I", .type = Type::identity, .readOnly = true}, \
    {.name = u"X_IUmowa", .type = Type::integer}, \
    {.name = u"Kwota, Ile, Kwota_korekty", .type = Type::currency}, \
    {.name = u"X_ILista, X_IPozList", .type = Type::integer, .tag = claimMark}, \
    {.name = u"Anulowano", .type = Type::boolean}, \
    {.name = u"W", .type = Type::boolean}
// clang-format on

constexpr Table mandateInstalments = {
    .name = u"RatyUm",
    .columns =
        {
            INSTALMENT_COLUMNS,
            // Which of the contract's three amounts is the rate.
            {.name = u"Stawka", .type = Type::smallint, .codes = {u"1", u"2", u"3"}},
            // The days of the month abroad that this instalment has paid.
            {.name = u"X_Del", .type = Type::bytes, .size = 31, .tag = claimMark},
        },
    .indexes = {{.name = u"IX_1", .columns = u"X_IUmowa"}, {.name = u"IX_2", .columns = u"X_IPozList"}},
};

// Holds just the shared instalment columns. Stawka is left out because a specific work has a
// single amount, so there is no choice of rate to record, and X_Del exists only for mandates. X_I
// is an identity and read-only, so a writer leaves it to the database and fills X_IUmowa with the
// key of the contract. IX_1 finds the instalments of one contract and IX_2 those claimed by one
// X_IPozList value.
constexpr Table specificWorkInstalments = {
    .name = u"RATYUMDZ",
    .columns = {INSTALMENT_COLUMNS},
    .indexes = {{.name = u"IX_1", .columns = u"X_IUmowa"}, {.name = u"IX_2", .columns = u"X_IPozList"}},
};

// Appointments to a management or supervisory board. They have no instalments: the row itself is paid.
constexpr Table appointments = {
    .name = u"UmOrg",
    .columns =
        {
            CONTRACT_PARTIES_AND_DATES,
            {.name = u"Tresc", .type = Type::memo, .label = u"Treść"},
            {.name = u"Kwota", .type = Type::currency},
            {.name = u"Wyplacic_na_kolej_liscie", .type = Type::boolean},
            {.name = u"X_IPozList, X_ILista", .type = Type::integer, .tag = claimMark},
            {.name = u"Pracownik_wlasny, Prog_koszt, ZUS, KasaChor, FP", .type = Type::boolean},
            {.name = u"Kod_tytulu_ubezpieczenia", .size = 6, .mask = insuranceTitleMask},
            {.name = u"Powolany", .type = Type::boolean},
            {.name = u"X_IZawod", .type = Type::integer},
            {.name = u"Wymiar", .type = Type::real},
            {.name = u"X_P", .type = Type::integer},
        },
    .indexes = {{.name = u"IX_1", .columns = u"X_IHistoria"}},
};

// Nothing else in this file refers to the object: it exists for what its constructor does with the
// tables. It is const at namespace scope and so has internal linkage, which means other files
// cannot name it. It stands last because the tables it lists must be declared before it.
const Registration civilContractTables{mandates, specificWorks, mandateInstalments, specificWorkInstalments,
                                       appointments};

} // namespace tables
