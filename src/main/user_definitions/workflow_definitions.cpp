#include "main/user_definitions/workflow_definitions.h"

#include "foundation/sql_helpers.h"
#include "main/data.h"
#include "tables/description/upkeep.h"
#include "tables/rows_by_sql.h"

using namespace Qt::StringLiterals;

WorkflowDefinitions::WorkflowDefinitions() {
    UserActionsT->BeforeOpen = handler(this, &WorkflowDefinitions::UserActionsTBeforeOpen);
    // Steps refer to actions by number, so a firm's copies are made of both at once.
    PozUserActsT->BeforeOpen = [this](TDataSet &) { DM->MakeLocalTable(*PozUserActsT, UserActionsT); };
    GroupUserActsT->BeforeOpen = [this](TDataSet &) { DM->MakeLocalTable(*GroupUserActsT); };
    UserActionsT->AfterDelete = handler(this, &WorkflowDefinitions::UserActionsTAfterDelete);
}

void WorkflowDefinitions::UserActionsTBeforeOpen() {
    DM->MakeLocalTable(*UserActionsT);
    inTransaction(UserActionsT->_Bin, [this] {
        // What older versions have stored knows no other moment than after a post, and would never run again.
        if (upkeep::addColumn(*UserActionsT, u"Trigger"))
            changeRows(databaseOf(*UserActionsT), u"update OBIEGDOK set [Trigger]=0"_s);
    });
    completeTable(*UserActionsT);
}

void WorkflowDefinitions::UserActionsTAfterDelete() {
    changeRows(databaseOf(*UserActionsT), u"delete from POZOBIEGDOK where [X_IAction]=:Action"_s,
               {{u"Action"_s, UserActionsT->DeletedIde}});
}
