/*
 * Describes the module's four components and their tables as constant data, registers that
 * description during static initialisation, and passes the same module name to TableModule.
 */
#include "main/rights_components.h"

#include "tables/description/table_data.h"

namespace tables {

// TBRIGHTS has two components: TbRightsT follows the current row of RightsS, while _TbRightsT has
// no master and so isn't tied to the chosen group.
constexpr Module rightsModule = {
    .name = u"RDM",
    .className = u"TRDM",
    .unit = u"RData",
    .position = 2,
    .components =
        {
            {.name = u"RightsT",
             .table = u"RIGHTS",
             .outwardName = u"GRUPY PRAW DOSTĘPU",
             .details = u"Grupy praw dostępu",
             .confirmDelete = true},
            {.name = u"TbRightsT",
             .table = u"TBRIGHTS",
             .outwardName = u"PRAWA DOSTĘPU",
             .details = u"Prawa dostępu do poszczególnych tabel",
             .master = {.source = u"RightsS", .column = u"X_I_WZOR", .custom = true}},
            {.name = u"FdRightsT",
             .table = u"FDRIGHTS",
             .master = {.source = u"TbRightsS", .column = u"X_I_TABLE"}},
            {.name = u"_TbRightsT", .table = u"TBRIGHTS"},
        },
};
const Registration rightsComponents{rightsModule};

} // namespace tables

RightsComponents::RightsComponents() : TableModule(u"RDM") {}
