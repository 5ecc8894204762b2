#include "hr/trips_components.h"

#include "foundation/dates/date_settings.h"
#include "tables/description/table_data.h"

namespace tables {

constexpr Field companyCar = {.name = u"SAM_SLUZB", .lookup = u"X_I_SAM_SLUZB -> RodzSamochT.NR_REJ"};

constexpr Field privateCar = {.name = u"SAM_PRYW",
                              .lookup = u"X_I_SAM_PRYW -> PDM.LkSamochod.Nr_rejestracyjny"};

constexpr List<Field> tripFields = {
    companyCar,
    privateCar,
    {.name = u"KRAJ_DOCELOWY", .lookup = u"X_I_KRAJDOC -> KrajedocT.PANSTWO"},
    {.name = u"WALUTA_ZAL", .lookup = u"X_I_WALUTY_ZAL -> WalutyT.NAZWA"},
    {.name = u"DO_WYPLATY, DO_ZWROTU", .type = Type::currency, .calculated = true},
    {.name = u"Rejestr", .lookup = u"X_IRejestr -> RejestrDT.Nazwa"},
    {.name = u"LK_NR_LISTY", .lookup = u"X_I_LISTY -> LDM.LkListaT.Numer"},
    {.name = u"LK_DATA_WYPL", .lookup = u"X_I_LISTY -> LDM.LkListaT.Data_wyplaty"},
    {.name = u"LK_ZAMK", .lookup = u"X_I_LISTY -> LDM.LkListaT.Zamknieta"},
};

constexpr List<Component> tripComponents = {
    {.name = u"DelegacjeT",
     .table = u"DELEGACJE",
     .outwardName = u"DELEGACJE",
     .details = u"Ewidencja delegacji",
     .master = {.source = u"PDM.ZatrS", .column = u"X_I_HISTORII"},
     .fields = tripFields,
     .autoTransact = true,
     .confirmDelete = true,
     .confirmPost = true},
    {.name = u"PozDelegacjeT",
     .table = u"POZ_DELEG",
     .outwardName = u"POZYCJE DELEGACJI",
     .details = u"Pozycje ewidencji delegacji",
     .order = u"X_I_DELEGACJE;DATA_WYJAZDU;GODZ_WYJAZDU",
     .master = {.source = u"DelegacjeS", .column = u"X_I_DELEGACJE", .custom = true},
     .fields =
         {
             companyCar,
             privateCar,
         }},
    {.name = u"WydDelegacjeT",
     .table = u"WYD_DELEG",
     .outwardName = u"RACHUNKI DELEGACJI",
     .details = u"Rachunki delegacji",
     .master = {.source = u"DelegacjeS", .column = u"X_I_DELEGACJE", .custom = true},
     .fields = {{.name = u"Wydatek", .lookup = u"X_IWydatek -> BiblWydDelT.Nazwa"}}},
    {.name = u"PrzerDelegacjeT",
     .table = u"PRZER_DELEG",
     .outwardName = u"PRZERWY DELEGACJI",
     .details = u"Przerwy ewidencji delegacji",
     .order = u"X_I_DELEGACJE;DATA_OD;GODZ_OD",
     .master = {.source = u"DelegacjeS", .column = u"X_I_DELEGACJE", .custom = true}},
    {.name = u"CzasDelegacjeT",
     .table = u"CZAS_DELEG",
     .outwardName = u"CZAS PRACY DELEGACJI",
     .master = {.source = u"DelegacjeS", .column = u"X_I_DELEGACJE", .custom = true}},
    {.name = u"WalutyT",
     .table = u"WALUTY",
     .outwardName = u"WALUTY",
     .details = u"Biblioteka walut",
     .confirmDelete = true},
    {.name = u"WalpozT",
     .table = u"WALPOZ",
     .outwardName = u"KURSY WALUT",
     .details = u"Kursy walut",
     .order = u"X_I_WALUTY;DATA",
     .master = {.source = u"WalutyS", .column = u"X_I_WALUTY"}},
    {.name = u"KrajedocT",
     .table = u"KRAJEDOC",
     .outwardName = u"KRAJE DOCELOWE",
     .details = u"Biblioteka krajów docelowych",
     .confirmDelete = true},
    {.name = u"RodzSamochT",
     .table = u"RODZ_SAMOCH",
     .outwardName = u"SAMOCHODY SŁUŻBOWE",
     .details = u"Biblioteka samochodów służbowych",
     .confirmDelete = true},
    {.name = u"TrasyDelT",
     .table = u"TRASY_DEL",
     .outwardName = u"TRASY DELEGACJI",
     .details = u"Biblioteka tras delegacji",
     .confirmDelete = true},
    {.name = u"BiblWydDelT",
     .table = u"WYDBIBL_DELEG",
     .outwardName = u"WYDATKI DELEGACJI",
     .confirmDelete = true},
    {.name = u"RejestrDT",
     .table = u"RejestrD",
     .outwardName = u"REJESTRY DELEGACJI",
     .order = u"X_J",
     .confirmDelete = true},
};

constexpr Module tripModule = {
    .name = u"JDM",
    .className = u"TJDM",
    .unit = u"JData",
    .position = 12,
    .components = tripComponents,
    .queries = {{.name = u"qryDelegacji"}},
};
const Registration tripRegistration{tripModule};

} // namespace tables

TripsComponents::TripsComponents() : TableModule(u"JDM") {
    SetDateFieldsEditMask(*this);
    SetTimeFieldsEditMask(*this);
}
