#pragma once

// Before a contract is stored or deleted: another program may have deleted the employee meanwhile, which only
// marks his employments, or moved him to where the user's rights don't reach.
void refuseForDeletedEmployee();
