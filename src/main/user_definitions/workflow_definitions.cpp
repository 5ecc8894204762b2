#include "main/user_definitions/workflow_definitions.h"

#include "foundation/sql_helpers.h"
#include "main/data.h"
#include "tables/transaction.h"

using namespace Qt::StringLiterals;

WorkflowDefinitions::WorkflowDefinitions() {
    UserActionsT->BeforeOpen = [this](TDataSet &) {
        DM->MakeLocalTable(*UserActionsT);
        completeTable(*UserActionsT);
    };
    // Steps refer to actions by number, so a firm's copies are made of both at once.
    PozUserActsT->BeforeOpen = [this](TDataSet &) { DM->MakeLocalTable(*PozUserActsT, UserActionsT); };
    GroupUserActsT->BeforeOpen = [this](TDataSet &) { DM->MakeLocalTable(*GroupUserActsT); };
    UserActionsT->AroundChange = allOrNothing; // an action goes with its steps
    UserActionsT->AfterDelete = handler(this, &WorkflowDefinitions::UserActionsTAfterDelete);
}

void WorkflowDefinitions::UserActionsTAfterDelete() {
    ExecQuery(u"delete from POZOBIEGDOK where [X_IAction]=:Action"_s,
              {{u"Action"_s, UserActionsT->DeletedIde}}, UserActionsT->_Bin, 60);
}
