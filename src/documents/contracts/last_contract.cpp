#include "documents/contracts/last_contract.h"

#include "documents/engine/open_tables.h"
#include "personnel/personnel_module.h"
#include "tables/table_walk.h"

using namespace Qt::StringLiterals;

void withLastContract(const std::function<void()> &setValues) {
    RADOTable &contracts = *PDM->UmPracaT;
    openWithMasters(contracts);
    if (contracts.Editing()) // it is printed as it stands: a move would store it
        return setValues();
    const TableWalk walk(contracts, {.order = u"X_IAktZatrudnienie;OkresOd;X_I"_s, .detailsFollow = true});
    contracts.Last();
    setValues();
}
