#include "hr/general_components.h"

#include "tables/description/table_data.h"

namespace tables {

constexpr List<Field> statementFields = {
    {.name = u"MAKIETA", .lookup = u"X_IMAKIETA -> tblLkMakiety[X_NrDokumentu].Dokument"},
    {.name = u"GRUPA", .lookup = u"X_IGRUPA -> tblZestGrp.Nazwa"},
};

constexpr List<Component> generalComponents = {
    {.name = u"tblZestawienia",
     .table = u"ZESTAWIENIASQL",
     .outwardName = u"ZESTAWIENIA SQL",
     .details = u"Definicje zestawień SQL",
     .source = u"dsZestawienia",
     .fields = statementFields},
    {.name = u"tblRightsZest",
     .table = u"UPRZESTSQL",
     .outwardName = u"UPRAWNIENIA DO ZESTAWIEŃ SQL",
     .details = u"Uprawnienia zestawień SQL",
     .source = u"dsRightsZest",
     .order = u"X_I_ZEST;X_I_GRUPY",
     .master = {.source = u"dsZestawienia", .column = u"X_I_ZEST"},
     .filter = u"[RODZAJ]=1",
     .fields = {{.name = u"GRUPA", .lookup = u"X_I_GRUPY -> RDM.RightsT.NAZWA"}}},
    {.name = u"tblZestGrp", .table = u"GRUPAZEST", .outwardName = u"GRUPY ZEST.SQL", .order = u"Nazwa"},
    {.name = u"tblActZest",
     .table = u"ACTZEST",
     .outwardName = u"AKCJE ZESTAWIEŃ SQL",
     .source = u"dsActZest",
     .master = {.source = u"dsZestawienia", .column = u"X_I_ZEST"}},
    {.name = u"tblLkMakiety",
     .table = u"DOKUMENTY",
     .filter = u"[X_Okna] LIKE '%SQL%'",
     .columns = u"X_NrDokumentu, Dokument, Systemowy"},
    {.name = u"LogT", .table = u"LOG", .outwardName = u"DZIENNIK", .confirmDelete = true},
    {.name = u"tblServer", .table = u"SRV_LIST", .outwardName = u"LISTA SERWERÓW ZUD"},
    {.name = u"_tblServer",
     .table = u"SRV_LIST",
     .fields = {{.name = u"STAN", .type = Type::boolean, .calculated = true}}},
    {.name = u"tblTrans",
     .table = u"SERVER",
     .outwardName = u"KOLEJKA SERWERA ZUD",
     .order = u"HARM_DATA_CZAS;X_I"},
    {.name = u"_tblTrans", .table = u"SERVER", .order = u"HARM_DATA_CZAS;X_I"},
    {.name = u"tblPrint", .table = u"SRV_PRINT", .outwardName = u"WYDRUKI SERWERA ZUD"},
    {.name = u"tblMsg", .table = u"SRV_MSG", .outwardName = u"WIADOMOŚCI SERWERA ZUD"},
    {.name = u"tblSrvJobs", .table = u"SRV_JOBS", .outwardName = u"ZADANIA SERWERA ZUD"},
    {.name = u"_tblSrvJobs", .table = u"SRV_JOBS", .confirmDelete = true},
    {.name = u"DocT",
     .table = u"DOKZAL",
     .outwardName = u"ZAŁĄCZNIKI",
     .details = u"Ewidencja dokumentów załączonych",
     .filter = u"[Tabela]=:Tabela  AND [X_ITabeli]=:ITabeli",
     .confirmDelete = true},
    {.name = u"CheckT", .table = u"CheckSpeed"},
};

constexpr Module generalModule = {
    .name = u"GDM",
    .className = u"TGDM",
    .unit = u"GData",
    .position = 5,
    .components = generalComponents,
};
const Registration generalRegistration{generalModule};

} // namespace tables

GeneralComponents::GeneralComponents() : TableModule(u"GDM") {}
