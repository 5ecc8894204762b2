#include "tables/description/table_data.h"

namespace tables {

// What every program of the family knows of bank transfers. The payroll's own transfer module builds on it.
constexpr Module transferBase = {
    .name = u"_PrzDM",
    .className = u"T_PrzDM",
    .unit = u"_PrzData",
    .components =
        {
            {.name = u"TrescT", .table = u"Tresc"},
            {.name = u"NPrzelewT",
             .table = u"NPrzelew",
             .outwardName = u"PRZELEWY",
             .fields =
                 {
                     {.name = u"Odbiorca", .lookup = u"X_IOdbiorca -> KDM.LkKontrT.Skrot"},
                     {.name = u"Zleceniodawca", .lookup = u"X_IZleceniodawca -> KDM.LkKontrT.Skrot"},
                     {.name = u"Nip_odbiorcy", .lookup = u"X_IOdbiorca -> KDM.LkKontrT.Nip"},
                     {.name = u"Nr_rachunku_bankowego_ZUS", .size = 32, .calculated = true},
                 }},
        },
};
const Registration transferBaseComponents{transferBase};

} // namespace tables
