#pragma once

#include "main/siblings/sibling_accounts.h"
#include "main/siblings/sibling_deletions.h"
#include "main/siblings/sibling_firms.h"
#include "main/siblings/sibling_users.h"

// Keeps firms, users and bank accounts the same in the databases of sibling programs. It works from the
// moment on in which a program makes one; the library itself doesn't.
class TdtmZASync final : public SiblingFirms,
                         public SiblingUsers,
                         public SiblingAccounts,
                         public SiblingDeletions {
    GlobalInstance<Synchronisation> instance{dtmZASync, this};
};
