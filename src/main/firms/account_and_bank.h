#pragma once

class TField;

// The number of an account and its bank, in one row, follow each other. `following` is true meanwhile, so
// that neither follows back.
void bankFollowsAccount(const TField &account, TField &bank, bool &following);
void accountFollowsBank(const TField &bank, TField &account, bool &following);
