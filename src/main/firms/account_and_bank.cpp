#include "main/firms/account_and_bank.h"

#include "main/data.h"

#include <QScopedValueRollback>

using namespace Qt::StringLiterals;

void bankFollowsAccount(const TField &account, TField &bank, bool &following) {
    if (following || DM->isForeignBank(bank.AsInteger())) // no number tells a foreign bank
        return;
    const QScopedValueRollback numberStays(following, true);
    bank.SetValue(DM->bankOfAccount(account.AsString()));
}

// The bank's number is the beginning of the account's, which the user then completes.
void accountFollowsBank(const TField &bank, TField &account, bool &following) {
    if (following || !DM->LkBankT->Locate(u"X_I"_s, bank.AsInteger(), {}, true))
        return;
    const QScopedValueRollback bankStays(following, true);
    account.SetAsString(DM->LkBankT[u"Nr_banku"].AsString());
}
