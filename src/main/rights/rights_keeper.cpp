#include "main/rights/rights_keeper.h"

#include "foundation/main_var.h"
#include "main/r_data.h"
#include "main/users/users.h"

bool keepsRights() {
    using MainVar::mainUserIde;
    return mainUserIde == Users::adminIde || (mainUserIde > Users::adminIde && RDM && RDM->RightsT->CanEdit);
}
