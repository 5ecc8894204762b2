#pragma once

#include "personnel/contracts/contract_chain.h"

// From the order in which the rows were entered to that in which their terms apply: the changes of each
// contract by their first day. Some are entered late, after others that apply from a later day.
void orderByTerms(ContractChain &chain);

// No row of the employment was entered after this one.
bool isEnteredLast(const ContractChain &chain, int ide);
