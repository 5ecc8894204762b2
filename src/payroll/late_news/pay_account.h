#pragma once

#include "platform/system/date_time.h"

class TCompiler;
class TDataSet;

// The account between the months of an employment. A month is paid by the absences that are known then. One
// that is learnt later leaves it owing what it has paid less what those absences leave of it, for each
// component: what a correction of the month would find. The next position that has the component takes that
// off its own pay, as far as this reaches, and the rest stays owed to the one after.
//
//     owed by a month = what it has paid - what its absences leave of that - what others have taken for it
//
// So a position stores which absences of its month it knew (X_Nieobecnosci), and what it has taken for which
// month (X_Rozliczone). Its correction stores both anew for all of it. Whoever computes a month again pays it
// as it is now, and so gives back what others have taken for its present absences. What they have taken for
// former ones is theirs to return.
namespace payAccount {

void open(TCompiler &position);                       // once it is loaded: what its components are to take
void tellOfRest(const TCompiler &position);           // once it is computed: what its pay couldn't bear
void store(const TCompiler &position, TDataSet &row); // by its post

} // namespace payAccount
