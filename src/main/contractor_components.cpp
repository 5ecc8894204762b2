#include "main/contractor_components.h"

#include "foundation/dates/date_settings.h"
#include "tables/description/table_data.h"

namespace tables {

constexpr List<Field> contractorFields = {
    {.name = u"BankNazwa", .lookup = u"X_IB -> DM.BankT.Nazwa"},
    {.name = u"BankNr", .lookup = u"X_IB -> DM.BankT.Nr_banku"},
    {.name = u"BankLk", .size = 2, .calculated = true},
    {.name = u"SkrotQ", .size = 30, .calculated = true},
    {.name = u"Dni_po_terminie", .type = Type::integer, .calculated = true},
    {.name = u"Niezaplacone_odsetki", .type = Type::boolean, .calculated = true},
    {.name = u"X_O1, X_O2, X_O3, X_O4, X_O5, X_O6", .size = 40, .calculated = true},
};

// Contractors of a company. Other programs of the family build on it as it is.
constexpr Module contractorBase = {
    .name = u"_KDM",
    .className = u"T_KDM",
    .unit = u"_KData",
    .components =
        {
            {.name = u"KontrT",
             .table = u"KONTRAH",
             .outwardName = u"KONTRAHENCI",
             .source = u"KontrTSource",
             .fields = contractorFields,
             .confirmDelete = true,
             .confirmPost = true},
            {.name = u"UwagaT",
             .table = u"UWAGI",
             .outwardName = u"UWAGI",
             .details = u"Biblioteka uwag",
             .confirmDelete = true},
        },
    .queries = {{.name = u"UniqueNipQ",
                 .sql = u"SELECT A.[X_I],A.[SKROT] FROM KONTRAH A WHERE A.[NIP]=:Nip",
                 .parameters = {{.name = u"Nip"}}},
                // Of the invoicing program's own table: what each buyer owes past its term, the oldest first,
                // and who was charged interest that he has not paid.
                {.name = u"PrzeterminowaneQ",
                 .sql = u"SELECT [X_INabywca],DATEDIFF(day,[Termin],:Today) AS [DniPoTerminie],"
                        u"[Data_wyst_wezwania] FROM FAKTURY WHERE [DoZaplaty]>0 AND [Termin]<:Today "
                        u"ORDER BY [X_INabywca],[DniPoTerminie] DESC",
                 .parameters = {{.name = u"Today", .type = Type::date}}},
                {.name = u"OdsetkiQ",
                 .sql = u"SELECT [X_INabywca] FROM FAKTURY WHERE [Data_wyst_noty_ods.] IS NOT NULL AND "
                        u"[Data_zapl_noty_ods] IS NULL ORDER BY [X_INabywca]"}},
};

// The payroll knows contractors as those who receive transfers, the same for all companies.
constexpr Module contractorModule = {
    .name = u"KDM",
    .className = u"TKDM",
    .unit = u"KData",
    .position = 4,
    .base = u"T_KDM",
    .components =
        {
            {.name = u"KontrT",
             .table = u"PKONTR",
             .outwardName = u"ODBIORCY PRZELEWÓW",
             .details = u"Biblioteka odbiorców przelewów",
             .source = u"KontrTSource",
             .fields = contractorFields,
             .confirmDelete = true,
             .confirmPost = true},
            {.name = u"LkKontrT",
             .table = u"PKONTR",
             .outwardName = u"ODBIORCY PRZELEWÓW (LOOKUP)",
             .details = u"Lookup do biblioteki odbiorców przelewów",
             .columns = u"X_I, Nip, Skrot, Subkonto, Nazwa_1, Nazwa_2"},
        },
    .queries = {{.name = u"UniqueNipQ",
                 .sql = u"SELECT [X_I], [SKROT] FROM PKONTR WHERE [NIP]=:Nip",
                 .parameters = {{.name = u"Nip"}},
                 .database = Database::common}},
};
const Registration contractorBaseComponents{contractorBase};
const Registration contractorComponents{contractorModule};

} // namespace tables

ContractorComponents::ContractorComponents() : TableModule(u"KDM") { SetDateFieldsEditMask(*this); }
